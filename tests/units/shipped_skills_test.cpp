// Whatever roles and enemies the tables hold use their real skills, with their real models, in a real battle.
#include <algorithm>
#include <map>
#include <set>

#include "account/player/SaveManager.h"
#include "battle/battle_fixture.h"
#include "battle/effects/EffectSetRangeDamage.h"
#include "battle/effects/RobotAI.h"
#include "data/Enemies.h"
#include "data/Talents.h"
#include "data/Weapons.h"
#include "rules/Cells.h"
#include "rules/Roles.h"
#include "rules/Traits.h"
#include "units/shots/BulletAI.h"

using namespace engine;
using namespace MyGame;

namespace {

// By their ids, which a role's skills must not share. `tier` is empty before the first transfer.
std::map<int, const SkillTriggerDataClass*> SkillsOf(int line, const std::string& tier)
{
    // The pointers handed back lead straight into the tables of this SaveManager, so the map must
    // not outlive the battle that owns them.
    const SaveManager& save = *SaveManager::me;
    const TankDataClass& role = save.dataTankM[line];
    std::map<int, const SkillTriggerDataClass*> skills;
    // Id 0 is an empty slot and is passed over. A second skill under the same id is reported but
    // the first one stays in the map, and the test goes on to show further faults.
    const auto add = [&](const auto& table, int id) {
        if (id != 0 && !skills.emplace(id, &table[id]).second) FAIL_CHECK("role " << line << " has two skills " << id);
    };
    if (tier.empty()) {
        for (const int id : {role.trigger1_ID, role.trigger2_ID, role.trigger3_ID}) add(save.dataSkillTriggerM, id);
        return skills;
    }
    // A cell that starts with '=' names a row of the ordinary skill table, others a row of the
    // transfer table. Taken as a number, b_own is 0 or 1 and so cuts off just the sign: "=12"
    // becomes row 12 of the ordinary table, "12" row 12 of the other. Both in one tier would share
    // the key 12 and be reported.
    for (const std::string& cell : save.GetTansferList(line, tier)) {
        const bool b_own = cell.starts_with('=');
        add(b_own ? save.dataSkillTriggerM : save.dataSkillTriggerTansfer, Rules::Numbers(cell.substr(b_own)).at(0));
    }
    return skills;
}

// The enemies of its first wave stand still and don't fall.
struct Sparring : WholeBattle {
    // Both the size of the wave and the most roles one battle may take, because UseSkillsOf gives
    // role i the enemy dummies[i].
    static constexpr int atOnce = 6;
    std::vector<Ref<EnemyAI>> dummies;

    Sparring() : WholeBattle({{.count = atOnce}})
    {
        StartBattle();
        REQUIRE(RunUntil([] { return Enemies().size() == atOnce; }));
        dummies = Enemies();
        for (const Ref<EnemyAI>& dummy : dummies) {
            // Enough to outlast the longest runs below, while 1e12 damage still fells one at once.
            dummy->_hp = dummy->_allhp = 1e7f;
            // An index past the last waypoint leaves nothing to walk to.
            dummy->_index = int(dummy->waypoints.size());
        }
        SupplyHome::me->_hp = 9999;
    }

    // The new role is known only by the list growing, and is taken from its end. So summon one at
    // a time: a second one arriving meanwhile would be returned in place of the first.
    static TankAI& Summon(int line)
    {
        const size_t before = GameManager::list_inBattleTanks.size();
        REQUIRE(GameManager::gameManager->CreatNewRoleToPlace(line));
        REQUIRE(RunUntil([&] { return GameManager::list_inBattleTanks.size() > before; }, 5));
        return *GameManager::list_inBattleTanks.back();
    }

    template <class Test>
    bool SomeDummy(Test test) const
    {
        return std::ranges::any_of(dummies, [&](const Ref<EnemyAI>& dummy) { return test(*dummy); });
    }

