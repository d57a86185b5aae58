/*
 * Passes calls from animation clips on to the unit that owns the model, and others to the sound
 * and the camera. The start looks for a TankAI two objects above, and for an EnemyAI only if there
 * is none, so at most one of them is set. If neither is found, the calls meant for a unit do
 * nothing.
 */
#include "units/AnimationEvent.h"

#include "battle/GameManager.h"
#include "engine/core/Class.h"
#include "ui/AudioControl.h"
#include "units/enemies/EnemyAI.h"
#include "units/roles/TankAI.h"

namespace MyGame {

const engine::Class<AnimationEvent> AnimationEvent::listed =
    engine::Class<AnimationEvent>("AnimationEvent")
        .Operation("AttackTime", &AnimationEvent::AttackTime)
        .Operation("SkillTime", &AnimationEvent::SkillTime)
        .Operation("SkillEnd", &AnimationEvent::SkillEnd)
        .Operation("CallAudio", &AnimationEvent::CallAudio)
        .Operation("CallAudioObj", &AnimationEvent::CallAudioObj)
        .Operation("CallEffectObj", &AnimationEvent::CallEffectObj)
        .Operation("CameraShake", &AnimationEvent::CameraShake);

void AnimationEvent::OnStarted()
{
    const engine::Ref<engine::Object> holder = object->Parent();
    const engine::Ref<engine::Object> unit = holder ? holder->Parent() : nullptr;
    if (!unit) return;
    tankAI = unit->Get<TankAI>();
    if (!tankAI) enemyAI = unit->Get<EnemyAI>();
}

void AnimationEvent::AttackTime()
{
    if (tankAI) tankAI->Atk(0);
    if (enemyAI) enemyAI->Fire();
}

void AnimationEvent::SkillTime()
{
    if (tankAI) tankAI->TriggerSkill();
    if (enemyAI) enemyAI->TriggerSkill();
}

void AnimationEvent::SkillEnd()
{
    if (tankAI) tankAI->SkillAniEnd(false);
    if (enemyAI) enemyAI->SkillAniEnd();
}

// The battle counts as running while _victoryID is 0 or less; after that, template sounds and
// camera shakes are left out.
static bool B_BattleRuns() { return GameManager::_victoryID <= 0; }

// Plays whatever the unit or the battle is doing, unlike CallAudioObj.
void AnimationEvent::CallAudio(int _childID) { AudioControl::me->GoGUIAudioFormChild(GuiSound(_childID)); }

void AnimationEvent::CallAudioObj(engine::Ref<engine::Object> audioTemplate)
{
    // An enemy is enough, a role must not have b_iAmHideTank set, and without a unit there is no
    // sound.
    const bool b_there = enemyAI || (tankAI && !tankAI->b_iAmHideTank);
    if (b_there && B_BattleRuns()) AudioControl::me->GoAuodio(audioTemplate);
}

void AnimationEvent::CallEffectObj(std::string effectPath)
{
    // An enemy's clip has no effect here, as only a TankAI creates one.
    if (tankAI && !tankAI->b_iAmHideTank) tankAI->CreatEffect(effectPath, 1, tankAI->model->Position());
}

void AnimationEvent::CameraShake()
{
    if (B_BattleRuns()) GameManager::gameManager->CameraShake();
}

}  // namespace MyGame
