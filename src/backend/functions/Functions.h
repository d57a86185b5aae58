#pragma once
#include <unordered_map>

#include "backend/Call.h"

// The cloud functions. Each .cpp named below holds one group and says how its answers look.
namespace MyGame::Backend {

class Function {
public:
    Function(Json (*work)(Call&)) : work(work) {}
    Json operator()(Call& call) const;  // null when it is refused

private:
    Json (*work)(Call&);
};
extern const std::unordered_map<std::string_view, Function> cloudFunctions;

// Startup.cpp: all that the client loads before the lobby
Json LoadHaveRole(Call&);
Json GetUserItems(Call&);
Json GetDay(Call&);
Json GetLevelOpenData(Call&);
Json GetStoreData(Call&);
Json GetTaskData(Call&);
Json GetPost(Call&);

// Session.cpp: the player and the device
Json SetLocalVersion(Call&);
Json SetLocalDeviceID(Call&);
Json GetLocalDeviceID(Call&);
Json GetUserAge(Call&);
Json SetUserAge(Call&);
Json SetUserName(Call&);
Json ChangeLordHead(Call&);
Json GetExchangeRate(Call&);
Json SetExchangeRate(Call&);
Json PlayModeWeek(Call&);
Json Build(Call&);

// Battle.cpp: tickets, results, teams
Json CheckTickets(Call&);
Json SaveLevelXunHuan(Call&);
Json SaveLevelChallenge(Call&);
Json SaveLevelSeason(Call&);
Json MinusModeCount(Call&);
Json SaveChongTuRank(Call&);
Json GetNormalModeTeamData(Call&);
Json SaveSpecialModeTeam(Call&);

// Uploads.cpp: what the client has already done to its own copy
Json UpLoadCoins(Call&);
Json ChangeRoleLevels(Call&);
Json TechnologyLevelUp(Call&);
Json TalentLevelUp(Call&);
Json TalentWash(Call&);
Json HandBookQualityAwake(Call&);
Json SaveTaskMain(Call&);
Json OverTaskMain(Call&);

// Draws.cpp: talents, roles and weapon entries by chance
Json BuyTalentBox(Call&);
Json SetBaoDiTalent(Call&);
Json GaChaRole(Call&);
Json WeaponEntryChange_GetOne(Call&);
Json WeaponEntryChange_SetNewEntry(Call&);

// Shop.cpp: whatever has a price
Json BuyRandomStoreItem(Call&);
Json BuyDiamondStoreItem(Call&);
Json BuySeasonStoreItem(Call&);
Json BuyTalentChipStoreItem(Call&);
Json MoneyBuyDiamond(Call&);
Json MoneyBuyPack(Call&);
Json MoneyBuyRolePack(Call&);
Json BuyVIPCard(Call&);
Json RefreshStore(Call&);
Json BuyADBox(Call&);

// Boxes.cpp: gift boxes and the three random ones
Json OpenBox(Call&);
Json EnemyRandomBox_GetData(Call&);
Json EnemyRandomBox_UpAndGetNew(Call&);

// Rewards.cpp: for time, progress and codes
Json GetSetTime(Call&);
Json GetAllAutoItem(Call&);
Json GetDailyPackage(Call&);
Json OverDayADReward(Call&);
Json GetLevelStageReward(Call&);
Json GetLevelStarReward(Call&);
Json GetPassReward(Call&);
Json GMGetGiftPackage(Call&);

// Social.cpp: boards, comments and mail
Json GetRankData(Call&);
Json GetBackendRankData(Call&);
Json GetRankRewardsItems(Call&);
Json GetPlayerTeamData(Call&);
Json GetScoreData(Call&);
Json SaveScoreTalk(Call&);
Json SaveScoreFeedBack(Call&);
Json MailItemTake(Call&);
Json MailStatusSet(Call&);

}  // namespace MyGame::Backend
