// What roles call onto the field: robots with a charge, and mines.
#include "battle/GameManager.h"
#include "battle/effects/EffectAudio.h"
#include "battle/effects/Mine.h"
#include "battle/effects/RobotAI.h"
#include "data/Layers.h"
#include "engine/core/Random.h"
#include "engine/physics/Collider.h"
#include "ui/AudioControl.h"
#include "ui/UIManager.h"
#include "units/roles/TankAI.h"

namespace MyGame {

using engine::Ref;
using engine::Vec3;

// ---- robots

static Ref<RobotAI> SpawnRobot(const std::string& name, const TankAI& tankAI)
{
    const ObjectRef object =
        UIManager::GetPoolSumonPrefab("role_" + name, name, tankAI.object->Position(), engine::Layers::Tank, 1);
    if (!object) return nullptr;
    if (const Ref<EffectAudio> sound = object->Get<EffectAudio>()) sound->GoAudio();

    const Ref<RobotAI> robot = object->Get<RobotAI>();
    robot->myMine->RestMe();
    robot->myMine->_debuffEnemyUpDmg = tankAI._talentBuff_ruodianBaoPo;
    return robot;
}

void GameManager::CreatSkeleton(float _damage, float _up, const TankAI& tankAI)
{
    const Ref<RobotAI> robot = SpawnRobot("rozh_skeleton", tankAI);
    if (!robot) return;
    const float size = tankAI._battleStar < 3 ? 1 : tankAI._battleStar < 5 ? 1.25f : 1.6f;
    robot->model->SetLocalScale(Vec3(size));
    robot->myMine->_damage = _damage * _up;
    robot->myMine->_upRange = tankAI._BoomRangeUp() + 0.8f;
    robot->_speed = 4.5f;
    robot->WalkRoute();
}

void GameManager::CreatRobotRocket(float _damage, float _up, const TankAI& tankAI)
{
    const Ref<RobotAI> robot = SpawnRobot("rozh_robot_z", tankAI);
    if (!robot) return;
    robot->myMine->_damage = _damage * _up + float(HuoJianGetAddedDamage());
    robot->myMine->_upRange = tankAI._BoomRangeUp() + 1;
    robot->_speed = 6 * (1 + tankAI.buff_Bullet_SpeedUp);
    robot->FallOntoEnemy();
}

// The rocket role lends all rockets a part of its own strength.
int GameManager::HuoJianGetAddedDamage()
{
    constexpr int rocketRole = 10;
    for (const Ref<TankAI>& tank : list_inBattleTanks)
        if (tank->chKey == rocketRole) return int(tank->GetAllDamage() * tank->buff_allHuojianDmgUp_Per);
    return 0;
}

// ---- mines

Ref<Mine> GameManager::SetMine(const std::string& modelPath, const TankAI& tankAI)
{
    const BodyBoxes grounds = tankAI.GroundBoxes();
    if (grounds.empty()) return nullptr;
    const ObjectRef& ground = grounds[engine::RandomInt(0, int(grounds.size()))]->object;
    const Vec3 aside{engine::RandomFloat(-1, 1), 1, engine::RandomFloat(-0.9f, 0.9f)};
    const ObjectRef object = UIManager::GetPoolSumonPrefab("battle_mine", modelPath, ground->Position() + aside, -1, 1);
    if (!object) return nullptr;

    list_creatMine.push_back(object);
    AudioControl::me->GoGUIAudioFormChild(GuiSound::mine);
    LookAtTarget(tankAI.model, ground, true);
    const Ref<Mine> mine = object->Get<Mine>();
    mine->RestMe();
    return mine;
}

}  // namespace MyGame
