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
    // Set before anything else: the object may stay on for its trail or its bounces, and OnStep
    // must not land it twice.
    b_actionOver = true;
    if (!whoAtk || !target) {
        object->Destroy();
        return;
    }
    switch (atkID) {
        case HitKind::one:
            HitTarget();
            break;
        case HitKind::blast:
            Boom(savetargetPos);
            break;
        case HitKind::aimedAt:
            HitPartnerOrRole();
            break;
        case HitKind::bounce:
            Bounce();
            break;
        default:
            engine::LogWarning("未收到有效atkID");  // "no valid hit kind"
            object->Destroy();
    }
}

// With another box the enemy has died meanwhile, and lives again somewhere else.
bool BulletAI::B_TargetLives() const { return enemyAI && !enemyAI->b_iAmDead && enemyAI->MyBox() == targetBoxCollider; }

void BulletAI::HitTarget()
{
    if (enemyAI && moveID == MoveKind::drop) {
        // A drop aimed at an enemy turns into a small blast around the spot where it fell, so it
        // can hit others there even when the target has moved on or died.
        _boomRange = 2;
        Boom(object->Position());
        return;
    }
    if (pingpongTrue && (!enemyAI || B_TargetLives())) {
        Bounce();
        return;
    }
    if (!B_TargetLives()) {
        object->Destroy();
        return;
    }
    object->SetPosition(target->Position());
    SetDeBuff(*enemyAI);
    SetDamage(*enemyAI);
    DestoryBullet_CallEffect(hitPositon - GameManager::fixY);
}

// The chain also starts where an enemy has fallen before the shot came.
void BulletAI::Bounce()
{
    const bool b_lives = B_TargetLives();
    object->SetPosition(b_lives ? target->Position() : savetargetPos);
    if (b_lives) {
        SetDeBuff(*enemyAI);
        SetDamage(*enemyAI);
    }
    // CatapultMove needs the role for its reach and its damage, so an enemy's shot ends here.
    if (tankAI)
        CatapultMove();
    else
        object->Destroy();
}

void BulletAI::HitPartnerOrRole()
{
    object->SetPosition(target->Position());
    const engine::Ref<TankAI> role = target->Get<TankAI>();
    if (role) SetBuff(*role);

    // These kinds carry buffs alone and, like heals, end below without dealing damage.
    const bool b_onlyBuff =
        typeID == ShotKind::alwaysOn || typeID == ShotKind::alwaysBuff || typeID == ShotKind::partner;
    if (b_onlyBuff && !b_isHeal && role && re_debuffObject) role->CreatEffect(re_debuffObject, re_debuffLife, *target);
    if (b_onlyBuff || b_isHeal) {
        object->Destroy();
        return;
    }
    if (role) role->SetDamage(_NormalDamage(targetBoxCollider), false, _hitRate, !b_frmEnemy);
    if (B_TargetLives()) SetDamage(*enemyAI);
    DestoryBullet_CallEffect(object->Position());
}

void BulletAI::Boom(Vec3 hitPos)
{
    // A kill may call others onto the field, so those in reach are noted first.
    const auto side = b_frmEnemy ? engine::Layers::Tank : engine::Layers::Enemy;
    // The sphere lies around the shot itself; hitPos serves for the effect alone. The mask picks
    // the side opposed to the shooter, so a blast passes over its own.
    for (const auto& body : engine::Physics::InSphere(object->Position(), _boomRange, engine::Layers::Mask(side), 30)) {
        // An earlier hit in this loop may have removed it.
        if (!body) continue;
        if (const engine::Ref<TankAI> role = body->Get<TankAI>()) {
            role->SetDamage(_NormalDamage(targetBoxCollider), false, _hitRate, false);
        } else if (const engine::Ref<EnemyAI> enemy = body->Get<EnemyAI>()) {
            ShowSkillOn(*enemy);
            SetDeBuff(*enemy);
            SetDamage(*enemy);
        }
    }
    DestoryBullet_CallEffect(hitPos);
}

// ---- one enemy

void BulletAI::SetDamage(EnemyAI& enemy)
{
    if (!enemyAI || !tankAI || enemy._hp <= 0) return;  // it was meant for a partner, or what it left behind has killed

    const float damage = _NormalDamage(enemy.MyBox());
    // _critDamageP must be read after RollCrit, since WithBuff may raise it. The damage is taken
    // before, so that _HunterDamage has scaled the parts which _CritDamageSpecal reads.
    if (RollCrit(enemy)) {
        CritDamage(enemy, damage * _critDamageP);
        return;
    }
    enemy.SetDamage(damage, tankAI, in_triggerID > 0 ? HitType::skill : HitType::normal);
    ShowSkillOn(enemy);
}

