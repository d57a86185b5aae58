#include "account/player/SaveManager.h"

#include "account/session/BackendManager.h"
#include "backend/LocalBackend.h"
#include "content/BundleManager.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "engine/text/Json.h"

namespace MyGame {

engine::Ref<SaveManager> SaveManager::me;
engine::Callback<> SaveManager::Action_StockChanged;
engine::Callback<> SaveManager::Action_TicketsChanged;
engine::Callback<int> SaveManager::Action_RoleChanged;
engine::Callback<int> SaveManager::Action_TalentChanged;
engine::Callback<std::string, int> SaveManager::Action_BookTierReached;
engine::Callback<int> SaveManager::Action_ItemMissing;
engine::Callback<ItemCount> SaveManager::Action_AdRewardArrived;
engine::Callback<> SaveManager::Action_BattleCounted;
std::map<int, std::array<int, 3>> SaveManager::dic_ChKey_TraitsAddTalentSlotID;

bool SaveManager::b_upCoinDoing = false;
bool SaveManager::saveLevelDataDoing = false;
bool SaveManager::b_lordLevelNeedUp = false;
bool SaveManager::itsNewGame = false;
bool SaveManager::gamePause = false;
bool SaveManager::audioStop = false;
bool SaveManager::openBtext = false;
bool SaveManager::b_fpsIsLow = false;

const engine::Class<SaveManager> SaveManager::listed =
    engine::Class<SaveManager>("SaveManager")
        .Static("me", &SaveManager::me)
        .Static("b_upCoinDoing", &SaveManager::b_upCoinDoing)
        .Static("saveLevelDataDoing", &SaveManager::saveLevelDataDoing)
        .Static("b_lordLevelNeedUp", &SaveManager::b_lordLevelNeedUp)
        .Static("itsNewGame", &SaveManager::itsNewGame)
        .Static("gamePause", &SaveManager::gamePause)
        .Static("audioStop", &SaveManager::audioStop)
        .Static("openBtext", &SaveManager::openBtext)
        .Static("b_fpsIsLow", &SaveManager::b_fpsIsLow)
        .Field("dic_HaveItems", &SaveManager::dic_HaveItems)
        .Field("haveChList", &SaveManager::haveChList)
        .Field("dic_levelOpen", &SaveManager::dic_levelOpen)
        .Field("inBattle", &SaveManager::inBattle)
        .Field("_xunhuanSelectBattleLine", &SaveManager::_xunhuanSelectBattleLine);

void SaveManager::OnCreated()
{
    me = *this;
    DownLoadExchangeRate();
    StartRoutine(AwakeSet());
}

// Ends inside the creation: the tables are there before the first answer of the backend.
engine::Routine SaveManager::AwakeSet()
{
    BundleManager::me->GetLocalData();
    co_await engine::Until([] { return BundleManager::b_getlocalDataOver; });
    if (!dataTankM && BundleManager::b_lobbyAndDataNotUseBundle) {
        engine::LogError("调试模式下需要把Data和Level文件拖拽到资源目录里！！");
        co_return;
    }
    dataTraits = BundleManager::me->GetTraitsData();
    dataTraitsPassvie = BundleManager::me->GetTraitsPassData();
    LoadNewGameInfoOver();
    if (Backend::LocalBackend* backend = Backend::LocalBackend::me) backend->UseTables(Backend::WithPanelTables(*this));
}

// Prices that cannot be shown in the player's money are shown in the store's own.
void SaveManager::DownLoadExchangeRate()
{
    if (!BackendManager::me) return;
    const auto onAnswer = [this](const engine::Json& answer) {
        if (answer.is_null()) engine::LogError("汇率下载失败");
        const engine::Json rates = BackendManager::jsonStringToHashtable(answer);
        for (const auto& [price, currencies] : rates.items())
            for (const auto& [currency, converted] : currencies.items())
                has_exchangeRate[price][currency] = engine::TextOf(converted);
    };
    BackendManager::me->Ask("GetExchangeRate", {{"rc_get", "get"}}, onAnswer, {"汇率下载失败,重试"});
}

}  // namespace MyGame
