#pragma once
#include "engine/core/Component.h"
#include "units/BodyBox.h"
#include "units/roles/OwnSkillValues.h"
#include "units/roles/TalentValues.h"

namespace MyGame {

class EnemyAI;
class TankAI;

// An area on the ground that a skill leaves where its shot has hit. The effect carries it, with a trigger around
// the enemies that it reaches.
class EffectSetRangeDamage : public engine::Component {
public:
    // Begins anew, by its type: 0 burns those who enter, 1 holds and 2 hurts all inside again and again, 3 hurts
    // those who enter, 5 stuns them too. Others do nothing. Burns and stuns last so many game seconds.
    void SetAreaDamage(float _inDamage, float _debuffDuration, int _typeID, TankAI& tankAI, float _effectLife);

private:
    bool b_move = false;  // it goes straight away from the role,
    float _moveTime = 0;  // for so many game seconds

    // ---- from its role, as that was when the area began
    OwnSkillValues skills;
    TalentValues talents;
    float _talentBuff_CiGu = 0;
    float _tankAllDmg = 0;
    int _frmChkey = -1;
    engine::Ref<TankAI> frmTankAI;  // only the first hit is its own; later ones are credited to its key

    int _typeID = -1;
    float _inDamage = 0;
    float _debuffDuration = 0;
    float _effectLife = 0;
    float _timr = 0;  // battle seconds since all inside were reached
    BodyBoxes enemylist;

    void OnEnter(engine::Collider& other) override;
    void OnLeave(engine::Collider& other) override;
    void OnStep() override;
    float Damage(const EnemyAI& enemy) const;
    void Hit(EnemyAI& enemy);

    static const engine::Class<EffectSetRangeDamage> listed;
};

}  // namespace MyGame
