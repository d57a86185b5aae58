// Each mode of DataSkill_Passvie, from its row to what it does in a fight. Those that only raise a value of the role
// stand in skill_test.cpp.
#include <algorithm>

#include "battle/effects/RobotAI.h"
#include "units/roles/duel.h"
#include "units/shots/BulletAI.h"

using namespace MyGame;

// The skill comes with the blow, so most results are the 50 of the attack plus what the mode adds:
// a critical hit gives 50 * 1.5 = 75. Effects last two real seconds, which are 2 * 2.3 = 4.6 game
// seconds; hence the enemy is still frozen 4.4 seconds after the blow and free after 4.8. Flags
// are turned into 1 or 0, and a flag times a number tests both at once. Corrosion of 0.001 takes
// 10 of 10000 hit points, while 0.5 adds just 50 to the blow, not 5000. Blow gives 0 when nothing
// is hurt within 750 steps, as the heal expects.
TEST_CASE("modes that work on the enemy that is hit")
{
    using enum Duel::Use;
    // clang-format off
    Duel::Check({
        {"no mode", blow, {}, [](Duel& d) { return d.Blow(); }, 50},
        {"surely critical", blow, {{2}}, [](Duel& d) { return d.Blow(); }, 75},
        {"freeze", blow, {{4}}, [](Duel& d) { return float(d.AfterBlow(4.4f).b_freezStart); }, 1},
        {"thaw", blow, {{4}}, [](Duel& d) { return float(d.AfterBlow(4.8f).b_freezStart); }, 0},
        {"stun by fury", blow, {{57, 1}}, [](Duel& d) { return d.AfterBlow()._slowDURATION; }, 1.15f},
        {"net", blow, {{64}}, [](Duel& d) { return d.AfterBlow()._speed; }, 0.06f},
        {"thunder", blow, {{10, 100}}, [](Duel& d) { return float(d.AfterBlow().b_iAmDead); }, 1},
        {"sure thunder heals", blow, {{51}}, [](Duel& d) { d.Take(50); return d.AfterBlow().b_iAmDead * d.tank->_hp; }, 60},
        {"weaker attack", blow, {{11, 0.4f}}, [](Duel& d) { return d.AfterBlow()._damageWL; }, 0.6f},
        {"throw up", blow, {{12}}, [](Duel& d) { return d.AfterBlow(0.4f).object->Position().y; }, 5},
        {"push", blow, {{34, 0.2f, 2}}, [](Duel& d) { return d.AfterBlow(0.4f).object->Position().z; }, 5},
        {"back to the start", blow, {{50}}, [](Duel& d) { return d.AfterBlow().object->Position().z; }, 0},
        {"less defence", blow, {{41, 0.5f}}, [](Duel& d) { d.row[0]->_defenWL = 150; return d.Blow(); }, 25},
        {"blind", blow, {{66, 0.3f}}, [](Duel& d) { return d.AfterBlow()._upHitRateP; }, -0.3f},
        {"poison", blow, {{49, 0.2f}}, [](Duel& d) { return d.Lost(d.AfterBlow(4.7f)); }, 70},
        {"poison against healing", blow, {{49, 0.2f}, {23, 0.5f}}, [](Duel& d) { return d.AfterBlow().debuff_downHealFrmDu; }, 0.5f},
        {"corrosion", blow, {{114, 0.001f}}, [](Duel& d) { return d.Lost(d.AfterBlow(2.4f)); }, 60},
        {"corrosion's limit", blow, {{114, 0.5f}}, [](Duel& d) { return d.Lost(d.AfterBlow(2.4f)); }, 100},
        {"burn", blow, {{115, 0.2f, 3}}, [](Duel& d) { return d.Lost(d.AfterBlow(2.4f)); }, 63},
        {"burning ones burst", blow, {{115, 0.2f}, {92, 2}}, [](Duel& d) { d.Blow(); d.tank->Call_DeBuff_Stun(30); d.Run(14); return d.Lost(*d.row[0]); }, 200},
        {"frozen ones burst", blow, {{4}, {89, 2}}, [](Duel& d) { return d.Lost(d.AfterBlow(5, 4)); }, 100},
        {"critical against the weak", blow, {{58}}, [](Duel& d) { d.row[0]->_hp = 3000; return d.Blow(); }, 75},
        {"weaker from near by", blow, {{28, 2, 50}}, [](Duel& d) { return d.Blow(); }, 25},
        {"critical hits hit again", blow, {{2}, {43, 0.5f, 100}}, [](Duel& d) { return d.Blow(); }, 112.5f},
        {"one more bounce", blow, {{31}, {30, 1}}, [](Duel& d) { return d.Lost(d.AfterBlow(0, 3)) + d.Lost(*d.row[4]); }, 25.6f},
        {"against the slow", blow, {{13, 0.5f}, {71, 0.2f, 5}}, [](Duel& d) { return d.Blow(); }, 65},
        {"against the unhurt", blow, {{53, 0.5f}}, [](Duel& d) { return d.Blow(); }, 75},
        {"against the poisoned", blow, {{49}, {47, 0.5f}}, [](Duel& d) { return d.Blow(); }, 75},
        {"damage for critical chance", blow, {{79, 0.01f}}, [](Duel& d) { d.tank->_crit = 0.2f; return d.Blow(); }, 60},
        {"a heal hurts nobody", blow, {{117}}, [](Duel& d) { return d.Blow(); }, 0},
        {"an elemental heal passes armour", blow, {{7, 2}}, [](Duel& d) { d.row[0]->_defenYS = 900; return d.Blow(); }, 100},
        {"layers change nothing", blow, {{59, 1}, {60, 1, 500}, {84, 1, 500}}, [](Duel& d) { return d.Blow() + d.Blow(); }, 100},

        {"burning area", blow, {{35, 0.2f}}, [](Duel& d) { return d.Lost(d.AfterBlow(2.5f, 1)); }, 10},
        {"holding area", blow, {{36}}, [](Duel& d) { return float(d.AfterBlow(0.3f, 1).notMoveStart); }, 1},
        {"hurting area", blow, {{69, 0.2f, 5}}, [](Duel& d) { return d.Lost(d.AfterBlow(3, 1)); }, 30},
        {"stunning area", blow, {{87, 0.2f}}, [](Duel& d) { return d.AfterBlow(0.2f, 1).b_stunStart * d.Lost(*d.row[1]); }, 10},
        {"area that hits once", blow, {{88, 0.2f}}, [](Duel& d) { return d.Lost(d.AfterBlow(3, 1)); }, 10},
        {"harmless area", blow, {{86, 0.2f}}, [](Duel& d) { return d.Lost(d.AfterBlow(3, 1)); }, 0},
        {"areas mark", blow, {{69, 0.2f}, {45, 0.3f}}, [](Duel& d) { d.AfterBlow(0.5f); return d.Strength(); }, 130},
        {"areas slow", blow, {{69, 0.2f}, {80, 0.4f}}, [](Duel& d) { return d.AfterBlow(0.5f, 1)._speed; }, 1.8f},
    });
    // clang-format on
}

