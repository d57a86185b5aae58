#pragma once
#include <vector>

#include "account/player/SaveManager.h"
#include "battle/GameManager.h"
#include "battle/field/EnemyOpen.h"
#include "battle/field/MapCube.h"
#include "battle/field/SupplyHome.h"
#include "content/BundleManager.h"
#include "data/Enemies.h"
#include "engine/assets/Resources.h"
#include "engine/assets/SceneReader.h"
#include "engine/core/Clock.h"
#include "engine/core/Lifecycle.h"
#include "engine/core/World.h"
#include "engine/physics/Collider.h"
#include "engine/pool/ObjectPool.h"
#include "testing.h"
#include "units/enemies/EnemyAI.h"
#include "units/roles/TankAI.h"

// A field with a base, one route and a few kinds of enemies. What a test doesn't look at sleeps: it answers, but
// does nothing by itself.
struct Battlefield {
    Battlefield()
    {
        using namespace engine;
        World::Reset();
        Resources::SetFolders({PackedContent()});
        std::vector<Mistake> unimportant;
        for (Object* root : BuildScene(scene, &unimportant)) Lifecycle::Wake(*root);

        MyGame::GameManager::gameManager = World::FindFirst<MyGame::GameManager>(true);
        MyGame::BundleManager::me = World::FindFirst<MyGame::BundleManager>(true);
        MyGame::SupplyHome::me = home = World::FindFirst<MyGame::SupplyHome>(true);
        MyGame::SaveManager::me = World::FindFirst<MyGame::SaveManager>(true);
        MyGame::SaveManager::b_fpsIsLow = true;  // enemies show no effects
        using MyGame::EnemyType;
        MyGame::SaveManager::me->dataEnemyM = MyGame::TableRef<MyGame::EnemyDataClass>({
            {},
            {._hp = 200, ._defenWL = 50, ._rateTime = 1, ._moveSpeed = 2, ._levelUpPer = 0.1f, .type = EnemyType::Fly},
            {._hp = 100, ._moveSpeed = 2, .type = EnemyType::SuperBoss},
        });
    }

    ~Battlefield()
    {
        engine::World::Reset();
        engine::Resources::SetFolders({});
    }

    MyGame::EnemyAI& Spawn(int line = plain)
    {
        const auto pool = engine::ObjectPool::Named("battlePool");
        const auto object = pool->Spawn(Named("raider"), Named("start")->Position());
        MyGame::EnemyAI& enemy = *object->Get<MyGame::EnemyAI>();
        enemy.ResetMe(line);
        enemy.waypoints = {Named("start"), Named("corner"), Named("end")};
        enemy.b_iAmHide = false;
        ++MyGame::EnemyOpen::_enemyLife;
        return enemy;
    }
    static constexpr int plain = 1, superBoss = 2;

    // A role on the battlefield, which does nothing by itself.
    MyGame::TankAI& Role(engine::Vec3 place)
    {
        engine::Object& object = Named("role")->CopyAt(place);
        MyGame::TankAI& role = *object.Get<MyGame::TankAI>();
        role.myMapCube = engine::World::FindFirst<MyGame::MapCube>(true);
        role._hp = role._allhp = 100;
        role._attackMeCount = 3;
        return role;
    }

    static engine::Ref<engine::Object> Named(const char* name)
    {
        for (engine::Object* root : engine::World::Roots())
            if (root->GetName() == name) return *root;
        return nullptr;
    }

    static void Run(float gameSeconds)
    {
        const double end = engine::GameTime() + gameSeconds;
        while (!engine::IsDue(end, engine::GameTime())) engine::World::Frame(engine::stepLength);
    }

    engine::Ref<MyGame::SupplyHome> home;

private:
    static constexpr const char* scene = R"(<scene>
        <object name="pool"><ObjectPool poolName="battlePool"/></object>
        <object name="waves"><EnemyOpen/></object>
        <object name="sounds"><AudioControl/><object name="named"/></object>
        <object name="looks"><TexturesManager/><TextBloodManager/></object>
        <object name="content" active="false"><BundleManager/></object>
        <object name="field" active="false"><GameManager/></object>
        <object name="account" active="false"><SaveManager/></object>
        <object name="slot" active="false"><MapCube/></object>
        <object name="home" active="false">
            <SupplyHome _hp="50" _allhp="50"/>
            <object name="tx_remainHp" size="9 9"><Text/></object>
            <object name="tx_damageHp" size="9 9"><Text/></object>
            <object name="ani_hpDamage"><Animator/></object>
        </object>
        <object name="start"/>
        <object name="corner" at="6 0 0"/>
        <object name="end" at="6 0 6"/>
        <object name="raider" layer="Enemy" tag="Enemy" active="false">
            <BoxCollider size="1 2 1" centre="0 1 0"/>
            <EnemyAI/>
            <object name="model"><Animator/></object>
            <object name="hpPosition"/>
            <object name="hitPosition"/>
            <object name="changeScaleZero"/>
            <object name="atkEffect" active="false"/>
            <object name="bulletStartPositon"/>
        </object>
        <object name="role" layer="Tank" active="false">
            <BoxCollider size="1 2 1" centre="0 1 0"/>
            <TankAI/>
            <object name="model"/>
            <object name="enemyPoint"><object at="2 0 0"/><object at="-2 0 0"/></object>
        </object>
        <object name="shot" tag="Bullet" active="false"><BoxCollider size="0.2 0.2 0.2"/><BulletAI/></object>
    </scene>)";
};