    // Whether an effect of that mode shows on the field. The tables of the modes have all the others.
    bool Shows(int mode) const
    {
        const auto someRole = [](auto test) { return std::ranges::any_of(GameManager::list_inBattleTanks, test); };
        switch (mode) {
            case 15:
                return someRole([](const Ref<TankAI>& role) { return role->_upDamageP > 0; });
            case 35:
            case 36:
            case 69:
            case 86:
            case 87:
            case 88:
                // These six modes share one sign, so a single such effect on the field ticks off
                // whichever of them are awaited.
                return bool(World::FindFirst<EffectSetRangeDamage>());
            case 37:
                return someRole([](const Ref<TankAI>& role) { return role->mineCount > 0; });
            case 40:
                // UseSkillsOf sets the roles to exactly half their hit points, so anything above
                // half means that one has been healed.
                return someRole([](const Ref<TankAI>& role) { return role->_hp > role->_allhp / 2; });
            case 49:
                return SomeDummy([](const EnemyAI& dummy) { return dummy.b_du; });
            case 63:
            case 74:
                return bool(World::FindFirst<RobotAI>());
            case 115:
                return SomeDummy([](const EnemyAI& dummy) { return dummy.b_burningStart; });
            default:
                // Counts as seen at the first look, so that only the modes listed above can hold
                // up UseSkillsOf.
                return true;
        }
    }

    // Collects what the roles ought to show, puts each in front of its own enemy, then strikes off
    // what it sees until nothing is left or time runs out. Takes at most atOnce lines, since
    // dummies is indexed by them.
    void UseSkillsOf(const std::vector<int>& lines)
    {
        const SaveManager& save = *SaveManager::me;
        std::set<std::pair<int, int>> skills;  // role and skill: not seen yet
        std::set<int> modes;
        for (size_t i = 0; i < lines.size(); ++i) {
            for (const auto& [id, skill] : SkillsOf(lines[i], save.GetTransferStr(lines[i]))) {
                // A skill that always works is not awaited as a shot. Its effects are still looked
                // for by their modes below.
                if (skill->triggerIs != TriggerIs::always) skills.emplace(lines[i], id);
                for (const int effect : {skill->pID1, skill->pID2, skill->pID3})
                    modes.insert(save.dataPassiveSkillM[effect]._typeID);
            }
            // Two units from the role, so that it has something to strike wherever it was placed.
            dummies[i]->object->SetPosition(Summon(lines[i]).object->Position() + Vec3(0, 0, 2));
        }
        Run(0.5f);
        // Has to follow the summoning and come before the watch: at full health, mode 40 would
        // count as seen without any healing.
        for (const Ref<TankAI>& role : GameManager::list_inBattleTanks) role->_hp = role->_allhp / 2;

        // A step in each frame, so that no shot comes and goes unseen.
        RunUntil(
            [&] {
                // A shot carries its sender and the skill it came from. The pair matches only
                // because the sender's chKey is the same number as its line in the table.
                for (const Object* root : World::Roots())
                    if (const Ref<BulletAI> shot = root->Get<BulletAI>(); shot && shot->tankAI)
                        skills.erase({shot->tankAI->chKey, shot->in_triggerID});
                // Seen once is enough. An effect that has ended since then doesn't bring its mode
                // back.
                std::erase_if(modes, [&](int mode) { return Shows(mode); });
                return skills.empty() && modes.empty();
            },
            150, stepLength / realSecond);
        // The result of RunUntil isn't needed, for what is left in the two sets names the culprits
        // one by one.
        for (const auto& [role, skill] : skills) FAIL_CHECK("role " << role << " never uses its skill " << skill);
        for (const int mode : modes) FAIL_CHECK("nothing shows of mode " << mode);
        Run(3);  // what they have started runs its course
    }
};

}  // namespace

// Goes through the table in batches, each in a fresh battle. With 14 roles that aren't summons the
// batches hold 6, 6 and 2.
TEST_CASE("every role uses its own skills in a battle")
{
    int breakthrough = 0;
    // Doctest runs the whole test once for each subcase, here with level 0 and then with level 50.
    SUBCASE("as it comes") {}
    SUBCASE("after its last transfer") { breakthrough = 50; }
    // The table can be counted only once a battle has set up SaveManager, so count starts at 1
    // just to let the first round in, where it gets its real value.
    for (int line = 0, count = 1; line < count;) {
        Sparring battle;
        count = SaveManager::me->dataTankM.Count();
        std::vector<int> lines;
        // When the batch is full the loop stops before ++line, so the next battle begins with the
        // very role that found no room.
        for (; line < count && lines.size() < Sparring::atOnce; ++line)
            if (!SaveManager::me->dataTankM[line].iAmSummon) lines.push_back(line);
        // Must come before UseSkillsOf, which asks for the tier and summons the roles.
        for (const int role : lines) SaveManager::me->dic_ChKey_TuPoLevel[role] = breakthrough;
        battle.UseSkillsOf(lines);
    }
}

