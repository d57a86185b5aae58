// What a shot does where it lands.
#include <algorithm>

#include "battle/GameManager.h"
#include "battle/hud/TextBloodManager.h"
#include "data/Layers.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/physics/Physics.h"
#include "ui/LG.h"
#include "units/enemies/EnemyAI.h"
#include "units/roles/TankAI.h"
#include "units/shots/BulletAI.h"

namespace MyGame {

using engine::Vec3;

void BulletAI::Atk()
{
    b_actionOver = true;
    if (!whoAtk || !target) {
        object->Destroy();
        return;
    }
    switch (atkID) {
        case 0:
            HitTarget();
            break;
        case 1:
            Boom(savetargetPos);
            break;
        case 2:
            HitPartnerOrRole();
            break;
        case 3:
            pingpongTrue = true;
            HitTarget();
            break;
        default:
            engine::LogWarning("未收到有效atkID");
            object->Destroy();
    }
}

void BulletAI::HitTarget()
{
    if (moveID == 2) {
        _boomRange = 2;
        Boom(object->Position());
        return;
    }
    if (enemyAI) {
        // Another box: the enemy has died meanwhile, and may live again somewhere else.
        if (enemyAI->b_iAmDead || enemyAI->MyBox() != targetBoxCollider) {
            object->Destroy();
            return;
        }
        object->SetPosition(target->Position());
        HitEnemy(*enemyAI);
    }
    if (pingpongTrue)
        CatapultMove();
    else
        DestoryBullet_CallEffect(hitPositon - GameManager::fixY);
}

void BulletAI::HitPartnerOrRole()
{
    object->SetPosition(target->Position());
    const engine::Ref<TankAI> role = target->Get<TankAI>();
    if (role) SetBuff(*role);

    const bool b_onlyBuff = typeID == 1 || typeID == 3 || typeID == 4;
    if (b_onlyBuff && role && re_debuffObject) role->CreatEffect(re_debuffObject, re_debuffLife, *target);
    if (b_onlyBuff || b_isHeal) {
        object->Destroy();
        return;
    }
    if (role) role->SetDamage(_NormalDamage(targetBoxCollider), false, _hitRate, !b_frmEnemy);
    if (enemyAI) HitEnemy(*enemyAI);
    DestoryBullet_CallEffect(object->Position());
}

void BulletAI::Boom(Vec3 hitPos)
{
    // A kill may call others onto the field, so those in reach are noted first.
    const auto side = b_frmEnemy ? engine::Layers::Tank : engine::Layers::Enemy;
    for (const auto& body : engine::Physics::InSphere(object->Position(), _boomRange, engine::Layers::Mask(side), 30)) {
        if (const engine::Ref<EnemyAI> enemy = body->Get<EnemyAI>()) HitEnemy(*enemy);
        const engine::Ref<TankAI> role = body->Get<TankAI>();
        if (role) role->SetDamage(_NormalDamage(targetBoxCollider), false, _hitRate, false);
    }
    DestoryBullet_CallEffect(hitPos);
}

// ---- one enemy

void BulletAI::HitEnemy(EnemyAI& enemy)
{
    const bool b_skill = in_triggerID > 0;
    if (b_skill && re_debuffObject) enemy.CreatEffect(re_debuffObject, re_debuffLife, *enemy.object);
    SetDeBuff(enemy);
    if (!enemyAI || enemy.b_iAmDead) return;  // it was meant for a partner, or what it left behind has killed

    const float damage = _NormalDamage(enemy.MyBox());
    if (RollCrit(enemy))
        CritDamage(enemy, damage * _critDamageP);
    else
        enemy.SetDamage(damage, tankAI, b_skill ? "skill" : "normal");
}

// Every miss makes the role's next critical hit more likely.
bool BulletAI::RollCrit(EnemyAI& enemy)
{
    const int chance = int((_crit + WithBuff(enemy)) * (1 + _upCritP) * 100);
    int& saved = tankAI->_heapCritInt;
    const bool b_crit = engine::RandomInt(1, 100) + chance + saved >= 100 || buff_KuangNuTrue;
    saved = b_crit ? 0 : saved + chance;
    return b_crit;
}

void BulletAI::CritDamage(EnemyAI& enemy, float damage)
{
    enemy.SetDamage(damage, tankAI, "crit");

    const float withParts = damage + _CritDamageSpecal();
    tankAI->Buff_FrmCrit();
    if (_talentBuff_BaoLieBenN > 0) tankAI->TalentBuffAtk_BLBenNeng(false);
    const float likely = buff_critAddTrigger_Per * (1 + tankAI->_upTriSkillPer);
    if (buff_critAdd_Damage > 0 && engine::RandomFloat(0, 1) <= likely) {
        const float again = buff_critAdd_Damage * withParts;
        enemy.SetDamage(again, tankAI, "normal", true);
        TextBloodManager::me->BloodTextAni(again, LG::St("L_linggct").c_str(), enemy.model->Position());
    }
    if (b_critAtkOterOne) tankAI->Call_Skill_CritAtkOther();
}

// ---- how much

float BulletAI::_NormalDamage(const BodyBox& hit)
{
    if (_damageGo_CutOver <= 0) {
        if (tankAI) _damageGo_CutOver = tankAI->GetDamage(hit, *this);
        if (b_frmEnemy) _damageGo_CutOver = whoAtk->Get<EnemyAI>()->GetDamage(hit);
    }
    return _damageGo_CutOver * HunterFactor();
}

// Some roles hit harder from afar.
float BulletAI::HunterFactor() const
{
    if (!b_huntHalo) return 1;
    const float far = buff_hunter_Per * std::min(saveDir, 40.f) / 40 + 0.2f;
    return std::min(std::max(far, buff_hunter_MinPer), buff_hunter_Per);
}

float BulletAI::_CritDamageSpecal() const
{
    const float part = _damageGo_dianCi > 0 ? _damageGo_dianCi : std::max(_damageGo_reNeng, 0.f);
    return part * HunterFactor() * std::max(0.5f * _critDamageP, 1.05f);
}

void BulletAI::DestoryBullet_CallEffect(Vec3 hitPos)
{
    if (tankAI)
        tankAI->DestroyBullet(in_triggerID, hitEffect, hitPos, *this, _trailLife, _boomRangeScale);
    else
        object->Destroy();
}

}  // namespace MyGame
