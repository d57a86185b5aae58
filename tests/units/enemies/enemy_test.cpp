/*
 * Puts enemies on a small battlefield and follows them through growth, laps, knock-backs, roles
 * that hold them up, hits and death. Enemies are pooled, so Spawn may return the very object that
 * died before, and several tests guard that nothing of the old life leaks into the new. The count
 * of living enemies, the base's life and the places beside a role show what an enemy does to the
 * rest of the field. Run times rely on a walking speed of 3 units a second.
 */
#include <doctest/doctest.h>

#include "battle/effects/TexturesManager.h"
#include "battle/field/GetWaypointManager.h"
#include "engine/drawing/Renderer.h"
#include "units/battlefield.h"

using namespace engine;
using namespace MyGame;

// ---- attributes and lives

TEST_CASE_FIXTURE(Battlefield, "an enemy grows with its level and its wave")
{
    EnemyAI& enemy = Spawn();
    // ResetMe works the attributes out from the level and the wave bonuses, so these must be set
    // before the call.
    enemy._level = 5;
    enemy._hpUp_frmWave = 0.5f;
    enemy._toHomeDamageUp_frmWave = 2;
    enemy.ResetMe(plain);
    CHECK(enemy._hp == doctest::Approx(400));
    CHECK(enemy._defenWL == doctest::Approx(75));
    CHECK(enemy._speed == doctest::Approx(3));
    CHECK(enemy._homeDamage == 3);
}

TEST_CASE_FIXTURE(Battlefield, "a dead enemy goes back to the pool, and nothing of it reaches its next life")
{
    EnemyAI& enemy = Spawn();
    // This handle belongs to the present life. It must turn empty at death and stay so when the
    // same object is back on the field, or its holder would go on to the next enemy.
    const BodyBox body = enemy.MyBox();
    Run(1);
    enemy._upRatetimeP = 0.5f;
    enemy.b_wudi = enemy.b_slowStart = true;
    enemy.SetDamage(1000, nullptr, HitType::normal);

    CHECK(enemy.b_iAmDead);
    CHECK(EnemyOpen::_enemyLife == 0);
    CHECK_FALSE(enemy.MyBox());
    enemy.SetDamage(1000, nullptr, HitType::normal);  // a second shot that was on its way
    CHECK(EnemyOpen::_enemyLife == 0);
    Run(1.9f);
    CHECK(enemy.object->IsActive());
    Run(0.2f);
    CHECK_FALSE(enemy.object->IsActive());

    EnemyAI& next = Spawn();
    CHECK(&next == &enemy);
    CHECK(next._hp == 200);
    CHECK(next._upRatetimeP == 0);
    CHECK_FALSE((next.b_iAmDead || next.b_wudi || next.b_slowStart));
    CHECK_FALSE(body);
    CHECK(next.MyBox());
    // A body lies for about 2 seconds before it is put away. Three seconds into the new life show
    // that no such removal is still pending.
    Run(3);
    CHECK(next.object->IsActive());  // the old life is over
}

TEST_CASE_FIXTURE(Battlefield, "an enemy taken off the field leaves at once and counts for nobody")
{
    EnemyAI& enemy = Spawn();
    const Ref<Object> flash = enemy.object->Find("atkEffect");
    flash->SetActive(true);
    enemy.ClearAndRemoveMe();
    CHECK_FALSE(enemy.object->IsActive());
    CHECK(enemy.b_iAmHide);
    // Unlike a death, this does not lower the count of living enemies.
    CHECK(EnemyOpen::_enemyLife == 1);

    const Ref<Object> body = enemy.object;
    enemy.ClearAndRemoveMe();  // the field still lists it
    Run(0.1f);
    CHECK(body);
    // Being removed twice must neither destroy the object nor spoil its return from the pool; the
    // attack flash left on has to be off in the next life.
    CHECK(&Spawn() == &enemy);
    CHECK_FALSE(flash->IsActive());
}

// ---- the route

TEST_CASE_FIXTURE(Battlefield, "enemies walk their route in laps, and each lap costs the base")
{
    // The base starts each case at 50, so a lap costs 1 from the plain enemy and 10 from the super
    // boss. The first leg takes 6 / 3 = 2 seconds and the second as long, after which the enemy is
    // back at the start.
    struct {
        int line;
        float left;
    } cases[] = {{plain, 49}, {superBoss, 40}};
    for (const auto& [line, left] : cases) {
        home->_hp = 50;
        EnemyAI& enemy = Spawn(line);
        Run(2);  // the corner is 6 units away, at 3 units a second
        CHECK(enemy._index == 2);
        CHECK(home->_hp == 50);
        Run(1);
        CHECK(enemy.model->Forward().z > 0.99f);  // it looks where it goes
        Run(1);
        CHECK(home->_hp == left);
        CHECK(glm::length(enemy.object->Position()) < 1);
        Run(1);
        CHECK(enemy._index == 1);  // the next lap
        enemy.ClearAndRemoveMe();
    }
}

