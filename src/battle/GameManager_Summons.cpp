// What roles call onto the field: robots with a charge, and mines.
#include <algorithm>
#include "battle/GameManager.h"
#include "battle/effects/EffectAudio.h"
#include "battle/effects/Mine.h"
#include "battle/effects/RobotAI.h"
#include "data/Layers.h"
#include "engine/core/Random.h"
#include "engine/physics/Collider.h"
#include "ui/AudioControl.h"
#include "ui/UIManager.h"
#include "units/enemies/EnemyAI.h"
#include "units/roles/TankAI.h"

namespace MyGame {

using engine::Ref;
using engine::Vec3;

// ---- robots

Ref<RobotAI> GameManager::SpawnRobot(const std::string& name, const TankAI& tankAI)
{
    const ObjectRef object =
        UIManager::GetPoolSumonPrefab("role_" + name, name, tankAI.object->Position(), engine::Layers::Tank, 1);
    if (!object) return nullptr;
    EffectAudio::PlayOf(*object);

    const Ref<RobotAI> robot = object->Get<RobotAI>();
    // An object from the pool may bring a robot that is already listed, so it is added only once.
    if (std::ranges::find(gameManager->robots, robot) == gameManager->robots.end())
        gameManager->robots.push_back(robot);
    // The reset comes before any value is written. CreatSkeleton and CreatRobotRocket then set
    // damage, range, speed and type and finish with OtherResetMy; keep a new kind of robot in that
    // order.
    robot->AwakeResetMy();
    robot->myMine->_debuffEnemyUpDmg = tankAI._talentBuff_ruodianBaoPo;
    return robot;
}

Ref<RobotAI> GameManager::CreatSkeleton(float _damage, float _up, const TankAI& tankAI)
{
    const Ref<RobotAI> robot = SpawnRobot("rozh_skeleton", tankAI);
    if (!robot) return nullptr;
    // Stars 1 and 2 give size 1, stars 3 and 4 give 1.25, and from 5 on it is 1.6.
    const float size = tankAI._battleStar < 3 ? 1 : tankAI._battleStar < 5 ? 1.25f : 1.6f;
    robot->model->SetLocalScale(Vec3(size));
    robot->myMine->_damage = _damage * _up;
    robot->myMine->_upRange = tankAI._BoomRangeUp() + 0.8f;
    robot->_speed = 4.5f;
    robot->_myTypeID = RobotType::skeleton;
    robot->OtherResetMy();
    return robot;
}

Ref<RobotAI> GameManager::CreatRobotRocket(float _damage, float _up, const TankAI& tankAI)
{
    const Ref<RobotAI> robot = SpawnRobot("rozh_robot_z", tankAI);
    if (!robot) return nullptr;
    // The shared bonus is added after the multiplication, so _up doesn't raise it: 200 damage, _up
    // 1.5 and a bonus of 40 make 340. Skeletons get no such bonus.
    robot->myMine->_damage = _damage * _up + float(HuoJianGetAddedDamage());
    robot->myMine->_upRange = tankAI._BoomRangeUp() + 1;
    robot->_speed = 1 + tankAI.buff_Bullet_SpeedUp;
    robot->_myTypeID = RobotType::rocket;
    robot->OtherResetMy();
    return robot;
}

// The rocket role lends all rockets a part of its own strength.
int GameManager::HuoJianGetAddedDamage()
{
    constexpr int rocketRole = 10;
    if (!b_allHuojianDanmuUp) return 0;
    // The first tank in battle with this key decides, and its own values are used, not those of
    // the role that fires. The product loses its fraction: 333 damage at 0.1 lends 33. Without
    // such a tank nothing is added.
    for (const Ref<TankAI>& tank : list_inBattleTanks)
        if (tank->chKey == rocketRole) return int(tank->GetAllDamage() * tank->buff_allHuojianDmgUp_Per);
    return 0;
}

// ---- mines

// From the middle of a ground box: -0.5 to 1 along x, -1.8 to 0.9 along z.
static Vec3 MineScatter()
{
    const float v = engine::RandomFloat(0, 1);
    const float w = engine::RandomFloat(0, 1);
    // Each axis folds one random number into two halves. On x, 0.25 becomes 0.5 and 0.8 becomes
    // -0.4; on z, 0.25 becomes 0.45 and 0.8 becomes -1.44. The fixed 1 lifts the mine above the
    // position of the ground box.
    return {v <= 0.5f ? 2 * v : -0.5f * v, 1, w > 0.5f ? -1.8f * w : 1.8f * w};
}

// Gives null when the role has no ground box in reach or no object could be had. Both tests come
// before the mine is listed, the sound is played and the role is turned, so a failed call leaves
// none of these behind.
Ref<Mine> GameManager::SetMine(const std::string& modelPath, const TankAI& tankAI)
{
    const BodyBoxes grounds = tankAI.GroundBoxes();
    if (grounds.empty()) return nullptr;
    const ObjectRef& ground = grounds[engine::RandomInt(0, int(grounds.size()))]->object;
    const Vec3 aside = MineScatter();
    const ObjectRef object = UIManager::GetPoolSumonPrefab("battle_mine", modelPath, ground->Position() + aside, -1, 1);
    if (!object) return nullptr;

    AddMineToDic(object);
    AudioControl::me->GoGUIAudioFormChild(GuiSound::mine);
    // The role's model turns to the middle of the chosen ground box, not to the scattered spot of
    // the mine. The last argument also puts the model back on its parent's origin.
    LookAtTarget(tankAI.model, ground, true);
    const Ref<Mine> mine = object->Get<Mine>();
    mine->RestMe();
    return mine;
}

void GameManager::AddMineToDic(const ObjectRef& mine)
{
    // A mine that is still listed is not added again, so MinusMineToDic and RemoveAllMine meet it
    // once.
    if (std::ranges::find(list_creatMine, mine) == list_creatMine.end()) list_creatMine.push_back(mine);
}

void GameManager::MinusMineToDic(const ObjectRef& mine) { std::erase(list_creatMine, mine); }

void GameManager::RemoveAllMine()
{
    // The list is emptied before the first mine goes. Should destroying one lead to
    // MinusMineToDic, that call works on the new empty list and can't upset this loop.
    for (const ObjectRef& mine : std::exchange(list_creatMine, {}))
        if (mine) mine->Destroy();
}

// ---- a hit that comes later

void GameManager::HitInputEnemy(const BodyBoxes& targets, float _damage, ZhuDamage zhuDamage, float _delay, int _chKey,
                                const std::string& effectName)
{
    // Captures copies of the list and the effect's name, since the caller's own may be gone when
    // the delay is over.
    Delay(_delay, [=] {
        for (const BodyBox& body : targets) {
            // The enemy is looked up only when the hit lands, and a body that yields none by then
            // is passed over without stopping the rest.
            const Ref<EnemyAI> enemy = EnemyOf(body);
            if (!enemy) continue;
            enemy->SetCutHuJia_SetDamage(_damage, zhuDamage, _chKey, false);
            if (!effectName.empty()) enemy->CreatEffect(effectName, 1, *enemy->object);
        }
    });
}

}  // namespace MyGame
