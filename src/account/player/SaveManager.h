#pragma once
#include <array>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "data/GameTables.h"
#include "engine/core/Component.h"
#include "engine/core/Enum.h"
#include "engine/core/Event.h"
#include "engine/core/OrderedMap.h"
#include "engine/text/JsonForward.h"
#include "rules/HandBook.h"
#include "rules/Items.h"
#include "rules/LoopLevels.h"
#include "rules/Reward.h"

namespace MyGame {

enum class TaskType : int;

// Only the loop mode is played: XunHuan.
NAMED_ENUM(LevelMode, Normal, BossFight, Challenge, ChongTu, PaTa, XunHuan, Season, JinJi);

// What a node of the lord's technology raises.
enum class TechAtt { attack, range, baseHp, attackRate, crit };

// The value under a key, or another when the map lacks it.
template <class Map>
typename Map::mapped_type ValueOr(const Map& map, const typename Map::key_type& key,
                                  typename Map::mapped_type otherwise)
{
    const auto found = map.find(key);
    return found == map.end() ? otherwise : found->second;
}

// The player's account in memory, and the tables of the game. Made after the login; the return to the login
// destroys it.
//
// The backend owns the account. A change made here first is also sent there: progress by the queues of
// BackendManager, rewards that the game decides alone by SaveLocal_ReadyToServerCoins. What an answer of the
// backend grants is booked there already.
//
// Whatever has a table is known by its line there: an item, a talent, a task. The line of a role is its role
// key, chKey. A weapon key is "weapon line|grade|number", such as "3|0|0".
class SaveManager : public engine::Component, public GameTables {
public:
    static engine::Ref<SaveManager> me;  // empty outside a login

    SaveManager();
    ~SaveManager() override;

    // Told when the tables are loaded, for a backend that books by the same ones.
    static std::function<void(const GameTables&)> onTablesLoaded;

    TableRef<ItemDataClass> dataPackM;     // packs of the store, made of ArrDataPack
    TableRef<TraitsDataClass> traitsData;  // what roles learn by their level
    TableRef<MyDataClass> traitsPassData;  // a row for each trait attribute

    // ==== items (SaveManager_Items.cpp)

    std::map<int, int> dic_HaveItems;  // how many; every item has an entry once the account is loaded

    int Stock(int item) const { return ValueOr(dic_HaveItems, item, 0); }
    bool CanPay(const ItemCount& price) const { return Stock(price.item) >= price.count; }
    void Pay(const ItemCount& price) { SetItemToLocal(price.item, int(price.count), false); }

    // Both do the same, and tell the player nothing. Spending more than there is leaves 0.
    void SetItemToLocal(int _itemLine, int _count, bool add) { SetItemType(_itemLine, _count, add); }
    void SetItemToLocalNoTip(int _itemLine, int _count, bool add) { SetItemType(_itemLine, _count, add); }
    void AddMiusTalentEXPToLocal(int _count, bool add);
    void CallGetItemTip(int _itemLine, int _count);  // only tells the player
    void FixItemZero();                              // an entry for each item that has none

    // Rewards that the game decides alone: add them with SetItemToLocal, note them here, then send them all.
    // The claims that earned them leave in the same frame.
    void SaveLocal_ReadyToServerCoins(int _itemLine, int _addCount);
    void ClearAndUpload_ReadyToServerCoins();
    static bool b_upCoinDoing;  // they are on their way; what the backend charges for should wait

    engine::OrderedMap<int, int> dic_delayItemShow;  // rewards of battles whose icons may still fly in
    std::map<int, int> dic_delayBoxShow;             // boxes that may

    // Counters by name, such as "victoryXunHuanCount". The backend counts them too.
    std::map<std::string, int> dic_SaveUse_Count;
    void SaveUseLocalCount(const std::string& type, int _count);
    int GetUseLocalCount(const std::string& type) const;
    void RestUseLocalCount(const std::string& type);  // to 0

    // ==== roles (SaveManager_Roles.cpp)

