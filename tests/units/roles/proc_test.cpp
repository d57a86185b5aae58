// What talents, picks and traits set off in a fight, by their ids. Chances of 1 make them certain.
#include <cmath>

#include "data/Weapons.h"
#include "units/roles/AttributeId.h"
#include "units/roles/duel.h"

using namespace MyGame;

// The pairs after the expected value are picks: an id and its strength. They are stored from row 2
// on, under the key 1 that the role carries. Attacks are 5 * 2.3 = 11.5 game seconds apart, so 64
// seconds hold six, at about 1, 12.5, 24, 35.5, 47 and 58.5, and one extra makes 7 * 50 = 350.
// Critical chance for each enemy gives 4 * 0.05 = 0.2 after a kill, but 5 * 0.1 stops at 0.3.
// Bonuses against bosses and the unhurt add up: 100 * (1 + 0.2 + 0.3) = 150, where multiplying
// would give 156.
TEST_CASE("procs of talents and picks")
{
    using enum Duel::Use;
    // The role is already placed, so the change goes into the saved weapon table, at the row it
    // uses, and GetSetAtt takes it up. The run of 3.5 seconds has room for one attack: 50 and a
    // second hit of 0.5 * 50 make 75.
    constexpr auto secondHit = [](Duel& d) {
        d.save.dataWeaponM.asset->Table.Rows[1].atkMode = AttackMode::myRange;
        d.tank->GetSetAtt();
        d.Run(3.5f);
        return d.Lost(*d.row[4]);
    };
    // Attacks up to five times and stops once the last enemy has been hurt. The remainder shows
    // whether lightning also struck the first enemy: three plain hits take 150 and leave 0, but 20
    // more would leave 20 and raise the result to 40 instead of 0.4 * 50 = 20.
    constexpr auto lightning = [](Duel& d) {
        for (int attack = 0; attack < 5 && d.Lost(*d.row[4]) == 0; ++attack) d.AfterBlow(1);
        return d.Lost(*d.row[4]) + std::fmod(d.Lost(*d.row[0]), 50.f);  // its own target takes whole hits
    };
    // Hits the role until a wave reaches the last enemy, eight times at most. Hits of 1 cannot use
    // up its 100 hit points, and stopping at the first wave keeps the result at 0.5 * 50 = 25.
    constexpr auto shockWave = [](Duel& d) {
        for (int hit = 0; hit < 8 && d.Lost(*d.row[4]) == 0; ++hit) d.Take(1);
        return d.Lost(*d.row[4]);
    };
    // clang-format off
    Duel::Check({
        {"heals at its attack", none, {}, [](Duel& d) { d.Blow(); d.Take(90); d.Blow(); return d.tank->_hp; }, 18, {{10, 1}}},
        {"critical chance builds up, and is spent", none, {}, [](Duel& d) { const float hit = d.Blow(); return hit + d.tank->_crit; }, 75, {{36, 1}}},
        {"a heavier shot", none, {}, [](Duel& d) { return d.tank->GetAllDamage(); }, 75, {{37, 1}}},
        {"another attack", none, {}, [](Duel& d) { return d.Lost(d.AfterBlow(2.5f)); }, 100, {{50, 1}}},
        {"another one after the sixth", none, {}, [](Duel& d) { d.Run(64); return d.Lost(*d.row[0]); }, 350, {{59, 1}}},
        {"a second hit on many", none, {}, secondHit, 75, {{22, 0.5f}}},
        {"lightning", none, {}, lightning, 20, {{46, 0.4f}}},
        {"one more target", none, {}, [](Duel& d) { return d.Lost(d.AfterBlow(0.3f, 1)) + d.Lost(*d.row[2]); }, 50, {{60, 1}}},
        {"two more", none, {}, [](Duel& d) { return d.Lost(d.AfterBlow(0.3f, 2)); }, 50, {{48, 1}}},
        {"the skill again, once", counted, {{9, 4}}, [](Duel& d) { return d.Blow() + d.Blow() + d.Blow() + d.Blow(); }, 500, {{55, 1}}},
        {"a burst after it", counted, {{9, 4}}, [](Duel& d) { d.Blow(); d.Blow(); d.Blow(); return d.Blow(); }, 35, {{49, 1}}},
        {"critical chance for each enemy", none, {}, [](Duel& d) { d.KillLast(); return d.After(0.1f)._crit_Get; }, 0.2f, {{21, 0.05f}}},
        {"up to a limit", none, {}, [](Duel& d) { return d.tank->_crit_Get; }, 0.3f, {{21, 0.1f}}},
        {"finishes off the weak", none, {}, [](Duel& d) { d.row[0]->_hp = 2500; return d.Blow(); }, 100, {{58, 1}}},
        {"and the weakest", none, {}, [](Duel& d) { d.row[0]->_hp = 2000; return d.Blow(); }, 100, {{57, 1}}},

        {"every hit slows", none, {}, [](Duel& d) { return d.AfterBlow()._speed; }, 2.1f, {{44, 0.3f}}},
        {"and freezes the slowed", none, {}, [](Duel& d) { return float(d.AfterBlow().b_freezStart); }, 1, {{44, 0.3f}, {11, 1}}},
        {"every hit stuns", none, {}, [](Duel& d) { return d.Blow(); }, 60, {{45, 1}, {54, 0.2f}}},
        {"with thorns", none, {}, [](Duel& d) { return d.Lost(d.AfterBlow(5)); }, 100, {{45, 1}, {33, 0.5f}}},
        {"which sets a mark off", none, {}, [](Duel& d) { return d.Lost(d.AfterBlow(0, 1)); }, 100, {{45, 1}, {62, 2}}},
        {"longer slows", blow, {{13, 0.5f}}, [](Duel& d) { return d.AfterBlow()._slowDURATION; }, 13.8f, {{18, 1}, {30, 0.5f}}},
        {"longer stuns", blow, {{3}}, [](Duel& d) { return d.AfterBlow()._slowDURATION; }, 6.9f, {{31, 0.5f}}},
        {"against the slowed", blow, {{13, 0.5f}}, [](Duel& d) { return d.Blow(); }, 60, {{53, 0.2f}}},
        {"hotter fire, and against the burning", blow, {{115, 0.2f}}, [](Duel& d) { return d.Lost(d.AfterBlow(2.4f)); }, 75, {{39, 0.5f}, {52, 0.2f}}},
        {"against bosses and the unhurt", none, {}, [](Duel& d) { d.row[0]->thisIsBoss = true; return d.Strength(); }, 150, {{47, 0.2f}, {13, 0.3f}}},
        {"against the hurt", none, {}, [](Duel& d) { d.row[0]->_hp = 3000; return d.Strength(); }, 150, {{28, 0.2f}, {40, 0.3f}}},
        {"damage by hit points", none, {}, [](Duel& d) { return d.Blow(); }, 60, {{29, 0.1f}}},
        {"stronger heals", timed, {{40, 0.2f}}, [](Duel& d) { d.Take(90); return d.After(2.5f)._hp; }, 26, {{12, 0.5f}}},

        {"a shock wave", none, {}, shockWave, 25, {{26, 0.5f}}},
        {"thorns by its hit points", none, {}, [](Duel& d) { d.Take(1); return d.Lost(*d.row[4]); }, 200, {{17, 1}}},
        {"a shot after a dodge, which spends its own power", own, {{103, 1}}, [](Duel& d) { d.Take(1); return d.After(0.3f).GetAllDamage() + d.Lost(*d.row[0]); }, 100, {{35, 0.4f}}},
        {"hit points after a block", none, {}, [](Duel& d) { d.tank->_block = 1; d.Take(1); return d.tank->_allhp; }, 150, {{16, 0.5f}}},

        {"kills alone bring nothing", none, {}, [](Duel& d) { d.KillLast(); return d.After(2.5f)._upRatetimeP; }, 0, {{41, 0.3f}}},
        {"with layers, speed", none, {}, [](Duel& d) { d.tank->_jiFZTLayer = 3; d.KillLast(); return d.After(2.5f)._upRatetimeP; }, 0.3f, {{41, 0.3f}}},
        {"critical chance", none, {}, [](Duel& d) { d.tank->_huiMZTLayer = 3; d.KillLast(); return d.After(2.5f)._crit; }, 0.3f, {{42, 0.3f}}},
        {"a double attack", none, {}, [](Duel& d) { d.tank->_erLianZLayer = 2; d.Blow(); d.KillLast(); d.Run(3); return d.Lost(*d.row[0]); }, 100, {{63, 1}}},
    });
    // clang-format on
}

