/*
 * Builds what boards show of an account: its season team, the row for a cleared level and a name.
 * ClearRow relies on TeamOf, whose members each carry a level.
 */
#include "backend/Ranking.h"

#include <algorithm>

#include "rules/Names.h"
#include "rules/Traits.h"

namespace MyGame::Backend {

using engine::Json;

Json TeamOf(const Account& account)
{
    // Starts as an object, so an empty team is {} and not null.
    Json team = Json::object();
    for (int key : account.teams.season) {
        const auto role = std::ranges::find(account.roles, key, &OwnedRole::key);
        // Skipped keys leave no gap, because members are numbered by the team's size so far. If
        // the season team is 14, 0, 7 and 0 is not owned, 14 gets "0" and 7 gets "1".
        if (role == account.roles.end()) continue;

        Json talents = Json::array();
        for (int line : role->talents)
            if (const auto talent = account.talents.find(line); talent != account.talents.end())
                talents.push_back(std::to_string(line) + "|" + std::to_string(talent->second.level) + "|" +
                                  std::to_string(talent->second.chips));
        Json member = {{"tankLine", key}, {"level", role->level}, {"weaponKey", role->weaponKey}, {"talent", talents}};
        const std::string transfer = Rules::TransferOf(role->breakthrough);
        if (!transfer.empty()) member["tansferID"] = transfer;
        team[std::to_string(team.size())] = member;
    }
    return team;
}

Json ClearRow(const Account& account)
{
    const Json team = TeamOf(account);
    int teamLevel = 0;
    // Only members that TeamOf kept count: levels 10 and 12 give 22, an empty team 0.
    for (const Json& role : team) teamLevel += role["level"].get<int>();
    return {{"teamLevel", teamLevel},
            {"allDamage", ""},  // no battle reports it, and a row should not claim that it was 0
            {"userName", ShownName(account)},
            {"lordHead", account.lordHead},
            {"role", team}};
}

std::string ShownName(const Account& account)
{
    if (!account.userName.empty()) return account.userName;
    return Rules::DefaultName(account.id);
}

}  // namespace MyGame::Backend
