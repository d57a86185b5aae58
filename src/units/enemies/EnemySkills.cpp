/*
 * Keeps what each type of enemy skill does in one table of functions, looked up by type.
 * EnemyAI::GetSkill reads the kind from it to decide when a skill is due, and the function later
 * gets the enemy and its data row. Halos run at each pulse and reach those that the row's face
 * selects; wounds and deaths come in through LessHpSkill and DeadSkill. The functions keep no
 * state of their own: what lasts is written to the enemy or to those it reaches.
 */
#include "units/enemies/EnemySkills.h"

#include <algorithm>

#include "battle/GameManager.h"
#include "data/Enemies.h"
#include "data/Skills.h"
#include "units/Seconds.h"
#include "units/enemies/EnemyAI.h"
#include "units/roles/TankAI.h"

namespace MyGame {

// Just under the 0.5 after which HaloUpdate repeats. The speed and defence buffs ignore a new call
// while they last, so with 0.6 the next pulse would be wasted and a gap would follow.
constexpr float untilNextPulse = 0.49f;  // of a halo

const EnemySkill* EnemySkill::Find(int type)
{
    using engine::Ref;
    using Row = PassiveSkillDataClass;
    using enum Kind;
    // Each type may stand here once, since Find stops at the first match; the order is free.
    static constexpr EnemySkill skills[] = {
        // halos, each time they reach out
        {1, halo,
         [](EnemyAI& me, const Row& row) {
             for (const Ref<EnemyAI>& enemy : me.EnemiesInHalo(row))
                 enemy->Call_Buff_SpeedUp(row._float, untilNextPulse);
         },
         "Effect/EF_buff_jiashuM"},
        {2, halo,
         [](EnemyAI& me, const Row& row) {
             for (const Ref<EnemyAI>& enemy : me.EnemiesInHalo(row)) enemy->Buff_Heal(row._float);
         },
         "Effect/EF_buff_huifuM"},
        {3, halo,
         [](EnemyAI& me, const Row& row) {
             for (const Ref<TankAI>& role : me.RolesInHalo(row))
                 if (role->PlaceInGround())
                     role->SetDamage(row._float * (me._damageWL + me._damageYS), false, 2, false);
         },
         "Effect/EF_buff_dusuM"},
        {6, halo,
         [](EnemyAI& me, const Row& row) {
             for (const Ref<EnemyAI>& enemy : me.EnemiesInHalo(row))
                 enemy->Call_Buff_OffsetDefen(row._float, untilNextPulse);
         }},
        {19, halo,
         [](EnemyAI& me, const Row& row) {
             for (const Ref<TankAI>& role : me.RolesInHalo(row)) role->Call_DeBuff_LoseEye(row._float, 2);
         },
         "Effect/EF_buff_miwuM"},

        // what it casts when it is charged
        {4, charged, [](EnemyAI& me, const Row& row) { me.FreezeFarthestRole(row._float); }},
        {5, charged,
         [](EnemyAI& me, const Row& row) {
             me.CreatEffect("Effect/EF_ready_zhenDangBoss", 1, me.object->Position());
             for (const Ref<TankAI>& role : me.RolesInRange(me.receviedData->_range * 3 * EnemyAI::shortReach))
                 role->Call_DeBuff_Stun(row._float * realSecond);
         }},
        {8, charged,
         [](EnemyAI& me, const Row& row) {
             me.CreatEffect("Effect/EF_buff_langHouM", 1, me.object->Position());
             // A row with an _int of 0 has no charging time, so AutoSkill never starts it.
             if (me._triggerTime <= 0)  // a war cry in place of a blow is for its own
                 return me.Call_Buff_UpDamage(row._float * realSecond);
             for (const Ref<EnemyAI>& enemy : me.EnemiesInRange(me.receviedData->_range * EnemyAI::wideReach))
                 enemy->Call_Buff_UpDamage(row._float * realSecond);
         }},
        {callsEnemies, charged, [](EnemyAI& me, const Row& row) { me.Summon(row._special, row._int); }},

        // what a wound sets off, once: `_int` is the percentage of hit points
        {9, wounded,
         [](EnemyAI& me, const Row& row) {
             me.CreatEffect("Effect/EF_buff_speedUpM", 1, *me.object);
             // Raises the saved speed and not _upSpeedP, which the end of a speed buff sets to 0,
             // so that end doesn't take this back. A _float of 0.5 makes it 1.5 times the speed.
             me._saveSpeed *= 1 + row._float;
             me.SumSpeed();
         }},
        {10, wounded,
         [](EnemyAI& me, const Row& row) {
             me._saveDamageWL *= 1 + row._float;
             me._saveDamageYS *= 1 + row._float;
             me.SumDamage();
             me._defenYS *= 1 + row._float;
         }},
        {11, wounded, [](EnemyAI& me, const Row& row) { me._upRatetimeP += row._float; }},

        // its death
        {12, dying,
         [](EnemyAI& me, const Row& row) {
             // Enemies that were called call none in turn, or one death could lead to others
             // without end. The enemy line stands in _float here and is cut to a whole number, so
             // 0.9 would call nobody.
             if (!me.b_iamSunmon && int(row._float) > 0) me.Summon(int(row._float), row._int);
         }},
        {14, dying,  // frightens more than it hurts: enemies have no elemental attack
         [](EnemyAI& me, const Row& row) {
             me.CreatEffect("Effect/EF_ready_zibaoM", 0.8f, me.model->Position(), true);
             for (const Ref<TankAI>& role : me.RolesInRange(8))
                 role->SetDamage(row._float * me._damageYS, false, 2, false);
         }},
        {18, dying,
         [](EnemyAI& me, const Row& row) {
             GameManager::gameManager->CreatEffect("EF_ready_zibaoLong", 4, me.model->Position(), 1);
             for (const Ref<TankAI>& role : me.RolesInRange(7)) role->Call_DeBuff_LoseEye(row._float, 6);
         }},

        // from the start
        {7, always, [](EnemyAI& me, const Row&) { me.buffKuangHuaTrue = true; }},
        {16, always, [](EnemyAI& me, const Row& row) { me._blockCount = me._blockCountSave = row._int; }},
    };
    // Compares the type of each entry. Reaching the end means there is none, and GetSkill relies
    // on the null.
    const auto* found = std::ranges::find(skills, type, &EnemySkill::type);
    return found != std::end(skills) ? found : nullptr;
}

}  // namespace MyGame