    std::vector<int> haveChList;  // owned roles, the oldest first
    std::vector<int> inTeamList;  // those that stand on the map, each once
    std::map<int, int> dic_ChKey_Level;
    mutable std::map<int, int> dic_ChKey_TuPoLevel;  // the level of the last breakthrough; asking makes an entry
    std::map<int, int> dic_ChKey_StarChips;
    std::map<int, std::string> dic_ChKey_firstGetDate;      // server time, "2030/01/05 10:12:00"
    std::map<int, std::array<int, 3>> dic_ChKey_TalentIDs;  // the talents it wears, -1 for none
    std::map<std::string, int> dic_chKey_LockStatus;        // role key as text; 1: locked

    // More copies, as the backend books them: a new role, chips, or gold for a full one. Tells what they became.
    Reward AddRole(int chKey, int copies = 1);

    int GetTankQuality(int _tankLine) const;
    int Get_ChKey_Quality(int chKey) const { return GetTankQuality(chKey); }
    int Get_ChKey_Level(int chKey) const;
    int Get_ChKey_TuPoLevel(int _tankLine) const;
    int Get_ChKey_StarChips(int chKey) const;
    void Set_ChKey_Level(int chKey, int _level);
    void Set_ChKey_TuPoLevel(int _tankLine, int _level);
    void Set_ChKey_StarChips(int chKey, int _chip, bool b_Add);
    int ChipsOfNextStep(int chKey) const;  // the breakthrough that is due, else the next level
    bool B_ChKey_IsMaxLevel(int chKey) const;
    bool B_ChKey_IsMaxLevelAndMaxTupo(int chKey) const;  // further copies bring gold
    int GetFullStarItem(int _tankLine) const;            // so much
    bool B_IsGroundTank(int _chKey) const;

    // What a role has reached in the present battle.
    mutable std::map<int, int> dic_ChKey_BattleLevel;       // asking makes an entry
    std::map<int, std::vector<int>> dic_ChKey_BattleSkill;  // lines of dataTalent3Select1
    int Get_ChKey_InBattleLevel(int _tankLine) const;       // from 1
    void Clear_ChKey_BattleLevel() { dic_ChKey_BattleLevel.clear(); }
    void Clear_ChKey_BattleSkill() { dic_ChKey_BattleSkill.clear(); }

    // ==== weapons (SaveManager_Attributes.cpp)

    enum class WeaponAttribute {
        damageWL,
        damageYS,
        hitRate,
        range,
        rangeP,
        ratetime,
        ratetimeP,
        hp,
        defenWL,
        defenYS,
        critP,
        critDamageP,
        dodgeP,
        blockP,
        hitRateP,
        penetWLP,
        penetYSP,
        dianciConver,
        dianciAddTo,
        dianciUp,
        dianciPenet,
        renengConver,
        renengAddTo,
        renengUp,
        renengPenet,
        level
    };
    static const char* NameOf(WeaponAttribute attribute);

    using Attributes = engine::OrderedMap<std::string, float>;  // by name, such as "critP"
    std::map<std::string, Attributes> dic_WeaKey_Att;
    std::map<int, std::string> dic_chKey_WeaKey;  // the weapon of a role
    void SavedHeroStoreWeaponData(int chKey);     // gives a role without a weapon its first one

    std::vector<std::string> list_BagHaveWeapons;  // the oldest first
    // A new one, as the backend tells it.
    void SaveWeaponData(const std::string& weaKey, const engine::Json& weaponHas);
    std::map<std::string, int> dic_weaKey_JingLianLevel;                      // refined so often, at most 3
    std::map<std::string, int> dic_weaKey_LockStatus, dic_devKey_LockStatus;  // weapons and devices; 1: locked

    static const std::vector<std::string> list_weaAttName;  // of all attributes, as records of the backend list them
    Attributes GetNewWeaAttDic(int _weaLine, int _soulLevel = 0) const;  // in the order of WeaponAttribute

    // The share that a weapon gains by one level, and by each of its three refits.
    Attributes dic_atName_weaLvGet, dic_atName_weaGaiZGet_1, dic_atName_weaGaiZGet_2, dic_atName_weaGaiZGet_3;

    // Weapons and devices in the making, by build line, and the pity counts of "weapon" and "device".
    using Texts = std::map<std::string, std::string>;
    std::map<int, Texts> dicWea_biuLine_buildBox, dicDevice_biuLine_buildBox;
    std::map<std::string, int> dic_baodiType_count;

    // ==== what a role's progress adds in battle (SaveManager_Attributes.cpp)