// Gathers the rows that roles refer to and compares their number with the size of each table. A
// row that nobody uses makes its set one too small. Rows used by summons alone count as unused
// too.
TEST_CASE_FIXTURE(WholeBattle, "every skill, effect, pick, trait and talent belongs to a role")
{
    const SaveManager& save = *SaveManager::me;
    // By address, not by id, so that row 5 of one table and row 5 of the other remain two skills.
    std::set<const SkillTriggerDataClass*> skills;
    std::set<int> effects, picks, traits, talents;
    for (int line = 0; line < save.dataTankM.Count(); ++line) {
        const TankDataClass& role = save.dataTankM[line];
        if (role.iAmSummon) continue;
        for (const char* tier : {"", "At1", "At2", "At3"}) {
            for (const auto& [id, skill] : SkillsOf(line, tier)) {
                skills.insert(skill);
                // Row 0 is put in by hand, as the count of the table below includes it whether or
                // not some slot is empty.
                effects.insert({0, skill->pID1, skill->pID2, skill->pID3});
            }
        }
        for (const int pick : Rules::Numbers(role.talent3Select1s)) picks.insert(pick);
        for (const int talent : Rules::Numbers(role.recomLines)) talents.insert(talent);
        for (const Rules::TraitStep& step : Rules::TraitSteps(role)) traits.insert(step._dataLine);
    }
    // Row 0 of both tables is "no skill".
    CHECK(skills.size() == save.dataSkillTriggerM.Count() + save.dataSkillTriggerTansfer.Count() - 2);
    CHECK(effects.size() == save.dataPassiveSkillM.Count());
    // One row is left out on purpose. Give that pick to a role and the 1 has to go.
    CHECK(picks.size() == save.dataTalent3Select1.Count() - 1);  // nobody gains by longer stuns
    CHECK(traits.size() == save.traitsData.Count());
    CHECK(talents.size() == save.dataTalent.Count());
}

// A talent or pick that raises an attribute is wasted on a role without a matching effect. The
// list pairs such attributes with the modes they work on, and one matching mode is enough.
TEST_CASE_FIXTURE(WholeBattle, "what strengthens an effect is offered to roles that have it")
{
    constexpr int comesByChance = -1;  // of a skill, beside the modes of its effects
    const struct {
        int attribute;        // of a talent or a pick
        std::set<int> modes;  // one of which it works on
    } cases[] = {{9, {comesByChance, 43, 78}},
                 {18, {3, 4, 13}},
                 {24, {15, 16}},
                 {30, {4, 13}},
                 {31, {3}},
                 {33, {3, 57, 87}},
                 {37, {31, 49}},
                 {39, {35, 115}},
                 {43, {37, 63, 74}},
                 {61, {37, 63, 74}}};
    const SaveManager& save = *SaveManager::me;
    for (int line = 0; line < save.dataTankM.Count(); ++line) {
        const TankDataClass& role = save.dataTankM[line];
        if (role.iAmSummon) continue;
        std::set<int> modes, attributes;
        // Both tiers go into one set, so an effect that comes only with the first transfer is
        // enough.
        for (const char* tier : {"", "At1"})
            for (const auto& [id, skill] : SkillsOf(line, tier)) {
                if (skill->triggerIs == TriggerIs::attacking) modes.insert(comesByChance);
                for (const int effect : {skill->pID1, skill->pID2, skill->pID3})
                    modes.insert(save.dataPassiveSkillM[effect]._typeID);
            }
        for (const int talent : Rules::Numbers(role.recomLines)) attributes.insert(save.dataTalent[talent].attID_main);
        for (const int pick : Rules::Numbers(role.talent3Select1s))
            attributes.insert(save.dataTalent3Select1[pick]._skillD);
        for (const auto& [attribute, worksOn] : cases) {
            const bool b_has = std::ranges::any_of(worksOn, [&](int mode) { return modes.contains(mode); });
            // A role that isn't offered the attribute passes at once. The inner brackets are
            // needed because doctest can't take a bare || apart.
            CHECK_MESSAGE((b_has || !attributes.contains(attribute)),
                          role.tip << " lacks what " << attribute << " needs");
        }
    }
}