// A timed skill comes after 2.3 game seconds, so its rows look a little later, mostly at 2.5; an
// effect that is always on can be read at once. Hits on the role are counted against its 100 hit
// points: two of 40 cost 70, because a single heal of 0.1 * 100 = 10 falls between them. The rows
// for many and few enemies rest on the five in the row: a count of 5 is met and brings the skill
// without strength, which takes 1, whereas 6 is not met and leaves the usual 50.
TEST_CASE("modes that work on the role and through it")
{
    using enum Duel::Use;
    // Counts the enemies that have a tank on their list once the timed skill has come, 2.5 being
    // just past its 2.3 game seconds. The effect's count is 2, so two of the five should be held;
    // a taunt that caught the whole row would give 5. Like the other helpers it captures nothing,
    // which is what lets it turn into the plain function pointer that a case holds.
    constexpr auto held = [](Duel& d) {
        d.Run(2.5f);
        return float(std::ranges::count_if(d.row, [](const EnemyAI* enemy) { return !enemy->listTank.empty(); }));
    };
    // Gives 1 when the world has no robot at the start and has one after 2.4 game seconds. The
    // look beforehand matters, since a robot that was there from the beginning would otherwise
    // pass for the work of the skill. Skeletons and rockets share this helper, and their two
    // bundles hold the same robot prefab, so it tells that a robot came but not which of the two.
    constexpr auto robotComes = [](Duel& d) {
        const bool b_before = bool(engine::World::FindFirst<RobotAI>());
        d.Run(2.4f);
        return float(!b_before && engine::World::FindFirst<RobotAI>());
    };
    // Sets the bonus before any time passes, so that it is in place when the shot is made, and
    // then goes on one step at a time. Small steps catch the shot while it is still in flight; a
    // long run could end after it has hit and gone. The bonus of 0.5 should arrive unchanged in
    // the shot's own speed value.
    constexpr auto shotSpeedUp = [](Duel& d) {
        d.tank->_devBuff_DandaoUp = 0.5f;  // of a talent
        for (int step = 0; step < 750 && !engine::World::FindFirst<BulletAI>(); ++step) d.Run(engine::stepLength);
        return engine::World::FindFirst<BulletAI>()->_runSpeedUp;
    };
    // Waits for the first shot, switches the role's object off and lets one more game second pass.
    // It then asks the world and not the role, which is inactive by that time: 0 means that no
    // robot is about. This relies on a fresh world for the case, which the destructor of the
    // previous Duel leaves behind.
    constexpr auto goneMeanwhile = [](Duel& d) {
        for (int step = 0; step < 750 && !engine::World::FindFirst<BulletAI>(); ++step) d.Run(engine::stepLength);
        d.tank->object->SetActive(false);
        d.Run(1);
        return float(bool(engine::World::FindFirst<RobotAI>()));
    };
    // clang-format off
    Duel::Check({
        {"taunt", timed, {{1, 0, 2}}, held, 2},
        {"weakens enemies around", timed, {{39, 0.4f}}, [](Duel& d) { d.Run(2.5f); return d.row[4]->_damageWL; }, 0.6f},
        {"until it is merged", timed, {{39, 0.4f}}, [](Duel& d) { d.Run(2.5f); d.tank->Remove(); return d.row[4]->_damageWL; }, 1},
        {"heal", timed, {{40, 0.1f, 2}}, [](Duel& d) { d.Take(90); return d.After(3.5f)._hp; }, 26},
        {"heal by hit points", timed, {{97, 0.1f}}, [](Duel& d) { d.Take(90); return d.After(2.5f)._hp; }, 21},
        {"shots heal all", own, {{116, 0.1f, 5}}, [](Duel& d) { d.Take(90); d.Blow(); return d.tank->_hp; }, 25},
        {"faster shots", own, {}, shotSpeedUp, 0.5f},
        {"mines", timed, {{44}, {37, 2, 1}}, [](Duel& d) { return float(d.After(2.5f).mineCount); }, 2},
        {"skeletons", timed, {{63, 1, 1}}, robotComes, 1},
        {"rockets", timed, {{74, 1, 1}}, robotComes, 1},
        {"none for a role that has gone", timed, {{63, 1, 1}}, goneMeanwhile, 0},
        {"stronger rockets", own, {{33, 0.5f}}, [](Duel& d) { return GameManager::b_allHuojianDanmuUp * d.tank->buff_allHuojianDmgUp_Per; }, 0.5f},
        {"elemental defence", own, {{68, 0.2f}}, [](Duel& d) { return d.tank->_upDefenYSP - d.tank->_upDefenWLP; }, 0.2f},
        {"critical damage", own, {{70, 0.5f}, {17, 1}}, [](Duel& d) { return d.Blow(); }, 100},
        {"quicker skills", own, {{52, 0.2f}}, [](Duel& d) { return d.tank->_upSkillEFP; }, 0.2f},
        {"faster shots", own, {{46, 4}}, [](Duel& d) { d.Run(0.98f); return d.Lost(*d.row[0]); }, 50},
        {"luckier", own, {{102, 0.5f}}, [](Duel& d) { return d.tank->ActivePer(0.2f); }, 0.3f},
        {"fury and rally", own, {{55}, {56}}, [](Duel& d) { return float(d.tank->buff_chuNuHalo && d.tank->buff_zhenFenHalo); }, 1},
        {"against bosses", own, {{26, 0.5f}}, [](Duel& d) { d.row[0]->thisIsBoss = true; return d.Strength(); }, 150},
        {"stacks of critical chance", own, {{32, 0.05f}}, [](Duel& d) { return d.After(9.5f)._crit_Get; }, 0.1f},
        {"sure skills among many", own, {{109, 0, 5}}, [](Duel& d) { return d.Blow(); }, 1},
        {"but not among few", own, {{109, 0, 6}}, [](Duel& d) { return d.Blow(); }, 50},
        {"faster after skills", counted, {{5, 0.5f, 3}}, [](Duel& d) { d.Blow(); d.Blow(); return d.After(5)._upRatetimeP; }, 0.5f},
        {"stronger after critical hits", own, {{17, 1}, {76, 0.3f}}, [](Duel& d) { d.Blow(); return d.Strength(); }, 130},
        {"longer buffs after kills", own, {{73, 0.5f}}, [](Duel& d) { d.tank->_buffDurationLayer = 2; d.KillLast(); d.tank->Call_Buff_UpAtkSpeed(1, 2, "test"); return d.After(3.9f)._upRatetimeP; }, 1},

        {"dodges", own, {{103, 1}}, [](Duel& d) { return d.Take(40); }, 0},
        {"dodges more", own, {{103, 0.2f}, {20, 0.5f}}, [](Duel& d) { return d.tank->_dodge; }, 0.3f},
        {"stronger after a dodge", own, {{103, 1}, {75, 0.4f}}, [](Duel& d) { d.Take(40); return d.tank->GetAllDamage(); }, 70},
        {"heals itself when hit, once", own, {{77, 0.1f, 1}}, [](Duel& d) { return d.Take(40) + d.Take(40); }, 70},
        {"strikes back", own, {{38, 0.5f}}, [](Duel& d) { d.Take(1); return d.Lost(*d.row[4]); }, 25},
        {"blow after a block", own, {{111, 0.4f}}, [](Duel& d) { d.tank->_block = 1; d.Take(1); return d.Lost(*d.row[4]); }, 20},
        {"strikes back after a block", own, {{112, 0.4f}}, [](Duel& d) { d.tank->_block = 1; d.Take(1); return d.Lost(*d.row[4]); }, 20},
    });
    // clang-format on
}
