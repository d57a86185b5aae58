/*
 * Sends single shots across a small battlefield and reads from the hit points what they did. A
 * test places its enemies, takes a copy of the shot, changes the fields it is about, aims it and
 * only then lets time run. Enemies start with 200 hit points and no armour, so what is missing
 * from 200 is the damage done. A removed enemy may come back as the next one spawned, which is why
 * tests with several cases clear the field in between.
 */
#include <doctest/doctest.h>

#include "units/battlefield.h"
#include "units/enemies/EnemyShield.h"
#include "units/shots/BulletAI.h"

using namespace engine;
using namespace MyGame;

namespace {

struct Range : Battlefield {
    // Twenty units from the origin, where most first targets stand. At 35 units a second a plain
    // shot needs a little under 0.6 seconds.
    TankAI& role = Role({-20, 0, 0});

    // An enemy that stands still.
    EnemyAI& Target(Vec3 place)
    {
        EnemyAI& enemy = Spawn();
        // Without waypoints it has nowhere to go, and without armour a shot of 10 takes exactly
        // 10.
        enemy.waypoints = {};
        enemy._defenWL = 0;
        enemy.object->SetPosition(place);
        return enemy;
    }

    // A shot of 10 damage, still to be sent off.
    BulletAI& Shot()
    {
        Object& object = Named("shot")->CopyAt(role.object->Position() + GameManager::fixY);
        BulletAI& shot = *object.Get<BulletAI>();
        // Set before the copy becomes active. Tests change further fields afterwards, but before
        // they aim it.
        shot.b_damageWL = 10;
        object.SetActive(true);
        return shot;
    }
    void Fire(BulletAI& shot, EnemyAI& enemy) { shot.SetTarget(enemy.object, 10, 0, 0, role.object); }
};

}  // namespace

TEST_CASE_FIXTURE(Range, "a shot flies to where its target stood, hits once and is gone")
{
    EnemyAI& enemy = Target({0, 0, 0});
    // A Ref, because it turns empty when the shot is gone. A plain reference would dangle by the
    // last check.
    const Ref<BulletAI> shot = Shot();
    Fire(*shot, enemy);
    Run(0.5f);  // 17.5 of 20 units
    CHECK(enemy._hp == 200);
    // The share applies to 1 + 2.5, so the position may be off by about 0.07.
    CHECK(shot->object->Position().x == doctest::Approx(-2.5f).epsilon(0.02));
    Run(0.5f);
    CHECK(enemy._hp == 190);
    CHECK_FALSE(shot);
}

TEST_CASE_FIXTURE(Range, "missiles rise and come down, drops come from above")
{
    struct {
        bool b_missile;
        MoveKind moveID;
        float highest;
    } cases[] = {{true, MoveKind::straight, 5}, {false, MoveKind::drop, 7}};
    for (const auto& [b_missile, moveID, highest] : cases) {
        EnemyAI& enemy = Target({0, -6.74f, 0});
        const Ref<BulletAI> shot = Shot();
        shot->b_isMissile = b_missile;
        shot->moveID = moveID;
        Fire(*shot, enemy);
        float top = shot->object->Position().y, steepest = 0, nose = 0;
        for (int i = 0; i < 100 && shot; ++i) {
            Run(stepLength);
            // The shot may end within this very step. Then top, steepest and nose keep what they
            // had in the last frame it was seen.
            if (!shot) break;
            top = std::max(top, shot->object->Position().y);
            nose = shot->object->Forward().y;
            steepest = std::max(steepest, nose);
        }
        // More than 2 for the missile and more than 4 for the drop.
        CHECK(top > highest - 3);
        if (b_missile) CHECK(steepest > 0.2f);
        // The last direction seen points clearly downwards, so both come in from above.
        CHECK(nose < -0.4f);
        CHECK_FALSE(shot);
        CHECK(enemy._hp == 190);
        enemy.ClearAndRemoveMe();
    }
}

TEST_CASE_FIXTURE(Range, "a blast does all around it the damage of the first hit")
{
    EnemyAI* enemies[] = {&Target({0, 0, 0}), &Target({4, 0, 0}), &Target({9, 0, 0})};
    // This armour would weaken a blow reckoned for this enemy alone. That it loses 10 all the same
    // shows that the blast hands on the result of the first hit.
    enemies[1]->_defenWL = 1000;
    BulletAI& shot = Shot();
    shot.atkID = HitKind::blast;
    Fire(shot, *enemies[0]);
    Run(1);
    CHECK(enemies[0]->_hp == 190);
    CHECK(enemies[1]->_hp == 190);
    CHECK(enemies[2]->_hp == 200);  // out of reach
}

TEST_CASE_FIXTURE(Range, "bounces go on to the nearest ones and grow weaker")
{
    // Not in order of distance, so the chain must choose by nearness and not by age: it goes to 0,
    // 2 and then 4.
    EnemyAI* enemies[] = {&Target({0, 0, 0}), &Target({4, 0, 0}), &Target({2, 0, 0}), &Target({6, 0, 0})};
    BulletAI& shot = Shot();
    shot.pingpongTrue = true;
    Fire(shot, *enemies[0]);
    Run(1);
    CHECK(enemies[0]->_hp == doctest::Approx(190));
    // Each bounce does 0.8 of the one before: 10, 8, 6.4. After three hits the chain ends, and the
    // enemy at 6 is spared.
    CHECK(enemies[2]->_hp == doctest::Approx(192));
    CHECK(enemies[1]->_hp == doctest::Approx(193.6));
    CHECK(enemies[3]->_hp == doctest::Approx(200));
}

