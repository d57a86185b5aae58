#pragma once
#include "engine/core/Component.h"

namespace MyGame {

class EnemyAI;
class TankAI;

// Stands on the model of a role or an enemy. The clips of the model call it at certain times, and it tells the
// unit two objects above.
class AnimationEvent : public engine::Component {
public:
    void AttackTime();  // the blow of an attack falls
    void SkillTime();
    void SkillEnd();

    void CallAudio(int _childID);  // an interface sound by its number
    void CallAudioObj(engine::Ref<engine::Object> audioTemplate);
    void CallEffectObj(std::string effectPath);  // at a role's model
    void CameraShake();

private:
    engine::Ref<TankAI> tankAI;
    engine::Ref<EnemyAI> enemyAI;

    void OnStarted() override;

    static const engine::Class<AnimationEvent> listed;
};

}  // namespace MyGame