TEST_CASE_FIXTURE(Battlefield, "an enemy that comes from above cannot be aimed at before it has landed")
{
    EnemyAI& enemy = Spawn();
    enemy.ClimboutGO();
    Run(1);
    // While it falls, b_iAmDead marks it as no target; the flag clears on landing, within 2.1
    // seconds of the start.
    CHECK(enemy.b_iAmDead);
    CHECK(enemy.object->Position().y > 1);
    Run(1.1f);
    CHECK_FALSE(enemy.b_iAmDead);
    CHECK(enemy.object->Position().y == doctest::Approx(0));
}

TEST_CASE_FIXTURE(Battlefield, "one that is killed on its way down stays dead, and its route is forgotten")
{
    EnemyAI& enemy = Spawn();
    enemy.b_needCheckLifeTime = true;
    // Routes are kept by object id, which a pooled enemy carries into its next life, so a stale
    // entry would still be found for that one.
    GameManager::dic_enmInsID_routeID[enemy.object->Id()] = 0;
    enemy.ClimboutGO();
    Run(1.8f);
    enemy.SetDamage(1000, nullptr, HitType::normal);
    Run(1.5f);
    CHECK(enemy.b_iAmDead);
    CHECK(glm::length(enemy.object->Position()) < 0.01f);
    CHECK(GameManager::dic_enmInsID_routeID.empty());
    CHECK(EnemyOpen::me->b_enemyDeadIsQuickly);
}

TEST_CASE_FIXTURE(Battlefield, "a knock-back drives an enemy toward the entry and stuns it; a stop lasts a step")
{
    Object& routes = Object::Create("routes");
    routes.SetActive(false);
    GetWaypointManager::me = routes.Add<GetWaypointManager>();
    GetWaypointManager::me->monsterCreatPoint = Named("start");
    EnemyAI& enemy = Spawn();
    Run(1.5f);
    const float before = enemy.object->Position().x;
    enemy.Call_JituiAtk(*Named("end"), 1, 1);
    CHECK(enemy.HaveStopDeBuff());
    Run(1);
    // With this epsilon doctest allows 0.05 × (1 + 1.7), about 0.14 units, either way.
    CHECK(before - enemy.object->Position().x == doctest::Approx(1.7f).epsilon(0.05));
    CHECK(enemy.b_stunStart);
    Run(0.3f);
    CHECK(enemy._remainDistanceIndex() == 1);

    enemy.ToStop();
    Run(0.1f);
    CHECK_FALSE((enemy.stopMove || enemy.HaveStopDeBuff()));
}

// ---- roles that hold enemies up

TEST_CASE_FIXTURE(Battlefield, "drawn enemies take a place of their own beside the role, until it falls")
{
    TankAI& role = Role({3, 0, 1});
    EnemyAI* enemies[] = {&Spawn(), &Spawn(), &Spawn()};
    for (EnemyAI* enemy : enemies) {
        enemy->listTank = {role.Get<BoxCollider>()};
        enemy->ToSearchTank();
    }
    Run(2);
    CHECK(enemies[0]->startAttack);
    CHECK(enemies[1]->startAttack);
    CHECK(glm::distance(enemies[0]->object->Position(), enemies[1]->object->Position()) > 3);
    CHECK(enemies[2]->listTank.empty());  // no place was left
    CHECK_FALSE(enemies[2]->stopMove);

    role.object->SetPosition({30, 0, 1});
    Run(0.1f);
    CHECK_FALSE(enemies[1]->stopMove);  // it does not wait for a role that is gone
    role._hp = 0;
    Run(0.1f);
    CHECK_FALSE(enemies[0]->stopMove);
    // Child 0 rests at x = 2 and is shifted while taken. The death of the enemies, not the fall of
    // the role, puts it back.
    CHECK(role.enemyPoint->Child(0)->LocalPosition().x != 2);  // it keeps its place
    for (EnemyAI* enemy : enemies) enemy->SetDamage(1000, nullptr, HitType::normal);
    CHECK(role.enemyPoint->Child(0)->LocalPosition().x == 2);  // until it falls
}