void BulletAI::ShowSkillOn(EnemyAI& enemy) const
{
    if (in_triggerID > 0 && re_debuffObject) enemy.CreatEffect(re_debuffObject, re_debuffLife, *enemy.object);
}

// Every miss makes the role's next critical hit more likely.
bool BulletAI::RollCrit(EnemyAI& enemy)
{
    // A _crit of 0.25 with nothing added or taken off gives a chance of 25. With an empty heap the
    // roll must reach 75; with 25 on the heap, 50 is enough. The cast drops fractions, and
    // buff_KuangNuTrue makes the hit critical whatever the roll.
    const int chance = int((_crit + WithBuff(enemy)) * (1 + _upCritP) * 100);
    const bool b_crit = engine::RandomInt(1, 100) + chance + tankAI->_heapCritInt >= 100 || buff_KuangNuTrue;
    tankAI->HeapCritIntAdd(b_crit ? -1 : chance);
    return b_crit;
}

void BulletAI::CritDamage(EnemyAI& enemy, float damage)
{
    enemy.SetDamage(damage, tankAI, HitType::crit);

    // Feeds only what follows from the crit; the enemy was dealt the plain damage above.
    const float withParts = damage + _CritDamageSpecal();
    tankAI->Buff_FrmCrit(withParts);
    if (_talentBuff_BaoLieBenN > 0) tankAI->TalentBuffAtk_BLBenNeng(false);
    if (buff_critAdd_Damage > 0) IsCritAddOneDamage(enemy, withParts);
    if (b_critAtkOterOne) tankAI->Call_Skill_CritAtkOther();
}

void BulletAI::IsCritAddOneDamage(EnemyAI& enemy, float _damage)
{
    if (engine::RandomFloat(0, 1) > tankAI->ActivePer(buff_critAddTrigger_Per)) return;
    const float again = buff_critAdd_Damage * _damage;
    // Goes straight to the enemy, past RollCrit, so one crit cannot set off another.
    enemy.SetDamage(again, tankAI, HitType::normal, true);
    TextBloodManager::me->BloodTextAni(again, LG::St("L_linggct").c_str(), enemy.model->Position());
}

// ---- how much

float BulletAI::_NormalDamage(const BodyBox& hit)
{
    if (_damageGo_CutOver <= 0) _damageGo_CutOver = DamageGo_CutOver(hit);
    return b_huntHalo ? _HunterDamage() : _damageGo_CutOver;
}

// What the armour leaves.
float BulletAI::DamageGo_CutOver(const BodyBox& hit) const
{
    // b_frmEnemy says that the shooter has no TankAI; such a shooter must carry an EnemyAI.
    if (b_frmEnemy) return whoAtk->Get<EnemyAI>()->GetDamage(hit);
    return tankAI ? tankAI->GetDamage(hit, *this) : 0;
}

// Some roles hit harder from afar, with all parts of the hit.
float BulletAI::_HunterDamage()
{
    // saveDir is squared, so distance stops counting at about 6.3 units. With buff_hunter_Per 1.5
    // and buff_hunter_MinPer 0.8, a saveDir of 30 gives 1.325; 10 gives 0.575, raised to 0.8; 40
    // gives 1.7, cut to 1.5.
    const float far = buff_hunter_Per * std::clamp(saveDir, 0.f, 40.f) / 40 + 0.2f;
    const float factor = far > buff_hunter_Per ? buff_hunter_Per : std::max(far, buff_hunter_MinPer);
    _damageGo_dianCi *= factor;
    _damageGo_reNeng *= factor;
    return factor * _damageGo_CutOver;
}

float BulletAI::_CritDamageSpecal() const
{
    // The electric part comes first; the thermal one counts only without it. The factor is half of
    // _critDamageP but at least 1.05: 3 gives 1.5, 2 gives 1.05.
    const float part = _damageGo_dianCi > 0 ? _damageGo_dianCi : std::max(_damageGo_reNeng, 0.f);
    return part * std::max(0.5f * _critDamageP, 1.05f);
}

void BulletAI::DestoryBullet_CallEffect(Vec3 hitPos)
{
    // A role's shot is handed over with its effect and trail time; an enemy's goes at once and
    // shows no effect here.
    if (tankAI)
        tankAI->DestroyBullet(in_triggerID, hitEffect, hitPos, *this, _trailLife, _boomRangeScale);
    else
        object->Destroy();
}

}  // namespace MyGame
