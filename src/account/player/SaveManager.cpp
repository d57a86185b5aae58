/*
 * Holds the account's class-wide state and starts a fresh account after the login. Creation
 * publishes the instance, asks the backend for exchange rates and starts a routine that waits for
 * the local tables. Once they are loaded, that routine fills in what builds on them and tells
 * onTablesLoaded last. The rates arrive by a separate answer, so neither path waits for the other.
 * Uploads that had to wait are handed on together by one further method.
 */
#include "account/player/SaveManager.h"

#include "account/session/BackendManager.h"
#include "content/BundleManager.h"
#include "data/Items.h"
#include "data/Levels.h"
#include "data/Numbers.h"
#include "data/Roles.h"
#include "data/Store.h"
#include "data/Talents.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "engine/core/Object.h"
#include "engine/text/Json.h"
#include "ui/widgets/mobileLog.h"

namespace MyGame {

engine::Ref<SaveManager> SaveManager::me;
std::function<void(const GameTables&)> SaveManager::onTablesLoaded;
engine::Callback<> SaveManager::Action_TicketsChanged;
engine::Callback<int> SaveManager::Action_RoleChanged;
engine::Callback<int> SaveManager::Action_TalentChanged;
engine::Callback<std::string, int> SaveManager::Action_BookTierReached;
engine::Callback<int> SaveManager::Action_ItemMissing;
engine::Callback<ItemCount> SaveManager::Action_AdRewardArrived;
engine::Callback<> SaveManager::Action_AdResultAnswered;
engine::Callback<int> SaveManager::Action_ChallengeTried;
engine::Callback<bool> SaveManager::Action_BuildItemArrived;
engine::Callback<std::vector<std::string>> SaveManager::Action_TasksAdvanced;
// Filled by TraitsAddTalentSlotID. Being static, it outlives the instance, which is why OnCreated
// empties it.
std::map<int, std::array<int, 3>> SaveManager::dic_ChKey_TraitsAddTalentSlotID;

// OnCreated resets none of these flags: what one account leaves in them is still there for the
// next, unless other code clears it.
bool SaveManager::b_upCoinDoing = false;
bool SaveManager::saveLevelDataDoing = false;
bool SaveManager::b_lordLevelNeedUp = false;
bool SaveManager::itsNewGame = false;
bool SaveManager::gamePause = false;
bool SaveManager::audioStop = false;
bool SaveManager::openBtext = false;
bool SaveManager::b_fpsIsLow = false;
bool SaveManager::b_AutoBattle = false;
bool SaveManager::b_autoFlipOFF = false;
bool SaveManager::b_buyHeroNotShowDetail = false;
int SaveManager::stepFailAndRestart = 0;

// The listed names are plain text, so renaming a member does not rename its entry. Static entries
// hold the address of a class-wide variable, Field entries a member pointer that needs an
// instance.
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
        .Static("b_AutoBattle", &SaveManager::b_AutoBattle)
        .Static("b_autoFlipOFF", &SaveManager::b_autoFlipOFF)
        .Static("b_buyHeroNotShowDetail", &SaveManager::b_buyHeroNotShowDetail)
        .Static("stepFailAndRestart", &SaveManager::stepFailAndRestart)
        .Field("dic_HaveItems", &SaveManager::dic_HaveItems)
        .Field("haveChList", &SaveManager::haveChList)
        .Field("dic_levelOpen", &SaveManager::dic_levelOpen)
        .Field("inBattle", &SaveManager::inBattle)
        .Field("_getLevelID", &SaveManager::_getLevelID)
        .Field("_xunhuanSelectBattleLine", &SaveManager::_xunhuanSelectBattleLine);

// The level row starts as a default object instead of null, so it can be read before a battle has
// set one.
SaveManager::SaveManager() : dataPackM(std::vector<ItemDataClass>()), _getLevelData(std::make_shared<LevelDataClass>())
{
}

SaveManager::~SaveManager() = default;

void SaveManager::OnCreated()
{
    // Comes first, so that whatever the calls below reach already finds this account through me.
    me = *this;
    dic_ChKey_TraitsAddTalentSlotID.clear();  // of the account before
    DownLoadExchangeRate();
    StartRoutine(AwakeSet());
}

// Ends inside the creation: the tables are there before the first answer of the backend.
engine::Routine SaveManager::AwakeSet()
{
    BundleManager::me->GetLocalData();
    co_await engine::Until([] { return BundleManager::b_getlocalDataOver; });
    // Ending here leaves traits and weapon growth unfilled, and onTablesLoaded is not told.
    if (!dataTankM && BundleManager::b_lobbyAndDataNotUseBundle) {
        engine::LogError("调试模式下需要把Data和Level文件拖拽到资源目录里！！");  // debug mode lacks the tables
        co_return;
    }
    traitsData = BundleManager::me->GetTraitsData();
    traitsPassData = BundleManager::me->GetTraitsPassData();
    FillWeaponGrowth();
    LoadNewGameInfoOver();
    jetLagMinutes = -99;  // not measured yet
    if (const engine::Ref<mobileLog> console = object->Get<mobileLog>()) console->SetEnabled(true);
    // Told last, so the listener finds every table assigned above. The account itself is passed,
    // as the GameTables it derives from.
    if (onTablesLoaded) onTablesLoaded(*this);
}

// Prices that cannot be shown in the player's money are shown in the store's own.
void SaveManager::DownLoadExchangeRate()
{
    if (!BackendManager::me) return;
    const auto onAnswer = [this](const engine::Json& answer) { DownLoadExchangeRate_OverSet(answer); };
    BackendManager::me->Ask("GetExchangeRate", {{"rc_get", "get"}}, onAnswer, {"汇率下载失败,重试"});  // failed, again
}

void SaveManager::DownLoadExchangeRate_OverSet(const engine::Json& obj)
{
    // Leaves before the clearing below, so a failed answer keeps the rates that were there.
    if (obj.is_null()) return engine::LogError("汇率下载失败");  // no rates came
    const engine::Json rates = BackendManager::jsonStringToHashtable(obj);
    // Prices or currencies that the new answer lacks must not keep an old rate.
    has_exchangeRate.clear();
    // An answer with 1.02 under "HKD8" and "USD" ends as has_exchangeRate["HKD8"]["USD"], kept as
    // text for display.
    for (const auto& [price, currencies] : rates.items())
        for (const auto& [currency, converted] : currencies.items())
            has_exchangeRate[price][currency] = engine::TextOf(converted);
    engine::Log("汇率下载成功！");  // the rates are here
}

// Battle results go first, then the rewards noted by SaveLocal_ReadyToServerCoins.
void SaveManager::SendWhatWaits()
{
    SendUnsentResults();
    ClearAndUpload_ReadyToServerCoins();
}

}  // namespace MyGame
