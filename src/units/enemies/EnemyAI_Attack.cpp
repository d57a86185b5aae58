// How enemies fight the roles that hold them up.
#include "battle/GameManager.h"
#include "engine/animation/Animator.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/physics/Collider.h"
#include "units/enemies/EnemyAI.h"
#include "units/roles/TankAI.h"
#include "units/shots/BulletAI.h"

namespace MyGame {

using engine::stepLength;
using engine::Vec3;

// Who has drawn it, as long as that role stands in the fight.
TankAI* EnemyAI::Taunter() const
{
    if (listTank.empty() || !listTank[0]) return nullptr;
    TankAI* role = listTank[0]->Get<TankAI>().Get();
    return role && !role->DeadHp() && !role->IAmHideTank() ? role : nullptr;
}

// ---- on its way to that role

void EnemyAI::FollowTaunter()
{
    if (listTank.empty()) return;
    TankAI* role = Taunter();
    if (!role) {
        LetGo();
        return;
    }
    const bool b_far = !GameManager::InMyDir(*object, *role->object, GameManager::_tauntMaxRange);
    if (!b_searchTank) {  // it has been there, but the role may have gone
        if (b_far) LetGo();
        return;
    }

    if (!startToEnmPoint) {
        startToEnmPoint = stopMove = true;
        startAttack = false;
        TauntEffectToMe();
    }
    if (b_far || role->AttakMeCountMaxAndAllIsAtking())
        LetGo();
    else
        MoveToTraget(*role);
}

void EnemyAI::TauntEffectToMe() { CreatEffect("EF_debuff_taunt", 2, *object); }

void EnemyAI::LetGo()
{
    listTank.clear();
    startToEnmPoint = false;
}

void EnemyAI::MoveToTraget(TankAI& target)
{
    if (IsHelpless() || flight) return;
    if (!target.enemyPoint || target.enemyPoint->ChildCount() == 0) return;  // it waits where it stands
    const ObjectRef point = FreePointBeside(target);
    if (!point) {
        LetGo();
        return;
    }

    Vec3 goal = point->Position();
    goal.y = object->Position().y;  // the role may stand on something
    const Vec3 place = engine::MoveToward(object->Position(), goal, float(stepLength) * _speed * 1.35f);
    object->SetPosition(place);
    ApplyModelRotation(target.object->Position());
    const Vec3 rest = goal - place;
    if (glm::dot(rest, rest) >= 0.1f) return;

    TakePoint(*point);
    b_searchTank = startToEnmPoint = false;
    startAttack = true;
}

// The nearest one that no other enemy has taken.
ObjectRef EnemyAI::FreePointBeside(const TankAI& target) const
{
    ObjectRef nearest;
    float shortest = 0;
    for (engine::Object* point : target.enemyPoint->Children()) {
        if (point->LocalPosition().x == GameManager::moveTo5000.x) continue;
        const float way = glm::distance(point->Position(), object->Position());
        if (nearest && way >= shortest) continue;
        nearest = point;
        shortest = way;
    }
    return nearest;
}

void EnemyAI::TakePoint(engine::Object& point)
{
    ResetGetPont();
    enmyPointTsSave = point;
    enmyPointVector3Save = point.LocalPosition();
    point.SetLocalPosition(GameManager::moveTo5000);
}

void EnemyAI::ResetGetPont()
{
    if (enmyPointTsSave) enmyPointTsSave->SetLocalPosition(enmyPointVector3Save);
    enmyPointTsSave = nullptr;
}

// ---- the attack: a clip of the model, in which the blow falls

void EnemyAI::RateTimeToAttack()
{
    stopMove = true;
    _timer += float(stepLength);
    if (_timer < _ratetime * AttackPace()) return;
    _timer = 0;
    if (!IsHelpless()) Atk();
}

// However strong its buffs, an attack takes a tenth of its time.
float EnemyAI::AttackPace() const { return 1 - std::min(_upRatetimeP, 0.9f); }

void EnemyAI::Atk()
{
    ApplyModelRotation(Taunter()->object->Position());
    animator->SetFloat("CSpeed", 1 / AttackPace());

    if (_skillPercent > 0 && engine::RandomFloat(0, 1) <= _skillPercent) {
        Play_Audio(skillAudio);
        if (b_offOptimizeObj)
            SetTrigger("Skill1");
        else
            TriggerSkillNoAction();
        return;
    }
    BossWudiToFalse();
    Play_Audio(atkAudio);
    SetTrigger("Atk");
}

void EnemyAI::Fire()
{
    if (CheckEnemyListError() || atkID != 1) return;
    SetTargetAndShoot();
    CheckLongDisShootOverSet();
}

// It cannot fight. Without a role to hold it up it goes on along its route.
bool EnemyAI::CheckEnemyListError()
{
    if (b_stunStart) return true;
    if (Taunter()) return false;
    ToMove();
    return true;
}

void EnemyAI::SetTargetAndShoot()
{
    if (listTank.empty() || !listTank[0]) {
        engine::LogError("找不到目标，请检查：target是否应该选择Me,而不是oneEnemy");  // "no target to shoot at"
        CheckHaveAtkTarget();
        return;
    }
    SelfEffect(0.5f);
    SetDataToBullet(listTank[0]);
}

void EnemyAI::SetDataToBullet(const BodyBox& targetBox)
{
    if (!bullet || !TankOf(targetBox)) return;
    BulletAI& shot = *bullet->CopyAt(bulletStartPositon->Position()).Get<BulletAI>();
    shot.moveID = MoveKind::straight;
    shot.atkID = HitKind::aimedAt;
    shot._speed = 30;
    shot._hitRate = _hitRate + _upHitRateP;
    shot.SetTarget(targetBox->object, GetAllDamage(), 0, 0, object);
}

void EnemyAI::CheckLongDisShootOverSet()
{
    if (!logdisAtkPlaceTank) return;
    logdisAtkPlaceTank = false;
    LongDisAtkOver();
}

void EnemyAI::LongDisAtkOver()
{
    Delay(animator->NormalisedTime() / 2, [this] { LetGo(); });
}

float EnemyAI::GetAllDamage() const { return zhuDamage == ZhuDamage::WuLi ? _damageWL : _damageYS; }

float EnemyAI::GetDamage(const BodyBox& targetBox) const
{
    const engine::Ref<TankAI> role = TankOf(targetBox);
    if (!role) return 0;
    const float armour = zhuDamage == ZhuDamage::WuLi ? role->_defenWL * (1 + role->_upDefenWLP)
                                                      : role->_defenYS * (1 + role->_upDefenYSP);
    return GetCutHuJiaDmg(GetAllDamage(), armour);
}

void EnemyAI::CheckHaveAtkTarget()
{
    b_casting = b_wudi = false;
    if (_hp <= 0) {
        SetTrigger("Dead");
        return;
    }
    if (b_held) return;  // the end of that leads here again
    if (CheckEnemyListError()) return;
    startAttack = !startToEnmPoint;
    SetTrigger(startAttack ? "Idle" : "Run");
}

}  // namespace MyGame
