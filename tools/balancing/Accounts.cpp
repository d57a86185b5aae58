/*
 * Dresses up accounts for balance measurements and puts a number on how hard they hit. Equip fills
 * an account from an Outfit, while FieldStrongestRoles picks a team from the roles already owned;
 * both replace account.teams. WearBestTalents and TeamStrength read the season team, so it has to
 * be set before either is called. TalentStrength and TechnologyGain feed RoleStrength, which in
 * turn ranks the roles for the team.
 */
#include "balancing/Accounts.h"

#include <algorithm>
#include <map>
#include <random>
#include <set>

#include "account/player/SaveManager.h"
#include "data/Talents.h"
#include "data/Weapons.h"
#include "rules/Cells.h"
#include "rules/Roles.h"
#include "rules/Talents.h"

namespace balancing {

using namespace MyGame;
using Backend::OwnedRole;

constexpr size_t teamSize = 6;

static bool CanHold(const Tables& tables, int key) { return tables.dataTankM[key].place != Place::Table; }

std::vector<int> AnyTeam(const Tables& tables, uint64_t seed)
{
    std::vector<int> all;
    for (int key = 0; key < tables.dataTankM.Count(); ++key)
        if (!tables.dataTankM[key].iAmSummon) all.push_back(key);

    std::mt19937_64 chance(seed);
    std::vector<int> team;
    // No member of an empty team can hold, so at least one draw is made. The whole six are drawn
    // again until one of them can hold, which needs six roles that are no summons and a holder
    // among them. The generator starts from the seed, so a measurement can be repeated with the
    // same team.
    while (std::ranges::none_of(team, [&](int key) { return CanHold(tables, key); })) {
        std::ranges::shuffle(all, chance);
        team.assign(all.begin(), all.begin() + teamSize);
    }
    return team;
}

void Equip(Account& account, const Tables& tables, const Outfit& outfit)
{
    for (const int key : outfit.team) {
        if (!Backend::Find(tables.dataTankM, key)) throw engine::Error("there is no role " + std::to_string(key));
        if (!account.Role(key))
            account.roles.push_back({.key = key,
                                     .weaponKey = Rules::DefaultWeapon(tables.dataTankM[key]),
                                     .firstGet = Backend::SlashTime(account.created)});
        OwnedRole& role = *account.Role(key);
        // The quality is the index, cut to the last entry: with levels {30, 20}, quality 0 gets
        // level 30 and qualities 1, 2 and up get 20. The list must not be empty, or size() - 1
        // wraps around.
        role.level = outfit.levels[std::min(size_t(tables.dataTankM[key].quality), outfit.levels.size() - 1)];
        // Whether a level needs a breakthrough depends on the one before, so they are replayed
        // from level 1 instead of being set to the role's level.
        role.breakthrough = 0;
        for (int level = 1; level <= role.level; ++level)
            if (Rules::NeedsBreakthrough(level, role.breakthrough)) role.breakthrough = level;
    }
    account.teams = {.b_seasonSaved = true, .season = outfit.team};
    // Rows count from 0 and node 2 completes one, so 3 complete rows become {2, 2}. More rows than
    // the table has are cut to its last.
    if (outfit.technology > 0)
        account.technology = {std::min(outfit.technology, tables.dataTechnologyM.Count()) - 1, 2};
    if (outfit.talentLevel > 0)
        for (int line = 0; line < tables.dataTalent.Count(); ++line) account.talents[line].level = outfit.talentLevel;
    // Comes last, since it chooses among the talents and for the team that were set above.
    WearBestTalents(account, tables);
}

void CopyWhatFights(const Account& from, Account& to)
{
    to.items = from.items;  // for the lord's level
    to.roles = from.roles;
    to.talents = from.talents;
    to.book = from.book;
    to.technology = from.technology;
    to.weapons = from.weapons;
    to.teams = from.teams;
}

// The share of damage that it adds.
static float TalentStrength(const Account& account, const Tables& tables, int line)
{
    // Levels count in fives: 10 to 14 weigh the same. At grade 1, level 10 and one star there are
    // 2 + 1 - 1 = 2 steps, which gives 0.03 * 2 * 1.8 = 0.108. A talent that is not owned adds
    // nothing, nor does the -1 of an empty slot.
    const auto owned = account.talents.find(line);
    if (owned == account.talents.end()) return 0;
    const int grade = int(tables.dataTalent[line].quality);
    const int steps = owned->second.level / 5 + Rules::_ChipToTalentStar(owned->second.chips, grade) - 1;
    return 0.03f * float(1 + grade) * (1 + 0.4f * float(steps));
}

static float TechnologyGain(const Account& account, const Tables& tables, TechAtt kind)
{
    float sum = 0;
    // Walks the nodes in the order they are bought, up to and including the one reached last.
    for (auto next = Rules::NextTechnology({}); next <= account.technology; next = Rules::NextTechnology(next)) {
        const TechnologyDataClass& row = tables.dataTechnologyM[next.line];
        if (Rules::NumberAt(row._attType, next.node) == int(kind)) sum += Rules::Decimals(row._att)[next.node];
    }
    return sum;
}

float RoleStrength(const Account& account, const Tables& tables, const OwnedRole& role)
{
    constexpr float ofGrade[] = {1, 1.25f, 1.65f};
    constexpr int usualBattleLevel = 12;
    constexpr float usualDamage = 60;  // of all roles alike: who deals little helps in other ways
    const TankDataClass& row = tables.dataTankM[role.key];
    const WeaponDataClass& weapon = tables.dataWeaponM[row.weaponLine];
    const float ofWeapon = std::max(Rules::Decimals(weapon.damageWL).at(0), Rules::Decimals(weapon.damageYS).at(0));
    const auto damageAt = [&](int level) {
        return ofWeapon + SaveManager::GetRoleLevelUpFloat(level, row.growing_Dmg_Lv) +
               SaveManager::GetRoleLevelUpFloat(usualBattleLevel, row.growing_Dmg_Lv);
    };
    const auto technology = [&](TechAtt kind) { return TechnologyGain(account, tables, kind); };

    // Relative to the same role at level 1, so without technology a new role gets exactly 1. Flat
    // attack is shared out over the usual damage: 6 points add 0.1.
    const float grown = damageAt(role.level) / damageAt(1) + technology(TechAtt::attack) / usualDamage;
    const float learned = 1 + 0.01f * float(role.level - 1) + 0.006f * float(role.breakthrough);
    float talents = 1;
    for (const int line : role.talents) talents += TalentStrength(account, tables, line);
    return ofGrade[std::min(int(row.quality), 2)] * grown * learned * talents *
           (1 + technology(TechAtt::attackRate) + technology(TechAtt::crit));
}

float TeamStrength(const Account& account, const Tables& tables)
{
    float sum = 0;
    for (const OwnedRole& role : account.roles)
        if (std::ranges::count(account.teams.season, role.key)) sum += RoleStrength(account, tables, role);
    return sum / float(account.teams.season.size());
}

void FieldStrongestRoles(Account& account, const Tables& tables, int byRoad, std::optional<size_t> leftOut)
{
    std::vector<OwnedRole> roles = account.roles;
    std::map<int, float> strengths;
    for (OwnedRole& role : roles) {
        role.talents.fill(-1);
        strengths[role.key] = RoleStrength(account, tables, role);
    }
    std::ranges::stable_sort(roles, std::greater(), [&](const OwnedRole& role) { return strengths[role.key]; });
    // Someone stays at home only when more than six roles are there, so this cannot shrink the
    // team below six.
    if (leftOut && *leftOut < roles.size() && roles.size() > teamSize) roles.erase(roles.begin() + long(*leftOut));
    // Brings the strongest holders to the front and keeps the order of the rest. With A, B, C, D
    // by strength, B and D holders and byRoad 2, the order becomes B, A, C, D and then B, D, A, C.
    // With too few holders, those that exist go first.
    auto first = roles.begin();
    for (auto role = first; role != roles.end() && first < roles.begin() + byRoad; ++role)
        if (CanHold(tables, role->key)) std::rotate(first++, role, role + 1);
    roles.resize(std::min(roles.size(), teamSize));

    account.teams = {.b_seasonSaved = true};
    for (const OwnedRole& role : roles) account.teams.season.push_back(role.key);
}

void WearBestTalents(Account& account, const Tables& tables)
{
    for (OwnedRole& role : account.roles) role.talents.fill(-1);
    std::set<int> worn;
    for (size_t slot = 0; slot < OwnedRole().talents.size(); ++slot)
        for (const int key : account.teams.season) {
            std::vector<int> lines = Rules::Numbers(tables.dataTankM[key].recomLines);
            std::erase_if(lines, [&](int line) { return !account.talents.contains(line) || worn.contains(line); });
            if (lines.empty()) continue;
            const int best =
                std::ranges::max(lines, {}, [&](int line) { return TalentStrength(account, tables, line); });
            account.Role(key)->talents[slot] = best;
            worn.insert(best);
        }
}

}  // namespace balancing