    struct Growth {
        float damageWL = 0;  // physical
        float damageYS = 0;  // elemental
    };
    static float GetRoleLevelUpFloat(int level, const std::string& growingValue);  // the gain of all levels up to it
    Growth AWGetLevelUpAtt(const TankDataClass& tankData, int _level) const;
    Growth AWGetLevelUpAtt_InBattle(const TankDataClass& tankData, int _level_inBattle) const;
    Growth AWGetStarUpAttInBattle(const TankDataClass& tankData, int _inBattleStar) const;

    std::vector<int> Get_ChKey_TraitsID(int chKey) const;      // lines of traitsData, those it has learned
    std::map<int, float> AWGetTraitsDic(int _tankLine) const;  // by trait attribute, with all that are 0
    float AWGetTaritsDic_BaseHP() const;                       // share that the season team adds to the base
    // Extra levels of its three talents, by its traits. The map has what was last asked for.
    const std::array<int, 3>& TraitsAddTalentSlotID(int chKey) const;
    static std::map<int, std::array<int, 3>> dic_ChKey_TraitsAddTalentSlotID;

    float GetTechFloat(TechAtt _attType) const;
    std::map<int, int> dic_TechnologyActiveLine_child;  // the furthest node: line and node; empty: none yet

    static float RateTimeFormula(float _rateTime, float _upRateTimeP);  // seconds between two attacks

    struct SkillValues {
        float _float = 0;
        int _int = 0;
    };
    static SkillValues FromeStarSkillUp(const PassiveSkillDataClass& DataPassv);

    std::string GetTransferStr(int _chKey) const;  // "At1" to "At3" by breakthroughs, "" before the first
    std::vector<std::string> GetTansferList(int chKey, const std::string& tansfer) const;  // three skills, or none
    // "=12" is a line of the role skills, "12" one of the transfers. Blanks don't count.
    std::pair<const TableRef<SkillTriggerDataClass>&, int> FindSkill(std::string tansferSkill) const;

    // ==== talents and idle income (SaveManager_Talents.cpp)

    std::map<int, int> dic_TalentLine_Level;  // of every owned talent
    std::map<int, int> dic_TalentLine_Chip;

    // One more copy, as the backend books it: a new talent, a chip, or experience for a full one.
    Reward AddTalent(int _talentLine);

    int _HaveTalentChip(int _talentLine) const;
    int _TalentStar(int _talentLine) const;  // 1 to 5
    float _TalentStarAddAtt(int _talentLine, int _star, bool b_main) const;

    int _NowOneMinutesGold() const;
    int _NowOneMinutesEXP() const;

    // ==== the collection book

    std::map<std::string, std::map<int, Rules::BookTiers>> dicHandBook_Type_Line_QIDOrStatus;  // "role", "talent"
    std::map<std::string, float> dic_handBookAtt_Float;                                        // what it adds in battle

    // ==== the player (SaveManager_Levels.cpp)

    int _lordLevel = 0;  // 0 to 29; shown plus 1
    void InitGetLordLevelAndNeed();
    void LordLevel_CheckUP();
    void RecallUnseenLordLevels();  // at the login, which finds their rewards in the stock
    static bool b_lordLevelNeedUp;  // it rose, and the player has not seen it
    int PayLordLevelReward();       // of one rise, whose level comes back; the backend may have had it for a while
    float LordLevel_ReMainExpPer() const;  // share of the way to the next level
    std::string LordLevel_ReMainExpString() const;

    int _lordHeadID = 0;  // portrait
    std::vector<int> list_haveLordHeadIDs;
    static bool itsNewGame;

    std::vector<int> newGameInfoOver;  // picture tips that were read to the end
    void SaveNewGameInfoOver(int _id);

    // ==== levels (SaveManager_Levels.cpp)

    static constexpr int _xunhuanTypeMinus = Rules::loopMode;
    std::map<std::string, int> dic_levelOpen;  // "1|40003" and its most waves, lost ones too
    int _xunhuanSelectBattleLine = -1;         // the layer chosen to play

    int GetNextLayer(int _minusType = _xunhuanTypeMinus) const;
    int GetNowXHMyMaxLayer() const;  // the highest cleared one, -1 for none

    static bool B_IsWon(const std::string& levelID);
    int LevelsWon() const;
    static bool B_JustWon(const std::string& levelID);  // by the last battle