// Traits are the last list of a case, so the empty braces before them stand for no picks. Give
// appends them to the trait table from row 2 on and names them in the role's traitsIDs, the first
// as "2=1", which has to happen before the role is placed. The player's skill is set off by hand:
// after a loss of 90 it heals 0.5 * 100, which makes 60, and it widens the reach from 10 to 15. A
// forced freeze shows as a blow of 0, because no hit comes while Blow waits.
TEST_CASE("procs of traits")
{
    using enum Duel::Use;
    // clang-format off
    Duel::Check({
        {"the player's skill makes it faster", none, {}, [](Duel& d) { d.tank->AwakeTraitsSkill(); return d.After(22)._upRatetimeP; }, 0.5f, {}, {{18, 0.5f}}},
        {"reach farther", none, {}, [](Duel& d) { d.tank->AwakeTraitsSkill(); return d.tank->Get<engine::SphereCollider>()->radius; }, 15, {}, {{19, 0.5f}}},
        {"and heals it", none, {}, [](Duel& d) { d.Take(90); d.tank->AwakeTraitsSkill(); return d.tank->_hp; }, 60, {}, {{20, 0.5f}}},
        {"silences", none, {}, [](Duel& d) { return float(d.AfterBlow().silent); }, 1, {}, {{21, 1}}},
        {"shrugs off ice", none, {}, [](Duel& d) { d.tank->Call_DeBuff_Frezz(99, false); return d.Blow(); }, 50, {}, {{22, 1}}},
        {"unless it is forced", none, {}, [](Duel& d) { d.tank->Call_DeBuff_Stun(2); d.tank->Call_DeBuff_Frezz(99, true); return d.Blow(); }, 0, {}, {{22, 1}}},
        {"longer effects and debuffs", blow, {{3}}, [](Duel& d) { return d.AfterBlow()._slowDURATION; }, 10.35f, {}, {{23, 1}, {12, 0.5f}}},
        {"timed skills come sooner", timed, {{17, 0.3f}}, [](Duel& d) { return d.After(1.2f)._crit; }, 0.3f, {}, {{24, 0.9f}}},
        {"less healing", none, {}, [](Duel& d) { return d.AfterBlow().debuff_downHeal; }, 0.4f, {}, {{25, 0.4f}}},
        {"breaks block shields", none, {}, [](Duel& d) { d.row[0]->_blockCount = d.row[0]->_blockCountSave = 5; d.Run(2); return float(d.row[0]->_blockCount); }, 2, {}, {{26, 3}}},
    });
    // clang-format on
}