TEST_CASE_FIXTURE(WholeBattle, "a boost is over when the next one comes, which would do nothing")
{
    constexpr int longerBoosts = 23, skillsSooner = 24;  // traits
    constexpr int damage = 15, speed = 16, sooner = 52;  // modes
    const SaveManager& save = *SaveManager::me;
    for (int line = 0; line < save.dataTankM.Count(); ++line) {
        const TankDataClass& role = save.dataTankM[line];
        if (role.iAmSummon) continue;
        // Sums by kind of trait, as a role may take several steps of the same one. Asking for a
        // kind it lacks gives 0.
        std::map<int, float> traits;
        for (const Rules::TraitStep& step : Rules::TraitSteps(role))
            traits[save.traitsData[step._dataLine]._skillD] += save.traitsData[step._dataLine]._float;
        for (const auto& [id, skill] : SkillsOf(line, "At3")) {
            // Only these skills return at a fixed interval, which is what the length of the boost
            // is measured against.
            if (skill->triggerIs != TriggerIs::timeEvery) continue;
            float lasts = 0, saved = traits[skillsSooner];
            for (const auto& [effect, seconds] : {std::pair{skill->pID1, skill->pID1duration},
                                                  {skill->pID2, skill->pID2duration},
                                                  {skill->pID3, skill->pID3duration}}) {
                const PassiveSkillDataClass& row = save.dataPassiveSkillM[effect];
                if (row._typeID == damage || row._typeID == speed) lasts = seconds + traits[longerBoosts];
                if (row._typeID == damage) lasts *= realSecond;  // it waits by the player's watch
                if (row._typeID == sooner) saved += row._float;
            }
            // An interval of 20 with 0.25 saved comes round after 15, so a boost of 15 just passes
            // and one of 16 fails. A skill without a boost has lasts 0.
            CHECK_MESSAGE(lasts <= skill->_tiFloat * (1 - saved), role.tip);
        }
    }
}

TEST_CASE_FIXTURE(WholeBattle, "every role survives the hardest blow, and two if it strikes slowly")
{
    constexpr int weakStronger = 10;
    const SaveManager& save = *SaveManager::me;
    float hardest = 0;
    // A row of this mode with 299 makes a blow of 300. The largest one counts.
    for (int skill = 0; skill < save.dataEnemySkillM.Count(); ++skill)
        if (save.dataEnemySkillM[skill]._typeID == weakStronger)
            hardest = std::max(hardest, 1 + save.dataEnemySkillM[skill]._float);
    // Without such a row hardest would stay 0 and the checks below would pass without testing
    // anything.
    REQUIRE(hardest > 1);
    for (int line = 0; line < save.dataWeaponM.Count(); ++line) {
        const WeaponDataClass& weapon = save.dataWeaponM[line];
        // From an interval of 1.9 up a role must withstand two blows. Against a blow of 300 it
        // then needs more than 600 hit points, its weapon's and the common ones together, and
        // exactly 600 fails.
        const float blows = std::stof(weapon.ratetime) < 1.9f ? 1 : 2;
        CHECK_MESSAGE(Rules::everybodysHitPoints + std::stof(weapon.hp) > blows * hardest, weapon.tip);
    }
}

// Once a role has sent an enemy back, all its shots do. So the gale's attacks are areas, and touch nobody themselves.
TEST_CASE_FIXTURE(Sparring, "the gale's skill blows an enemy back, its whirlwinds only hurt")
{
    constexpr int galeLine = 17;
    TankAI& gale = Summon(galeLine);
    const Ref<EnemyAI> dummy = dummies[0];
    // Only the first enemy is left, so the gale has nothing else to aim at.
    for (size_t i = 1; i < dummies.size(); ++i) dummies[i]->DamageMe({.damage = 1e12f, .b_throughBlock = true});
    const auto bringNear = [&] {
        // Being blown back lowers the index, so it has to be set anew before each part, or isBack
        // would be true from the start.
        dummy->_index = int(dummy->waypoints.size());
        dummy->object->SetPosition(gale.object->Position() + Vec3(0, 0.67f, 5));
    };
    const auto isBack = [&] { return dummy->_index < 2; };
    bringNear();
    REQUIRE(RunUntil(isBack, 90));

    bringNear();
    const float before = dummy->_hp;
    // Now its attacks must not send the enemy back. The check of hit points belongs to this one:
    // an enemy that nothing reached would not be sent back either.
    CHECK_FALSE(RunUntil(isBack, 20));
    CHECK(dummy->_hp < before);
}