    // Claimed rewards: of stages, of layers as "layer|box", and of the pass by column, "item1".
    std::vector<int> overStageRewardList;
    std::vector<std::string> overLayerRewardList;
    std::map<int, std::vector<std::string>> overPassCountRewardList;
    std::vector<int> overOpenBoxRewardList, overUseMoneyRewardList, overUseDiamondRewardList;  // of other milestones

    // Lists of milestones: type 0 has the layers, type 7 the days of the boss fight.
    int _ListRewardHeapIndex(int _typeID) const;                // how far the player is
    std::vector<std::string>* ListRewardOverData(int _typeID);  // what was claimed; null for all but type 0
    TableRef<LevelStageRewardDataClass> ListRewardBaseData(int _typeID) const;  // its steps; empty for all but type 0

    // Modes that are not played. Their counters by name: "weekCount"; "dayCount" and "remainCount";
    // "remainCountType_0".
    std::map<std::string, int> hasSeasonData, hasBossFightData, hasChallData;
    int _selectChallangeDataLine = 0;
    int _selectChallangeDiff = 0;
    int _seasonNextLayer = 0;

    // ==== the battle being played (SaveManager_Battle.cpp)

    LevelMode levelMode{};
    LevelMode lastSelectLevelMode{};
    std::string _getLevelID;                              // "1|40003"
    std::shared_ptr<const LevelDataClass> _getLevelData;  // its row
    TableRef<WaveChildDataClass> getWave;
    engine::OrderedMap<std::string, int> getLevelItems;  // the rewards shown: reward cell to count
    int _difficult = 0;
    int _teamLevel = 0;
    bool inBattle = false;
    bool b_isPowerSaveMode = false;  // no floating numbers

    std::string _lastGetLevelID;
    bool b_lastLevelIsFail = false;
    int _failGuideID = 0;

    bool CheckTicketAndUse(LevelMode levelMode);  // pays; false: not enough stamina, as the player was told

    static int stepFailAndRestart;  // payments that the backend has accepted

    // The end of a battle; a progress of 1 has cleared the level. The rewards arrive with the answer.
    void SaveLevelToServer(const std::string& _levelID, int _waveOver, float _waveProgress);
    void Server_SaveLevelXunHuan(const std::string& _levelID, int _waveOver, float _waveProgress, bool b_lookAD);
    void Server_SaveLevelChallenge(const std::string& levelID, bool b_frmAD);
    void ToServer_SaveLevelSeason(const std::string& _levelID);
    void SaveDicLevelOpen(const std::string& _levelID, int _star);  // keeps the better result
    static bool saveLevelDataDoing;                                 // the result is on its way

    // The session ends in mid-battle: the waves held so far count. A phone may end it in the background without a word,
    // so each of them is noted, and the next session hands in what is left.
    void SaveBrokenOffLevel(int _waveOver);
    void NoteHeldWaves(int _waveOver);
    void HandInHeldWaves();

    std::optional<std::vector<ItemCount>> serverBackLevelItemArr;  // what the last result brought
    bool b_levelHavePerItem = false;                               // the result panel waits for that list and shows it

    std::vector<std::string> GetLevelItemsData(const LevelDataClass& levelData) const;  // its reward cells

    // ==== tasks (SaveManager_Tasks.cpp)

    // Something happened that tasks may count; `id` tells events of one type apart.
    void AddTaskMainAndSave(TaskType taskType, const std::string& id = "0", int _addCount = 1);
    void CheckSaveTask();  // a battle was won

    struct TaskKind {
        const char* name;  // "main", "branch", "daily" or "week"
        const TableRef<TaskDataClass>& dataTask;
        std::map<int, int>& counts;
        std::map<int, bool>& ended;
    };
    std::array<TaskKind, 4> TaskKinds();
    TaskKind TasksOf(const std::string& kind);

    // No entry: running; true: complete; false: its reward was taken.
    std::map<int, bool> dic_TaskOverSave_Main, dic_TaskOverSave_Branch, dic_TaskOverSave_Daily, dic_TaskOverSave_Week;
    std::map<int, int> dic_taskMainLine_overCount, dic_taskBranLine_overCount, dic_taskDailyLine_overCount,
        dic_taskWeekLine_overCount;
    std::vector<int> dic_taskDailyListRewardGetOveID;  // opened chests of the daily tasks
    bool savedTask = false;                            // progress is on its way
    bool overTaskDoing = false;                        // taken rewards are on their way

