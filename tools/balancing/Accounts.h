#pragma once
#include <optional>
#include <vector>

#include "backend/Account.h"
#include "backend/Tables.h"

namespace balancing {

using MyGame::Backend::Account;
using MyGame::Backend::Tables;

// A player who is made up for a measurement.
struct Outfit {
    std::vector<int> team{0, 1, 5, 14, 16, 20};
    std::vector<int> levels{1};  // by grade, with every breakthrough up to them; the last holds for the rest
    int talentLevel = 0;         // above 0: each role wears three talents of this level
    int technology = 0;          // rows that are complete
};
void Equip(Account& account, const Tables& tables, const Outfit& outfit);

// Six of all roles, one of whom can stand by the road.
std::vector<int> AnyTeam(const Tables& tables, uint64_t seed);

void CopyWhatFights(const Account& from, Account& to);

// A yardstick for damage: 1 for a new role of the lowest grade. Skills, traits and talents count as flat shares.
float RoleStrength(const Account& account, const Tables& tables, const MyGame::Backend::OwnedRole& role);
float TeamStrength(const Account& account, const Tables& tables);

// At least `byRoad` of them can stand by the road. The role of rank `leftOut` stays at home.
void FieldStrongestRoles(Account& account, const Tables& tables, int byRoad = 1, std::optional<size_t> leftOut = {});
void WearBestTalents(Account& account, const Tables& tables);  // the team, each role of those that it recommends

}  // namespace balancing
