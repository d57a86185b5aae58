// Battles of the loop mode, and the teams that fight them. The other modes are not played.
#include "backend/Booking.h"
#include "backend/functions/Functions.h"
#include "data/Levels.h"
#include "data/Roles.h"
#include "rules/LoopLevels.h"

namespace MyGame::Backend {

Json CheckTickets(Call& call)
{
    if (call.Int("rc_modeID", 0, 3) != 0) return "1";

    // The battle has already begun, so it is paid for in any case.
    const bool b_enough = call.account.Stock(Rules::priceOfBattle.item) >= Rules::priceOfBattle.count;
    Charge(call.account, Rules::priceOfBattle.item, Rules::priceOfBattle.count);
    call.account.lastBattle = {};
    return b_enough ? "1" : "0";
}

// A battle's result, or its repeat after an ad, which pays the same again. The answer lists the rewards.
Json SaveLevelXunHuan(Call& call)
{
    Account& account = call.account;
    const std::string id = call.Text("rc_saveLevel");
    const int waves = call.Int("rc_waveOver", 1, Rules::wavesOfLayer);
    const int layer = Rules::LayerOf(id);
    const LevelDataClass* level = Find(call.tables.dataLevelXunHuan, layer);
    if (!level || id != Rules::LoopLevelID(layer)) return nullptr;

    if (call.Flag("rc_lookAD")) {
        Battle& battle = account.lastBattle;
        if (battle.level != id || battle.waves != waves || battle.b_adWatched) return nullptr;
        battle.b_adWatched = true;
    } else {
        if (layer > Rules::NextLayer(account.levels)) return nullptr;
        int& best = account.levels[id];
        const bool b_firstClear = Rules::IsCleared(waves) && !Rules::IsCleared(best);
        best = std::max(best, waves);
        account.lastBattle = {id, waves, b_firstClear};
    }
    const std::vector<ItemCount> rewards = Rules::LoopReward(*level, waves, account.lastBattle.b_firstClear);
    Give(call, {.items = rewards});
    ++account.counters["victoryXunHuanCount"];
    return ItemList(rewards);
}

Json SaveLevelChallenge(Call&) { return "0"; }
Json SaveLevelSeason(Call&) { return {{"item", Json::array()}}; }
Json MinusModeCount(Call&) { return "1"; }
Json SaveChongTuRank(Call&) { return true; }

// Null until a team was saved: the client then makes the first one.
Json GetNormalModeTeamData(Call& call)
{
    if (!call.account.teams.b_seasonSaved) return nullptr;
    return {{"season_team", call.account.teams.season}};
}

// ['0=14','0=16'] for the season, ['2=14'] with slots for the normal mode. Roles need not be owned.
Json SaveSpecialModeTeam(Call& call)
{
    Teams& teams = call.account.teams;
    const std::string type = call.Text("rc_type");
    if (type != "season" && type != "normal") return true;

    std::vector<int> roles;
    std::map<int, int> slots;
    for (const std::string& item : call.List("rc_teamArray")) {
        const std::vector<int> entry = ReadEntry(item, 2);
        if (entry.empty() || !Find(call.tables.dataTankM, entry[1])) continue;
        roles.push_back(entry[1]);
        slots[entry[0]] = entry[1];
    }
    if (roles.empty()) return false;

    if (type == "normal") {
        teams.normal = slots;
        return true;
    }
    teams.season = roles;
    teams.b_seasonSaved = true;
    return true;
}

}  // namespace MyGame::Backend