// The same ids serve for picks and traits, and the two may be mixed. A plain hit takes 50 and a
// critical one 50 * 1.5 = 75; 0.5 more critical damage makes 50 * 2 = 100, wherever it comes from.
TEST_CASE("what makes hits critical, and blasts wider, reaches the shots")
{
    using enum Duel::Use;
    using namespace AttributeId;
    constexpr auto hit = [](Duel& d) { return d.Blow(); };
    constexpr auto withWeapon = [](Duel& d) {
        // A reference, because the table itself has to change; GetSetAtt would not see an edited
        // copy.
        WeaponDataClass& row = d.save.dataWeaponM.asset->Table.Rows[1];
        row.critP = "1";
        row.critDamageP = "0.5";
        d.tank->GetSetAtt();
        return d.Blow();
    };
    constexpr auto blastReaches = [](Duel& d) {
        d.save.dataWeaponM.asset->Table.Rows[1].atkMode = AttackMode::targetRange;
        d.tank->GetSetAtt();
        // Moves the last enemy 7 units behind the first, which stands at 3. A plain blast does not
        // get that far, so damage there shows that the blast has grown.
        d.row[4]->object->SetPosition({0, 0, 10});
        return d.Lost(d.AfterBlow(0.5f, 4));
    };
    // clang-format off
    Duel::Check({
        {"chance of talents", none, {}, hit, 75, {{crit, 1}}},
        {"chance of traits", none, {}, hit, 75, {}, {{crit, 1}}},
        {"damage of talents", none, {}, hit, 100, {{crit, 1}, {critDamage, 0.5f}}},
        {"damage of traits", none, {}, hit, 100, {{crit, 1}}, {{critDamage, 0.5f}}},
        {"both of the weapon", none, {}, withWeapon, 100},
        {"a blast", none, {}, blastReaches, 0},
        {"wider by talents", none, {}, blastReaches, 50, {{blastRange, 1}}},
        {"wider by traits", none, {}, blastReaches, 50, {}, {{blastRange, 1}}},
    });
    // clang-format on
}

