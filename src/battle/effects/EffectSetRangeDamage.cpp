/*
 * Hurts, burns, roots or stuns the enemies inside a trigger for a limited time. SetAreaDamage
 * copies the role's values and restarts the clocks; from then on OnEnter and OnLeave keep the list
 * of bodies inside. Burning, single hits and stuns happen on entering, while OnStep ages the area,
 * moves it and lets ReachAllInside root or hurt the listed enemies at a steady pace. Damage works
 * out each amount from the enemy's state at that moment.
 */
#include "battle/effects/EffectSetRangeDamage.h"

#include <algorithm>

#include "account/player/SaveManager.h"
#include "battle/GameManager.h"
#include "content/BattlePool.h"
#include "data/Layers.h"
#include "engine/animation/Ease.h"
#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/physics/Collider.h"
#include "engine/pool/ObjectPool.h"
#include "units/enemies/EnemyAI.h"
#include "units/roles/TankAI.h"

namespace MyGame {

using engine::Ref;

const engine::Class<EffectSetRangeDamage> EffectSetRangeDamage::listed =
    engine::Class<EffectSetRangeDamage>("EffectSetRangeDamage")
        .Field("b_move", &EffectSetRangeDamage::b_move)
        .Field("_moveTime", &EffectSetRangeDamage::_moveTime);

void EffectSetRangeDamage::SetAreaDamage(float inDamage, float debuffDuration, AreaType typeID, TankAI& tankAI,
                                         float effectLife)
{
    // An effect from the pool may still list bodies from its last use. The role's values are
    // copied, so the area keeps its strength whatever becomes of the role.
    enemylist.clear();
    _upslowDeEnm = tankAI._upslowDeEnm;
    _upFuShiDeEnm = tankAI._upFuShiDeEnm;
    _upBleedDeEnm = tankAI._upBleedDeEnm;
    _upStunDeEnm = tankAI._upStunDeEnm;
    _upFireDeEnm = tankAI._upFireDeEnm;
    _upBossKiler = tankAI._bossKiler_Up;
    _talentBuff_LieShaBN = tankAI._talentBuff_LieShaBN;
    _uplingGMarkDeEnmP = tankAI._uplingGMarkDeEnmP;
    _haveSlowPer = tankAI.buff_rangeEfToSlow_Per;
    _floatCiGu = tankAI._talentBuff_CiGu;
    _tankAllDmg = tankAI.GetAllDamage();
    _frmChkey = tankAI.chKey;
    frmTankAI = tankAI;
    _inDamage = inDamage;
    _debuffDuration = debuffDuration;
    _typeID = typeID;
    _effectLife = effectLife;
    _age = 0;
    // A hurting area, with a pace of 1, first strikes about 0.1 real seconds after somebody is
    // inside; a holding one, with a pace of 0.5, at the first step.
    _timr = 0.9f;  // the first time comes soon

    object->layer = engine::Layers::Area;
    if (!b_move) return;
    startPos = tankAI.object->Position();
    canMove_endPos = GameManager::ForwardPos(*tankAI.model, 150);
    object->SetPosition(startPos);
}

// ---- who is inside

void EffectSetRangeDamage::OnEnter(engine::Collider& other)
{
    const BodyBox body = dynamic_cast<engine::BoxCollider*>(&other);
    if (_typeID == AreaType::none || !body || body->b_trigger || body->object->layer != engine::Layers::Enemy) return;
    const Ref<EnemyAI> enemy = body->object->Get<EnemyAI>();
    // A body is listed once, so a repeated enter does not hit it twice.
    if (!enemy || std::ranges::find(enemylist, body) != enemylist.end()) return;
    enemylist.push_back(body);

    // The burn is handed over with its damage fixed now and goes on after the enemy has left,
    // which is why ReachAllInside skips burning areas.
    if (_typeID == AreaType::burning) enemy->Call_DeBuff_Burning(Damage(*enemy), _debuffDuration, 0, _frmChkey);
    if (_typeID == AreaType::once || _typeID == AreaType::stunning) Hit(*enemy);
    if (_typeID != AreaType::stunning) return;
    // A speed factor of 0 is the stun.
    enemy->SetSlow(0, _effectLife, false);
    if (_floatCiGu > 0) enemy->Call_DeBuff_TimeSetDamage(_floatCiGu * _tankAllDmg, _effectLife, _frmChkey);
}

void EffectSetRangeDamage::OnLeave(engine::Collider& other)
{
    std::erase(enemylist, BodyBox(dynamic_cast<engine::BoxCollider*>(&other)));
}

void EffectSetRangeDamage::OnStep()
{
    if (SaveManager::gamePause || _typeID == AreaType::none) return;
    _age += float(engine::stepLength);
    // _age counts game seconds, so the life in real seconds is converted first. Nothing may follow
    // the return to the pool, hence the early exit.
    if (_age >= _effectLife * realSecond) {
        BattlePool()->GiveBack(object);
        return;
    }
    if (b_move) Move();
    ReachAllInside();
}

void EffectSetRangeDamage::Move()
{
    // The share is capped at 1, so the area rests at its end point. With _moveTime 2 and _age 1
    // the eased share is 0.75: fast at first, slower later.
    const float share = engine::Eased(engine::Ease::outQuad, std::min(_age / _moveTime, 1.f));
    object->SetPosition(glm::mix(startPos, canMove_endPos, share));
}

void EffectSetRangeDamage::ReachAllInside()
{
    // Leaving before the clock runs means that time without anybody inside does not count towards
    // the next round.
    if (_typeID == AreaType::burning || enemylist.empty()) return;
    _timr += float(engine::stepLength) * GameManager::realPerGame;
    const float pace = _typeID == AreaType::holding ? 0.5f : 1;
    if (_timr < pace) return;
    _timr = 0;

    // Those who die leave the list meanwhile.
    for (const BodyBox& body : BodyBoxes(enemylist)) {
        // The loop runs over a copy, so a body in it may be gone or switched off through an
        // earlier hit of the same round.
        const Ref<EnemyAI> enemy = body ? body->object->Get<EnemyAI>() : nullptr;
        if (!enemy || !enemy->object->IsActive()) continue;
        if (_typeID == AreaType::holding) enemy->Call_Debuff_DoNotMove(0.55f);
        if (_typeID != AreaType::hurting) continue;
        Hit(*enemy);
        // The share becomes a speed factor: 0.3 leaves the enemy 0.7 of its speed. It lasts one
        // game second and is renewed with each round.
        if (_haveSlowPer > 0) enemy->SetSlow(1 - _haveSlowPer, 1, false);
        if (_uplingGMarkDeEnmP > 0) enemy->Call_DeBuff_LingGuang(_uplingGMarkDeEnmP, 1);
    }
}

// ---- how much it hurts

float EffectSetRangeDamage::Damage(const EnemyAI& enemy) const
{
    const struct {
        bool b_applies;
        float bonus;
    } situations[] = {
        {enemy.b_slowStart, _upslowDeEnm},
        {enemy.b_fushiStart, _upFuShiDeEnm},
        {enemy.b_bleedStart || enemy.b_du, _upBleedDeEnm},
        {enemy.b_stunStart, _upStunDeEnm},
        {enemy.b_burningStart, _upFireDeEnm},
        {enemy.thisIsBoss, _upBossKiler},
        {enemy.b_lingGMarkStart, enemy._upLingGMarkUpDmg},
        {enemy._hp <= 0.25f * enemy._allhp, _talentBuff_LieShaBN},
    };
    // Bonuses add up and do not multiply: 0.2 against the slowed and 0.3 against bosses make 1.5
    // for a slowed boss. The enemy's defence is taken into account only after that.
    float sum = 1;
    for (const auto& situation : situations)
        if (situation.b_applies) sum += situation.bonus;
    return EnemyAI::GetCutHuJiaDmg(_inDamage * sum, enemy._defenYS);
}

void EffectSetRangeDamage::Hit(EnemyAI& enemy)
{
    const float damage = Damage(enemy);
    if (!frmTankAI) {
        enemy.SetDamage_chKey(damage, _frmChkey, false, false);
        return;
    }
    // The reference is emptied before the call, so a hit set off from within SetDamage already
    // counts by key.
    const Ref<TankAI> role = std::exchange(frmTankAI, nullptr);
    enemy.SetDamage(damage, role, GameManager::typeEnemyDamage_Nor);
}

}  // namespace MyGame