TEST_CASE_FIXTURE(Battlefield, "an enemy waits where it stands for a role that has no places beside it")
{
    TankAI& role = Role({3, 0, 1});
    role.enemyPoint->DestroyChildren();
    EnemyAI& enemy = Spawn();
    enemy.listTank = {role.Get<BoxCollider>()};
    Run(0.5f);
    // It counts as on its way to a place but has nowhere to go, so the role's fall has to release
    // it.
    CHECK(enemy.startToEnmPoint);
    CHECK(enemy.object->Position().x < 0.1f);
    role._hp = 0;
    Run(0.5f);
    CHECK(enemy.object->Position().x > 1);
}

// ---- hits

TEST_CASE("armour softens a hit but never stops it")
{
    // Armour 50 takes a quarter off 100, and armour 150 takes half. Tiny, zero or negative damage
    // still comes out as 1, and negative armour adds nothing.
    struct {
        float damage, armour, taken;
    } cases[] = {
        {100, 0, 100}, {100, 50, 75}, {100, 150, 50}, {0.5f, 900, 1}, {0, 0, 1}, {100, -20, 100}, {-26.6f, 40, 1},
    };
    for (const auto& [damage, armour, taken] : cases)
        CHECK(EnemyAI::GetCutHuJiaDmg(damage, armour) == doctest::Approx(taken));
}

TEST_CASE_FIXTURE(Battlefield, "defence is raised by buffs and lowered by debuffs, and never below nothing")
{
    EnemyAI& enemy = Spawn();
    // The figures fit a defence of 50 of its own: (50 + 50) × (1 - 0.25) = 75. Lowering by 1.5
    // would give -50, which is held at 0.
    enemy._addDefenWL = 50;
    enemy._downDefenWL = 0.25f;
    CHECK(enemy.TrueDefen(true) == doctest::Approx(75));
    enemy._downDefenWL = 1.5f;
    CHECK(enemy.TrueDefen(true) == 0);
}

TEST_CASE_FIXTURE(Battlefield, "a block shield swallows whole hits; some roles break it faster, some hits pass it")
{
    TankAI& role = Role({0, 0, 0});
    // Each hit of this role takes 2 blocks: 3 fall to 1, then to none, and its third hit costs 50.
    // The hit of 10 before them passes the shield and uses up no block, otherwise the role's
    // second hit would already hurt.
    role._buff_breakBlock = 2;
    EnemyAI& enemy = Spawn();
    enemy._blockCount = enemy._blockCountSave = 3;
    const Object& shield = *enemy.object->Find("changeScaleZero");

    enemy.SetDamage_chKey(10, 0, false, true);
    CHECK(enemy._hp == 190);
    enemy.SetDamage(50, role, HitType::normal);
    enemy.SetDamage(50, role, HitType::normal);
    CHECK(enemy._hp == 190);
    enemy.SetDamage(50, role, HitType::normal);
    CHECK(enemy._hp == 140);
    CHECK(shield.LocalScale().x == 0);
    enemy.ResetMe(plain);
    CHECK(shield.LocalScale().x == 1);
}

TEST_CASE_FIXTURE(Battlefield, "an enemy flashes for a moment, also under steady fire")
{
    Named("raider")->FindChild("model")->Add<MeshRenderer>();
    TexturesManager::me->hit = {1, 0, 0, 1};
    EnemyAI& enemy = Spawn();
    const auto isRed = [&] {
        return enemy.model->Get<MeshRenderer>()->OwnMaterial().GetColour("_AlbedoColor") == TexturesManager::me->hit;
    };
    enemy.SetDamage(1, nullptr, HitType::normal);
    Run(0.2f);
    CHECK(isRed());
    // This hit comes while the flash is on and must not prolong it, or steady fire would leave the
    // enemy red all the time.
    enemy.SetDamage(1, nullptr, HitType::normal);
    Run(0.1f);
    CHECK_FALSE(isRed());
    enemy.SetDamage(1, nullptr, HitType::normal);
    CHECK(isRed());
}

TEST_CASE_FIXTURE(Battlefield, "a super boss never dies")
{
    EnemyAI& enemy = Spawn(superBoss);
    enemy.SetDamage(1e6f, nullptr, HitType::crit);
    CHECK(enemy._hp == 1);
    CHECK_FALSE(enemy.b_iAmDead);
}
