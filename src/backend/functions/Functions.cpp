/*
 * Turns the name of a cloud function into a call. A lookup in the table yields a Function, a thin
 * wrapper round a plain function pointer, and calling that runs the handler on the Call, from
 * which it reads its arguments and reaches the account and the server's data. The handler's Json
 * goes back unchanged unless it throws Nonsense, which becomes null. A new handler needs a
 * declaration in Functions.h and an entry here, or it can't be found by name.
 */
#include "backend/functions/Functions.h"

namespace MyGame::Backend {

Json Function::operator()(Call& call) const
{
    // Only Nonsense is caught, so other exceptions pass on to the caller. Nothing is rolled back
    // here: what the handler changed before it threw stays changed in the Call.
    try {
        return work(call);
    } catch (const Nonsense&) {
        // Handlers also return null by themselves to refuse, so the caller can't tell the two
        // cases apart.
        return nullptr;
    }
}

// The keys are views of string literals, which live as long as the program. Names match exactly,
// case included, and a second entry under the same name would be dropped silently. Function has no
// default constructor and the map is const, so look names up with find or at, not with [].
const std::unordered_map<std::string_view, Function> cloudFunctions = {
    {"LoadHaveRole", LoadHaveRole},
    {"GetUserItems", GetUserItems},
    {"GetDay", GetDay},
    {"GetLevelOpenData", GetLevelOpenData},
    {"GetStoreData", GetStoreData},
    {"GetTaskData", GetTaskData},
    {"GetPost", GetPost},
    {"SetLocalVersion", SetLocalVersion},
    {"SetLocalDeviceID", SetLocalDeviceID},
    {"GetLocalDeviceID", GetLocalDeviceID},
    {"GetUserAge", GetUserAge},
    {"SetUserAge", SetUserAge},
    {"SetUserName", SetUserName},
    {"ChangeLordHead", ChangeLordHead},
    {"GetExchangeRate", GetExchangeRate},
    {"SetExchangeRate", SetExchangeRate},
    {"PlayModeWeek", PlayModeWeek},
    {"Build", Build},
    {"CheckTickets", CheckTickets},
    {"SaveLevelXunHuan", SaveLevelXunHuan},
    {"SaveLevelChallenge", SaveLevelChallenge},
    {"SaveLevelSeason", SaveLevelSeason},
    {"MinusModeCount", MinusModeCount},
    {"SaveChongTuRank", SaveChongTuRank},
    {"GetNormalModeTeamData", GetNormalModeTeamData},
    {"SaveSpecialModeTeam", SaveSpecialModeTeam},
    {"UpLoadCoins", UpLoadCoins},
    {"ChangeRoleLevels", ChangeRoleLevels},
    {"TechnologyLevelUp", TechnologyLevelUp},
    {"TalentLevelUp", TalentLevelUp},
    {"TalentWash", TalentWash},
    {"HandBookQualityAwake", HandBookQualityAwake},
    {"SaveTaskMain", SaveTaskMain},
    {"OverTaskMain", OverTaskMain},
    {"BuyTalentBox", BuyTalentBox},
    {"SetBaoDiTalent", SetBaoDiTalent},
    {"GaChaRole", GaChaRole},
    {"WeaponEntryChange_GetOne", WeaponEntryChange_GetOne},
    {"WeaponEntryChange_SetNewEntry", WeaponEntryChange_SetNewEntry},
    {"BuyRandomStoreItem", BuyRandomStoreItem},
    {"BuyDiamondStoreItem", BuyDiamondStoreItem},
    {"BuySeasonStoreItem", BuySeasonStoreItem},
    {"BuyTalentChipStoreItem", BuyTalentChipStoreItem},
    {"MoneyBuyDiamond", MoneyBuyDiamond},
    {"MoneyBuyPack", MoneyBuyPack},
    {"MoneyBuyRolePack", MoneyBuyRolePack},
    {"BuyVIPCard", BuyVIPCard},
    {"RefreshStore", RefreshStore},
    {"BuyADBox", BuyADBox},
    {"OpenBox", OpenBox},
    {"EnemyRandomBox_GetData", EnemyRandomBox_GetData},
    {"EnemyRandomBox_UpAndGetNew", EnemyRandomBox_UpAndGetNew},
    {"GetSetTime", GetSetTime},
    {"GetAllAutoItem", GetAllAutoItem},
    {"GetDailyPackage", GetDailyPackage},
    {"OverDayADReward", OverDayADReward},
    {"GetLevelStageReward", GetLevelStageReward},
    {"GetLevelStarReward", GetLevelStarReward},
    {"GetPassReward", GetPassReward},
    {"GMGetGiftPackage", GMGetGiftPackage},
    {"GetRankData", GetRankData},
    {"GetBackendRankData", GetBackendRankData},
    {"GetRankRewardsItems", GetRankRewardsItems},
    {"GetPlayerTeamData", GetPlayerTeamData},
    {"GetScoreData", GetScoreData},
    {"SaveScoreTalk", SaveScoreTalk},
    {"SaveScoreFeedBack", SaveScoreFeedBack},
    {"MailItemTake", MailItemTake},
    {"MailStatusSet", MailStatusSet},
};

}  // namespace MyGame::Backend