    // ==== the store

    bool storeDataGetOver = false;
    std::vector<int> list_RandomStoreLines;  // the offer, and since when
    std::string saveRandomStoreLastTime;
    std::map<int, int> dic_DiaLimitStoreLine_Remain;  // purchases left
    std::map<int, int> dic_SeasonLimitStoreLine_Remain;
    std::map<std::string, std::map<int, int>> dic_GiftPackLimitStoreLine_Remain;  // "rolePack": those bought
    std::vector<StoreItemDataClass> ArrDataStoreGiftPack, ArrDataStoreRoleGiftPack, ArrDataStoreVIPCard;
    std::vector<ItemDataClass> ArrDataPack;      // like the three above, empty when the backend sent none
    std::map<int, std::string> has_vipCardData;  // owned cards and when they were bought
    std::map<std::string, std::map<std::string, std::string>> has_exchangeRate;  // "HKD8", "USD": "1.02"

    struct SpecialHoliday {
        std::map<std::string, std::vector<int>> GachaUpPool;  // end time to the two roles that come more often
        std::vector<std::string> DiamondDoubledDay;
    };
    SpecialHoliday hasSpecialHoliday;

    // ==== what the backend keeps for each day

    std::map<std::string, std::string> dic_saveTime_data;                    // timers and counters by name
    int SavedInt(const std::string& key, int otherwise = 0) const;           // a counter among them
    std::map<int, std::map<std::string, std::string>> dic_dailyLine_Status;  // the two sign-in tracks
    std::vector<int> list_GachaPointDetail;  // summons: points of both pools, all there were
    std::optional<Texts> weekPlayModeData;   // none until it was asked for

    // ==== mail and banners

    std::map<std::string, int> dic_newsKey_status;                   // 0 taken, -1 removed
    engine::OrderedMap<std::string, int> dic_tipBillboards_guideID;  // for the middle banner; the guide follows it
    std::vector<std::string> list_tipInUpBillboards;                 // waiting for the top banner

    // ==== time (SaveManager_Time.cpp). Texts are "2030-01-05 10:12:00"; slashes are read too.

    std::string serverNowTime;  // as the backend last told it
    std::string loginTime;      // as it first did
    int jetLagMinutes = 0;      // the device's clock is so far ahead of the backend's
    int serverWeek = 0;         // day of the week, Sunday is 0

    void NoteServerTime(const std::string& now);            // each minute, as summer time may begin or end
    std::string GetNowJetTime() const;                      // the backend's time, as far as the device can tell
    int SecondsSince(const std::string& serverTime) const;  // 0 for one that lies ahead
    int MinutesUntil(const std::string& serverTime) const;  // 0 once it is over
    void SaveDataNowTimeToCloud();                          // ends the newness of an account

    static std::string GetLocalNowTime();
    static std::string GetLocalNowTime_HourMinutes();  // "10:12"
    static std::string DashTimeFixToSlashTime(std::string dateString);
    static std::string SlashTimeFixToDashTime(std::string dateString);

    // Whole minutes and seconds; the first two to the device's time, without a sign.
    static int GetDifferTimeMinutes(const std::string& saveTimeString);
    static int GetDifferTimeSecond(const std::string& saveTimeString);
    static int TwoDifferTimeMinutes(const std::string& startTime, const std::string& endTime);
    static int GetTowDateDifferMinutes(const std::string& startDate, const std::string& endDate);  // without a sign
    static int CalculateMinutesUntilNextMonday();

    // "1d 2h 30min" in the player's language; two of them without the minutes.
    static std::string MinutesReturnDate(int minutes);
    static std::string MinutesReturnDateNoMin(int _minutes);
    static std::string GetDifferTimeStringNotMinutes(const std::string& start, const std::string& end);
    static std::string TimeLeft(int minutes);  // of an offer: in days and hours, the last hour in minutes

    // ==== panels that follow the player's state bind these