TEST_CASE_FIXTURE(Sparring, "every enemy uses its own skills in a battle, is wounded and falls")
{
    GameManager& field = *GameManager::gameManager;
    const Ref<TankAI> role = Summon(0);
    for (int line = 1; line < SaveManager::me->dataEnemyM.Count(); ++line) {
        CAPTURE(line);
        // It appears where the role stands, so the two meet without a march.
        field.CreatEnmey({._enemyLine = line,
                          ._hpUp_frmWave = 1000,
                          .frmEnemyPos = role->object->Position(),
                          .waypoints = dummies[0]->waypoints});
        Ref<EnemyAI> enemy;
        REQUIRE(RunUntil([&] {
            // The six dummies are not summoned ones, which tells them from the newcomer even if
            // they share its line.
            for (const Ref<EnemyAI>& one : Enemies())
                if (one->b_iamSunmon && one->_dataLine == line) enemy = one;
            return bool(enemy);
        }));

        // Its clip has to end the cast, or it would stand for ever.
        if (enemy->triggerSkill && enemy->_triggerTime > 0) {
            // First the start of the cast, then its end. Waiting for the end alone would succeed
            // before the cast had begun.
            CHECK(RunUntil([&] { return enemy->b_casting; }, 60));
            CHECK(RunUntil([&] { return !enemy->b_casting; }, 20));
        }
        Run(0.5f);
        // Leaves one hundredth of its hit points, low enough to set off a skill that waits for few
        // hit points. Such an enemy must then show a raised _offsetDefen, unless the blow has
        // killed it.
        enemy->DamageMe({.damage = enemy->_hp * 0.99f, .b_throughBlock = true});
        CHECK((enemy->b_iAmDead || !enemy->minHpSkill || enemy->_offsetDefen > 0));

        // Takes along whatever the enemy has summoned itself, so that the next line starts with
        // the dummies alone.
        for (const Ref<EnemyAI>& one : Enemies())
            if (one->b_iamSunmon) one->DamageMe({.damage = 1e12f, .b_throughBlock = true});
        CHECK(enemy->b_iAmDead);
        Run(0.5f);
        TakePick();
    }
}

// One slip of a digit in any of them is seen.
TEST_CASE_FIXTURE(AccountWorld, "the numbers of a role suit one another")
{
    LogIn();
    const SaveManager& save = *SaveManager::me;
    for (int line = 0; line < save.dataTankM.Count(); ++line) {
        const TankDataClass& role = save.dataTankM[line];
        if (role.iAmSummon) continue;
        const WeaponDataClass& weapon = save.dataWeaponM[role.weaponLine];
        const std::vector<float> byLevel = Rules::Decimals(role.growing_Dmg_Lv);
        // The stronger of the two kinds of damage is the measure, since a weapon may have little
        // or nothing of the other.
        const float damage = std::max(Rules::Decimals(weapon.damageWL)[0], Rules::Decimals(weapon.damageYS)[0]);
        const struct {
            std::string name;
            float least, is, most;
        } numbers[] = {
            {"damage of a level, as a share of the weapon's", 0.1f, byLevel.front() / damage, 0.25f},
            {"the same of the last levels", 0.2f, byLevel.back() / damage, 0.4f},
            {"attack interval", 0.4f, Rules::Decimals(weapon.ratetime)[0], 3},
            {"range", 4, Rules::Decimals(weapon.range)[0], 24},
            {"hit points", 150, Rules::Decimals(weapon.hp)[0], 500},
        };
        // The bounds themselves are allowed. For a weapon of 200 damage the first level must lie
        // between 20 and 50 and the last between 40 and 80, so 300 typed for 30 gives 1.5 and
        // fails.
        for (const auto& [name, least, is, most] : numbers)
            CHECK_MESSAGE((is >= least && is <= most), role.tip, ": ", name, " is ", is);
    }
}
