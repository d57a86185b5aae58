#pragma once
#include "engine/core/Component.h"
#include "units/BodyBox.h"

namespace MyGame {

class EnemyAI;
class TankAI;

// What an area does to enemies.
enum class AreaType {
    none = -1,
    burning,  // those who enter burn
    holding,  // roots all inside, again and again
    hurting,  // hits all inside, again and again
    once,     // hits those who enter
    harmless,
    stunning,  // hits and stuns those who enter
};

// An area on the ground that a skill leaves where its shot has hit. The effect carries it, with a trigger around
// the enemies that it reaches.
class EffectSetRangeDamage : public engine::Component {
public:
    // Begins anew, and goes back to the pool after _effectLife real seconds of the battle. Burns last _debuffDuration
    // game seconds, stuns _effectLife.
    void SetAreaDamage(float _inDamage, float _debuffDuration, AreaType _typeID, TankAI& tankAI, float _effectLife);

private:
    bool b_move = false;  // it goes straight away from the role,
    float _moveTime = 0;  // for so many game seconds

    // ---- from its role, as that was when the area began
    // Shares more against the slowed, corroded, bleeding, stunned, burning, against bosses and the nearly dead.
    float _upslowDeEnm = 0, _upFuShiDeEnm = 0, _upBleedDeEnm = 0, _upStunDeEnm = 0, _upFireDeEnm = 0;
    float _upBossKiler = 0, _talentBuff_LieShaBN = 0;
    float _uplingGMarkDeEnmP = 0;  // a hurting area marks
    float _haveSlowPer = 0;        // and slows by these shares
    float _floatCiGu = 0;          // share of the attack power that the stunned lose again and again
    float _tankAllDmg = 0;
    int _frmChkey = -1;
    engine::Ref<TankAI> frmTankAI;  // only the first hit is its own; later ones are credited to its key

    AreaType _typeID = AreaType::none;
    float _inDamage = 0;
    float _debuffDuration = 0;
    float _effectLife = 0;
    float _age = 0;  // game seconds
    engine::Vec3 startPos{0}, canMove_endPos{0};
    float _timr = 0;  // real seconds since all inside were reached
    BodyBoxes enemylist;

    void OnEnter(engine::Collider& other) override;
    void OnLeave(engine::Collider& other) override;
    void OnStep() override;
    void Move();
    void ReachAllInside();
    float Damage(const EnemyAI& enemy) const;
    void Hit(EnemyAI& enemy);

    static const engine::Class<EffectSetRangeDamage> listed;
};

}  // namespace MyGame