// The values are written straight into the role's fields before the event that should use them. A
// block takes off half, 40 becoming 20, and a further 0.25 adds to that half: 40 * (1 - 0.5 -
// 0.25) = 10. The row about luck being used up draws real chances, so it asks for fewer than 70
// dodges in 100 and not for an exact number.
TEST_CASE("procs that no table feeds")
{
    using enum Duel::Use;
    // Asks for 0.99 of the damage to be turned, but the expected value shows 0.95: 47.5 of 50 go
    // into the electric part, counted here a hundredfold as 4750, and 2.5 remain as the hit.
    constexpr auto electric = [](Duel& d) {
        d.tank->_dianCi_Conver = 0.99f;
        const float hit = d.Blow();
        return hit + d.tank->_damageGo_dianCi * 100;
    };
    // Blow stops at the first step in which the enemy loses hit points, so the second hit is
    // counted because it falls in the same step as the first.
    constexpr auto thermal = [](Duel& d) {
        d.tank->_reNeng_AddTo = d.tank->_reNeng_Up = 1;
        d.row[0]->_defenReNengP = 0.9f;
        return d.Blow();
    };
    constexpr auto regenerates = [](Duel& d) {
        d.Take(50);
        // No game time passes here, so the 2 hit points gained come from these calls alone.
        for (int step = 0; step < 600; ++step) d.tank->HPRecover();
        return d.tank->_hp;
    };
    // clang-format off
    Duel::Check({
        {"a block halves", none, {}, [](Duel& d) { d.tank->Call_Buff_Block(1, 9, 1); return d.Take(40); }, 20},
        {"while it lasts", none, {}, [](Duel& d) { d.tank->Call_Buff_Block(1, 1, 1); d.Run(3); return d.Take(40); }, 40},
        {"or takes off more", none, {}, [](Duel& d) { d.tank->_block = 1; d.tank->_devBuff_JieJingBD = 0.25f; return d.Take(40); }, 10},
        {"hardens", none, {}, [](Duel& d) { d.tank->_block = 1; d.tank->_talentBuff_TieGu = 0.3f; d.Take(1); return d.After(18)._upDefenYSP; }, 0.3f},
        {"a dodge heals", none, {}, [](Duel& d) { d.Take(90); d.tank->_talentBuff_JinJiBZ = 0.1f; d.tank->Dodge(5, true); return d.tank->_hp; }, 40},
        {"sure hits leave the luck at dodging alone", none, {}, [](Duel& d) { d.tank->_dodge = 0.5f; for (int i = 0; i < 9; ++i) d.tank->Dodge(2, false); return float(d.tank->Dodge(0, false) || d.tank->Dodge(0, false)); }, 1},
        {"a dodge uses that luck up", none, {}, [](Duel& d) { int dodged = 0; d.tank->_dodge = 0.3f; for (int i = 0; i < 100; ++i) dodged += d.tank->Dodge(0, false); return float(dodged < 70); }, 1},
        {"a louder attack", none, {}, [](Duel& d) { d.Blow(); d.tank->groBuff_BiMingTrue = true; d.tank->groBuff_BiMingTrue_Value = 1; return d.Blow(); }, 75},
        {"critical hits heal", blow, {{2}}, [](Duel& d) { d.Take(90); d.tank->_talentBuff_XiXG = 1; d.Blow(); return d.tank->_hp; }, 18.75f},
        {"fury", none, {}, [](Duel& d) { d.tank->buff_KuangNuTrue = true; d.tank->Buff_KuangNu(); return d.tank->_crit; }, 1},
        {"charges up", none, {}, [](Duel& d) { d.tank->chongNTrue = true; d.tank->_talentBuff_ChongNQ = 0.5f; return d.After(18.6f).Get<engine::SphereCollider>()->radius; }, 15},
        {"an element shield", none, {}, [](Duel& d) { d.tank->_devBuff_YuanSDun = 0.3f; d.Take(75); d.tank->Call_DeBuff_Frezz(99, false); d.tank->Call_DeBuff_Stun(99); return d.Blow(); }, 50},
        {"shatters the frozen", blow, {{4}}, [](Duel& d) { d.tank->_talentBuff_JiSui = 1; return float(d.AfterBlow().b_iAmDead); }, 1},
        {"soaks", blow, {{115, 0.2f}}, [](Duel& d) { d.tank->_talentBuff_JinPao = 0.5f; return d.Lost(d.AfterBlow(2.4f)); }, 65},
        {"pierces those who walk", none, {}, [](Duel& d) { d.tank->_talentBuff_ShenTouDJ = 0.3f; return d.AfterBlow()._downDefenYS; }, 0.3f},
        {"a pulse", none, {}, [](Duel& d) { d.tank->_devBuff_MaiChongF1 = 1; d.tank->_devBuff_MaiChongF2 = 0.4f; return d.Lost(d.AfterBlow(0, 1)); }, 20},
        {"resists critical hits", own, {{17, 1}}, [](Duel& d) { d.row[0]->_defenCritP = 1; return d.Blow(); }, 50},
        {"the electric part is not dealt", none, {}, electric, 2.5f + 4750},
        {"the thermal part counts for a second hit", blow, {{2}, {43, 1, 100}}, thermal, 75 + 75 + 25 * 1.05f},
        {"regenerates when it is told to", none, {}, regenerates, 52},
    });
    // clang-format on
}
