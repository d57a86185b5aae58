// Shots that go on from enemy to enemy.
#include <algorithm>

#include "battle/GameManager.h"
#include "data/Layers.h"
#include "engine/physics/Physics.h"
#include "ui/AudioControl.h"
#include "units/enemies/EnemyAI.h"
#include "units/roles/TankAI.h"
#include "units/shots/BulletAI.h"

namespace MyGame {

using engine::Ref;
using engine::Vec3;

constexpr float bounceShown = 1.5f;  // game seconds

const char* BulletAI::BounceEffect() const
{
    return b_isSkillPingPong ? "Effect/EF_hit_tansheLl" : "Effect/EF_hit_tanshe";
}

void BulletAI::CatapultMove()
{
    // Bounce has put the shot where the chain starts and has dealt with the target itself, so
    // NextEnemies leaves that one out.
    const std::vector<Ref<EnemyAI>> next = NextEnemies();
    if (enemyAI && enemyAI->object->IsActive()) enemyAI->CreatEffect(BounceEffect(), bounceShown, object->Position());
    if (next.empty())
        object->Destroy();
    else
        PingPongAtk(next);
}

void BulletAI::PingPongAtk(const std::vector<Ref<EnemyAI>>& list)
{
    AudioControl::me->GoGUIAudioFormChild(GuiSound::bounce);
    const char* beam = b_isSkillPingPong ? "Effect/EF_chain_lightning" : "Effect/EF_chain_normal";
    const auto middleOf = [&](size_t i) { return list[i]->object->Position() + GameManager::fixY; };
    // A list of one draws no beam.
    for (size_t i = 1; i < list.size(); ++i)
        GameManager::gameManager->CreateChainEffect(beam, middleOf(i - 1), middleOf(i), bounceShown);

    const bool b_weaker = !b_isSkillPingPong && !b_pingpongNoDown;
    float damage = _allDamage;
    for (const Ref<EnemyAI>& enemy : list) {
        // With _allDamage 100 and buff_pingpong_float -0.2 the enemies are dealt 80, 64 and 51.2
        // in turn; no hit falls below 1.
        if (b_weaker) damage = std::max(damage * (1 + buff_pingpong_float), 1.f);
        enemy->SetCutHuJia_SetDamage(damage, tankAI->receivedTankData.zhu, tankAI->chKey, b_isSkillPingPong);
        // Comes after the damage here, so an enemy killed by the bounce gets no debuff.
        SetDeBuff(*enemy);
        enemy->CreatEffect(BounceEffect(), bounceShown, enemy->object->Position());
    }
    // Atk has already set b_actionOver, so it neither flies nor hits in the time it stays.
    object->DestroyAfter(0.5f);
}

// The nearest ones first.
std::vector<Ref<EnemyAI>> BulletAI::NextEnemies() const
{
    const Vec3 here = object->Position();
    // A _radiusSave of 10 gives a reach of 12, one of 5 the least reach of 8.
    const float reach = std::max(1.2f * tankAI->_radiusSave, 8.f);
    std::vector<Ref<EnemyAI>> next;
    for (const auto& body : engine::Physics::InSphere(here, reach, engine::Layers::Mask(engine::Layers::Enemy))) {
        const Ref<EnemyAI> enemy = body->Get<EnemyAI>();
        if (enemy && enemy != enemyAI && !enemy->b_iAmDead) next.push_back(enemy);
    }
    std::ranges::stable_sort(next, {},
                             [&](const Ref<EnemyAI>& enemy) { return glm::distance(enemy->object->Position(), here); });
    // A buff_pingpong_Count of 0 or less gives two enemies; 1.5 is cut to 1 and gives three. The
    // sort has to come before this cut, or near ones could be lost.
    const size_t most = b_isSkillPingPong ? 5 : size_t(std::max(buff_pingpong_Count, 0.f)) + 2;
    if (next.size() > most) next.resize(most);
    return next;
}

}  // namespace MyGame
