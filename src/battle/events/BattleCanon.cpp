#include "battle/events/BattleCanon.h"

#include <algorithm>

#include "account/player/SaveManager.h"
#include "battle/GameManager.h"
#include "battle/IdleModeManager.h"
#include "data/Layers.h"
#include "engine/animation/Animator.h"
#include "engine/animation/TweenComponent.h"
#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/core/Random.h"
#include "engine/drawing/Camera.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Input.h"
#include "ui/AudioControl.h"
#include "ui/UIManager.h"
#include "units/enemies/EnemyAI.h"

namespace MyGame {

using engine::Ref;

const engine::Class<BattleCanon> BattleCanon::listed = engine::Class<BattleCanon>("BattleCanon")
                                                           .Field("btn_fire", &BattleCanon::btn_fire)
                                                           .Field("im_coolTime", &BattleCanon::im_coolTime)
                                                           .Field("animator", &BattleCanon::animator)
                                                           .Optional("effect", &BattleCanon::effect)
                                                           .Field("nowTime", &BattleCanon::nowTime);

constexpr float loadingTime = 45;  // game seconds

void BattleCanon::OnSwitchedOn()
{
    nowTime = float(engine::RandomInt(0, 25));
    btn_fire->object->SetActive(true);
    btn_fire->pressed.Set(*this, &BattleCanon::Fire);
    SetReady(false);
}

void BattleCanon::OnSwitchedOff()
{
    enemylist.clear();
    if (btn_fire) btn_fire->object->SetActive(false);
}

void BattleCanon::OnFrame()
{
    if (SaveManager::gamePause) return;
    if (!b_isCoolTime) Load();
    if (IdleModeManager::b_inBattle) Turn();
}

void BattleCanon::Load()
{
    nowTime += engine::FrameTime();
    im_coolTime->amount = std::min(1.f, nowTime / loadingTime);
    if (nowTime < loadingTime) return;
    nowTime = 0;
    SetReady(true);
}

void BattleCanon::SetReady(bool b_ready)
{
    b_isCoolTime = b_ready;
    btn_fire->SetEnabled(b_ready);
    engine::TweenComponent::SetActive(*btn_fire->object, b_ready);
}

void BattleCanon::Turn()
{
    constexpr float degreesPerSecond = 60;  // slow enough to aim
    if (!engine::Input::IsHeld() || UIManager::b_TouchUI()) return;
    if (GameManager::_receviedStarDrag != DragPhase::none) return;  // a role is dragged across it

    const engine::Ray finger = GameManager::gameManager->mainCamera->RayThrough(engine::Input::Position());
    const auto hit = engine::Physics::Nearest({.from = finger.origin, .direction = finger.direction},
                                              engine::Layers::Mask(engine::Layers::Cannon));
    if (hit && hit.collider->object == object)
        object->SetLocalEuler({0, object->LocalEuler().y + degreesPerSecond * engine::RealFrameTime(), 0});
}

void BattleCanon::OnEnter(engine::Collider& other)
{
    const BodyBox body = dynamic_cast<engine::BoxCollider*>(&other);
    if (body && !body->b_trigger && body->object->layer == engine::Layers::Enemy) enemylist.push_back(body);
}

void BattleCanon::OnLeave(engine::Collider& other)
{
    std::erase(enemylist, BodyBox(dynamic_cast<engine::BoxCollider*>(&other)));
}

void BattleCanon::Fire()
{
    if (!b_isCoolTime || SaveManager::gamePause) return;
    SetReady(false);
    animator->SetTrigger("fire");
    AudioControl::me->GoGUIAudio("userSkill0");
    if (effect) {
        effect->SetActive(true);
        Delay(5, [this] { effect->SetActive(false); });
    }

    // Those who die leave the list meanwhile.
    const int team = SaveManager::me->_teamLevel;
    const float share = std::min(0.05f + 0.01f * team, 0.25f);
    for (const BodyBox& body : BodyBoxes(enemylist.rbegin(), enemylist.rend())) {
        const Ref<EnemyAI> enemy = EnemyOf(body);
        if (enemy && enemy->hpPosition->IsActive())
            enemy->SetDamage(share * enemy->_allhp + 300 + 20 * team, nullptr, GameManager::typeEnemyDamage_Nor);
        else
            std::erase(enemylist, body);
    }
}

}  // namespace MyGame
