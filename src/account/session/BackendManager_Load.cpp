// The player's account is loaded in three steps, since later answers build on earlier ones. Nothing is sent again:
// a call that fails leads back to the login.
#include "account/player/SaveManager.h"
#include "account/session/BackendManager.h"
#include "data/Roles.h"
#include "engine/core/Log.h"
#include "engine/net/BackendClient.h"
#include "engine/text/Json.h"
#include "progression/roles/TeamDataManager.h"
#include "ui/widgets/mobileLog.h"

namespace MyGame {

using engine::Json;

void BackendManager::StartGetData() { StartRoutine(GetDataFormServer()); }

engine::Routine BackendManager::GetDataFormServer()
{
    if (!SaveManager::me) {
        engine::Object& store = engine::Object::Create("SaveManager");
        store.KeepOverScenes();
        saveSceneObject = store;
        mobileLog& console = store.Add<mobileLog>();
        console.showFlag = false;  // players see no log
        console.SetEnabled(false);
        store.Add<SaveManager>();
        store.Add<TeamDataManager>();
    }
    if (!SaveManager::me->dataTankM) co_return;  // the player is told
    loadingServerOver = false;
    _getServerCount = -1;
    startCheck = true;

    LoadServer_HaveRole();
    co_await engine::Until([this] { return _getServerCount >= 0; });

    LoadServer_haveItems();
    LoadServer_GetDay();
    co_await engine::Until([this] { return _getServerCount >= 2; });

    LoadServer_levelOpenInfo();
    GetServer_GetStoreData();
    LoadServer_GetTaskData();
}

// An answer counts once `onAnswer` is through with it; one that raises an error is a failure too.
void BackendManager::Load(const char* function, const char* parameter, const char* value, OnAnswer onAnswer,
                          const char* failure)
{
    const auto giveUp = [this, failure](const std::string& error) {
        engine::LogError(failure + (" " + error));
        ErrorToRetrun(true);
    };
    const auto answered = [this, onAnswer, giveUp](const Json& answer) {
        try {
            onAnswer(answer);
            ++_getServerCount;
        } catch (const std::exception& error) {
            giveUp(error.what());
        }
    };
    AskOnce(function, CreateBackendParam({{parameter, value}}), answered,
            [giveUp](const engine::BackendError& error) { giveUp(error.Report()); });
}

void BackendManager::LoadServer_HaveRole()
{
    Load("LoadHaveRole", "rc_getRole", "get", LoadServer_HaveRole_Server, "角色数据,获取失败！");  // no roles
}

void BackendManager::LoadServer_haveItems()
{
    Load("GetUserItems", "itemType", "all", LoadServer_HaveItems_OverSet, "item,获取失败！");  // no items
}

// The game goes on without what it cannot read of this answer and of the next two.
void BackendManager::LoadServer_GetDay()
{
    const auto onAnswer = [](const Json& answer) {
        if (answer.is_null() || engine::TextOf(answer) == "0") return engine::LogError("RESULT NULL");
        engine::Guarded("GetDay", [&] { LoadServerGetDay_Overset(answer); });
    };
    Load("GetDay", "rc_get", "get", onAnswer, "每日每周数据，获取失败！");  // nothing of the day
}

void BackendManager::LoadServer_levelOpenInfo()
{
    const auto onAnswer = [](const Json& answer) {
        engine::Guarded("GetLevelOpenData", [&] { LoadServer_LevelOpenInfo_OverSet(answer); });
    };
    Load("GetLevelOpenData", "rc_getLevelOpenData", "get", onAnswer, "关卡数据,获取失败！");  // no levels
}

void BackendManager::GetServer_GetStoreData()
{
    const auto onAnswer = [](const Json& answer) {
        if (answer.is_null()) throw engine::Error("商店数据获取为NULL");  // the store's answer is empty
        engine::Guarded("GetStoreData", [&] { GetServer_GetStoreData_OverSet(answer); });
    };
    Load("GetStoreData", "rc_get", "get", onAnswer, "商店数据获取失败");  // no store
}

void BackendManager::LoadServer_GetTaskData()
{
    const auto onAnswer = [](const Json& answer) {
        LoadServer_GetTaskData_Overset(answer);
        engine::Log("任务数据: 获取完毕");  // the tasks are here
    };
    Load("GetTaskData", "rc_get", "get", onAnswer, "任务数据，获取失败！");  // no tasks
}

}  // namespace MyGame