    engine::Event<> itemsChanged;                                      // prices may be in reach now, or out of it
    engine::Event<> battleCounted;                                     // also one behind the lobby
    static engine::Callback<> Action_TicketsChanged;                   // the red points of the store
    static engine::Callback<int> Action_RoleChanged;                   // won, or another copy of it
    static engine::Callback<int> Action_TalentChanged;                 // the same
    static engine::Callback<std::string, int> Action_BookTierReached;  // may be: its kind, "role" or "talent", and line
    static engine::Callback<int> Action_ItemMissing;                   // tells where more of it comes from
    static engine::Callback<ItemCount> Action_AdRewardArrived;         // flies it to the bar
    static engine::Callback<> Action_AdResultAnswered;                 // the result panel locks its ad button
    static engine::Callback<int> Action_ChallengeTried;                // one try less of this type
    static engine::Callback<bool> Action_BuildItemArrived;  // starts the making; true: item 14, false: item 13
    static engine::Callback<std::vector<std::string>> Action_TasksAdvanced;  // "daily|3|1", before they are sent

    // ==== flags of the whole program: they outlive the account

    static bool gamePause;   // the battle stands still
    static bool audioStop;   // no sound at all
    static bool openBtext;   // damage of normal hits is shown
    static bool b_fpsIsLow;  // effects are left out
    static bool b_AutoBattle;
    static bool b_autoFlipOFF;  // these two are switches of the settings
    static bool b_buyHeroNotShowDetail;

    bool b_PCVersion = false;  // a mouse in place of fingers

private:
    void OnCreated() override;
    engine::Routine AwakeSet();
    void DownLoadExchangeRate();
    void DownLoadExchangeRate_OverSet(const engine::Json& obj);

    void SetItemType(int _itemLine, int _count, bool add);
    static void TypeItemAddedToSet(int _itemLine);
    void AddToDelayItemShow(const ItemCount& item) { dic_delayItemShow[item.item] += int(item.count); }
    engine::Routine FixItemZeroIE();
    engine::OrderedMap<int, int> dic_readyUpServerItems;  // rewards that the backend does not know yet
    void Server_UPLoadToServerCoins(const std::string& arryToString);
    void Server_UPLoadToServerCoins_OverSet(const engine::Json& re, const std::string& arryToString);

    void FillWeaponGrowth();
    static float GetRoleStarUpFloat(int _star, const std::string& growing_Star);  // from star 1

    void CreatRole(int chKey);        // a new one
    void AddRoleChip(Reward& added);  // or what another copy is worth
    void AddTalentChip(int _talentLine);

    int _GetLordLevel() const;
    int LordExperienceInLevel() const;
    bool NoteLordLevelReward(int64_t experienceToCome = 0);  // true: it goes with the next coins
    int _lordLevelNoted = 0;                                 // the last one whose reward did so
    std::vector<int> list_lordLevelsToPay;                   // noted for the backend, but not yet seen by the player
    int _lordLevelAtLogin = 0;                               // up to here the rewards are in the stock

    static ItemCount NeedTicketID_Count(LevelMode levelMode);  // none for the modes that are free
    bool B_TicktEnough(LevelMode levelMode);
    void UseTicket(LevelMode levelMode);
    void Server_CheckTicket(LevelMode levelMode);
    void SaveLoopResult(const std::string& levelID, int waves, float progress);
    void OverSet_SaveLevelXunHuan(const engine::Json& re, bool b_lookAD);
    void OverSet_SaveLevelChallenge(const engine::Json& re, int _challType, bool b_frmAD);
    void OverSet_SaveLevelSeason(const engine::Json& re, const std::string& levelID);
    void CallPopNeedIdle(std::function<void()> saveData);  // the player decides when it is sent again
    std::vector<std::function<void()>> unsentResults;      // those uploads, meanwhile; the next battle may end, too
    void SendUnsentResults();

    void SendWhatWaits();

    // Counts an event, "1=40000", for the running tasks of one kind.
    static std::vector<std::string> TaskSave(const std::string& key, const TaskKind& kind, int _addCount);
    static void AddTaskCount(const TaskKind& kind, int _line, int _addCount);
    void SaveTaskLodingIE(const std::vector<std::string>& saveType_saveLine);

    void LoadNewGameInfoOver();

    friend class BackendManager;  // reads the account into it, and ends it

    static const engine::Class<SaveManager> listed;
};

}  // namespace MyGame