TEST_CASE_FIXTURE(Range, "a shot never hits the next life of its target")
{
    for (const bool b_missile : {false, true}) {
        EnemyAI& enemy = Target({0, 0, 0});
        BulletAI& shot = Shot();
        shot.b_isMissile = b_missile;
        Fire(shot, enemy);
        // The shot is in the air at this moment and still aimed at this object.
        enemy.ClearAndRemoveMe();
        EnemyAI& next = Target({0, 0, 0});
        // Were the object not used again, the test would prove nothing.
        REQUIRE(&next == &enemy);
        Run(2);
        CHECK(next._hp == 200);
        next.ClearAndRemoveMe();
    }
}

TEST_CASE_FIXTURE(Range, "each hit that is not critical makes the next critical one likelier")
{
    EnemyAI& enemy = Target({0, 0, 0});
    int crits = 0;
    for (int i = 0; i < 6; ++i) {
        // Full again before each shot, so that 180 means a critical hit, 10 doubled, and 190 a
        // plain one.
        enemy._hp = 200;
        BulletAI& shot = Shot();
        shot._crit = 0.5f;
        shot._critDamageP = 2;
        Fire(shot, enemy);
        Run(1);
        crits += enemy._hp == 180;
        // A miss adds the chance of 50 to the heap and a critical hit empties it. After one miss
        // 50 + 50 makes 100, so the next shot is certain and the heap never stands at 100.
        CHECK(role._heapCritInt == (enemy._hp == 180 ? 0 : 50));
    }
    CHECK(crits >= 3);  // never two misses in a row
}

TEST_CASE_FIXTURE(Range, "a shield ends the shots of the bench while its bearer lives")
{
    struct {
        MyGame::Place place;
        bool b_bearerLives;
        float left;
    } cases[] = {
        {MyGame::Place::Table, true, 200}, {MyGame::Place::Ground, true, 190}, {MyGame::Place::Table, false, 190}};
    for (const auto& [place, b_bearerLives, left] : cases) {
        EnemyAI& enemy = Target({0, 0, 0});
        // The bearer stands 20 units aside, so that only its shield is in the line of fire.
        EnemyAI& bearer = Target({-8, 0, 20});
        Object& shield = Object::Create("shield");
        shield.SetParent(&*bearer.object);
        shield.SetPosition({-8, 0, 0});
        shield.Add<EnemyShield>();
        shield.Add<BoxCollider>().b_trigger = true;
        shield.Get<BoxCollider>()->size = {2, 4, 4};
        if (!b_bearerLives) bearer.SetDamage(1000, nullptr, HitType::normal);

        role.myPlace = place;
        BulletAI& shot = Shot();
        Fire(shot, enemy);
        Run(1);
        CHECK(enemy._hp == left);
        // Goes before its bearer, which may serve again as an enemy in the next case and must not
        // bring an old shield along.
        shield.Destroy();
        enemy.ClearAndRemoveMe();
        if (b_bearerLives) bearer.ClearAndRemoveMe();
    }
}

// Armour 60 halves the 40 to 20. Raised by 2 it counts as 60 * 3 = 180 and lets a quarter through,
// 10. The other kind of damage, 20, takes no notice of this armour.
TEST_CASE_FIXTURE(Range, "an enemy's shot hurts the role it was meant for, by the role's armour")
{
    struct {
        ZhuDamage kind;
        float armour, more, left;
    } cases[] = {{ZhuDamage::WuLi, 0, 0, 60},
                 {ZhuDamage::WuLi, 60, 0, 80},
                 {ZhuDamage::WuLi, 60, 2, 90},
                 {ZhuDamage::YuanSu, 60, 2, 80}};
    EnemyAI& enemy = Target({0, 0, 0});
    enemy._damageWL = 40;
    enemy._damageYS = 20;
    for (const auto& [kind, armour, more, left] : cases) {
        enemy.zhuDamage = kind;
        role._hp = 100;
        role._defenWL = armour;
        role._upDefenWLP = more;
        BulletAI& shot = Shot();
        shot.atkID = HitKind::aimedAt;
        // The harm follows the sender's own damage for its kind, not the 10 that Shot has set.
        shot.SetTarget(role.object, 1, 0, 0, enemy.object);
        Run(1);
        CHECK(role._hp == doctest::Approx(left));
    }
}

TEST_CASE_FIXTURE(Range, "a bouncing shot starts its chain also where its target has fallen")
{
    EnemyAI &first = Target({0, 0, 0}), &second = Target({2, 0, 0}), &third = Target({4, 0, 0});
    BulletAI& shot = Shot();
    shot.atkID = HitKind::bounce;
    Fire(shot, first);
    // Falls while the shot is on its way. The lost hit still counts as the first of the chain, so
    // the next ones get 8 and 6.4 and not 10 and 8.
    first.SetDamage(1000, nullptr, HitType::normal);
    Run(1);
    CHECK(second._hp == doctest::Approx(192));
    CHECK(third._hp == doctest::Approx(193.6));
}

TEST_CASE_FIXTURE(Range, "a shot that gets nowhere is taken away")
{
    ExpectTrouble("已强制删除");  // "removed"
    for (const bool b_missile : {false, true}) {
        const Ref<BulletAI> shot = Shot();
        shot->b_isMissile = b_missile;
        // Without speed it can never arrive. It is still there after 3 seconds and gone after 6,
        // so the time limit lies in between.
        shot->_speed = 0;
        Fire(*shot, Target({0, 0, 0}));
        Run(3);
        CHECK(shot);
        Run(3);
        CHECK_FALSE(shot);
    }
}
