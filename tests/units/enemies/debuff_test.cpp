#include <doctest/doctest.h>

#include "units/battlefield.h"
#include "units/shots/BulletAI.h"

using namespace engine;
using namespace MyGame;

namespace {

struct Sufferers : Battlefield {
    TankAI& role = Role({-20, 0, 0});

    // Stands still at 1000 hit points, without armour.
    EnemyAI& Target(Vec3 place = {0, 0, 0}, int line = plain)
    {
        EnemyAI& enemy = Spawn(line);
        enemy.waypoints = {};
        enemy._defenWL = enemy._defenYS = 0;
        enemy._hp = enemy._allhp = 1000;
        enemy.object->SetPosition(place);
        return enemy;
    }
    static float Lost(const EnemyAI& enemy) { return enemy._allhp - enemy._hp; }

    // A shot of 10 damage, which lands at once.
    void Fire(EnemyAI& enemy, const std::function<void(BulletAI&)>& load)
    {
        Object& object = Named("shot")->CopyAt(enemy.hitPosition->Position() + GameManager::fixY);
        object.SetActive(true);
        BulletAI& shot = *object.Get<BulletAI>();
        shot.b_damageWL = 10;
        load(shot);
        shot.SetTarget(enemy.object, 10, 0, 0, role.object);
        Run(0.04f);
    }
};

// What SetSlow is called with.
struct Slow {
    float factor;
    bool b_freezes = false;
};
constexpr Slow slow{0.5f}, weakSlow{0.7f}, net{0.02f}, hold{0.03f}, stun{0}, freeze{0.01f, true};

}  // namespace

// ---- slower, held, thrown about

TEST_CASE_FIXTURE(Sufferers, "one thing slows an enemy at a time: the stronger one, or the one that lasts")
{
    struct {
        Slow first, second;  // for 2 seconds, and a second later for 3
        float speed, left;   // then
    } cases[] = {
        {slow, weakSlow, 0.5f, 3}, {weakSlow, slow, 0.5f, 3}, {net, slow, 0.02f, 3},      {slow, stun, 0, 3},
        {stun, slow, 0, 1},        {stun, hold, 0, 1},        {stun, stun, 0, 3},         {stun, freeze, 0.01f, 3},
        {freeze, stun, 0.01f, 1},  {freeze, net, 0.01f, 1},   {freeze, freeze, 0.01f, 3}, {{1}, {1.5f}, 1, 0},
    };
    for (const auto& [first, second, speed, left] : cases) {
        CAPTURE(first.factor);
        CAPTURE(second.factor);
        EnemyAI& enemy = Target();
        enemy.SetSlow(first.factor, 2, first.b_freezes);
        Run(1);
        enemy.SetSlow(second.factor, 3, second.b_freezes);
        CHECK(enemy._speed == doctest::Approx(speed * enemy._saveSpeed));
        Run(std::max(left - 0.1f, 0.f));
        CHECK(enemy.b_slowStart == (left > 0));
        Run(0.2f);
        CHECK_FALSE((enemy.b_slowStart || enemy.b_stunStart || enemy.b_freezStart));
        CHECK(enemy._speed == enemy._saveSpeed);
        enemy.ClearAndRemoveMe();
    }
}

TEST_CASE_FIXTURE(Sufferers, "a held enemy stays where it is and goes on afterwards; a rooted one fights")
{
    for (const Slow& kind : {net, hold, stun, freeze}) {
        EnemyAI& enemy = Spawn();
        Run(0.5f);
        const Vec3 place = enemy.object->Position();
        enemy.SetSlow(kind.factor, 1, kind.b_freezes);
        Run(0.9f);
        CHECK(enemy.object->Position() == place);
        Run(0.5f);
        CHECK(glm::distance(enemy.object->Position(), place) > 1);
        enemy.ClearAndRemoveMe();
    }

    EnemyAI& enemy = Spawn();
    enemy.Call_Debuff_DoNotMove(1);
    Run(0.9f);
    CHECK(glm::length(enemy.object->Position()) < 0.05f);
    Run(0.5f);
    CHECK(enemy._speed == enemy._saveSpeed);
}

TEST_CASE_FIXTURE(Sufferers, "bosses bear it half as long, and not at all while they cast")
{
    EnemyAI& boss = Target();
    boss.thisIsBoss = true;
    boss.SetSlow(0.5f, 4, false);
    boss.Call_DeBuff_DownDefenWL(0.5f, 4, "test");
    Run(2.1f);
    CHECK_FALSE(boss.b_slowStart);
    CHECK(boss._downDefenWL == 0);

    boss.b_wudi = true;
    boss.SetSlow(0, 4, false);
    boss.SetFlying();
    boss.Call_DeBuff_Burning(10, 4, 0, -1);
    CHECK_FALSE((boss.b_stunStart || boss.b_flyStart || boss.b_burningStart));
}

TEST_CASE_FIXTURE(Sufferers, "enemies are thrown up, pushed away and sent back to their start")
{
    EnemyAI& enemy = Spawn();
    enemy.SetFlying();
    Run(0.4f);
    CHECK(enemy.hitPosition->Position().y == doctest::Approx(5));
    CHECK(enemy.object->Position().x == 0);
    Run(1);
    enemy.SetFlying();  // again, before it has landed
    Run(2.2f);
    CHECK(enemy.object->Position().y == doctest::Approx(0));
    CHECK(enemy.object->Position().x > 1);  // it walks on

    const float before = enemy.object->Position().x;
    enemy.SetSlow(0, 9, false);
    enemy.Call_DeBuff_EnemyRoundPush(role.object, 3, 0.5f);
    Run(0.6f);
    CHECK(enemy.object->Position().x == doctest::Approx(before + 3));

    enemy.Call_DeBuff_ChuanSong();
    CHECK(glm::length(enemy.object->Position()) == 0);
    CHECK(enemy._speed == enemy._saveSpeed);
    CHECK_FALSE(enemy.b_stunStart);
}

TEST_CASE_FIXTURE(Sufferers, "resistances keep off slows and fire; a net takes the place of a stun")
{
    EnemyAI& enemy = Target();
    enemy._defenSlowP = 50;
    enemy.SetSlow(0.5f, 1, false);
    CHECK_FALSE(enemy.b_slowStart);
    enemy._defenSlowP = 150;
    enemy.SetSlow(0, 1, false);
    enemy.SetSlow(0.5f, 1, false);
    CHECK(enemy._speed == enemy._saveSpeed / 2);

    enemy._defenSlowP = 0;
    enemy.SetSlow(0, 9, false);
    enemy.thisIsBoss = true;
    enemy.Call_DeBuff_BuSha(4);
    enemy.thisIsBoss = false;
    CHECK_FALSE(enemy.b_stunStart);
    CHECK(enemy._slowDURATION == 1);

    enemy._defenBurningP = 1.4f;
    for (const float share : {0.9f, 0.2f}) enemy.Call_DeBuff_DownDefenBurningP(share, 3, "soaked");
    enemy.Call_DeBuff_Burning(100, 1, 0, -1);
    enemy.Buff_HpRecoverUp(5, 1);
    CHECK(enemy._hpRecover == 5);
    Run(5);
    CHECK(Lost(enemy) == 1);
    CHECK(enemy._defenBurningP == doctest::Approx(1.4));
    CHECK(enemy._hpRecover == 0);
}

// ---- again and again

TEST_CASE_FIXTURE(Sufferers, "fire hurts every real second; more fire makes it last, and stronger fire hurts more")
{
    EnemyAI& enemy = Target();
    enemy.Call_DeBuff_Burning(10, 4.6f, 50, -1);
    struct {
        float until, lost;
    } times[] = {{2.2f, 0}, {2.4f, 10}, {11.4f, 40}, {11.6f, 50}, {13.7f, 50}, {13.9f, 100}, {20, 100}};
    float now = 0;
    for (const auto& [until, lost] : times) {
        Run(until - std::exchange(now, until));
        CHECK(Lost(enemy) == lost);
        CHECK(enemy.b_burningStart == (until < 13.8f));
    }

    struct {
        float damage, seconds, lost;  // of the second fire, after three times of the first one
    } more[] = {{5, 9.2f, 30 + 8 * 10}, {5, 2.3f, 30 + 4 * 10}, {50, 9.2f, 30 + 8 * 50 + 500}};
    for (const auto& [damage, seconds, lost] : more) {
        enemy._hp = 1000;
        enemy.Call_DeBuff_Burning(10, 4.6f, 0, -1);
        Run(7);
        enemy.Call_DeBuff_Burning(damage, seconds, 500, -1);
        Run(30);
        CHECK(Lost(enemy) == lost);
    }

    enemy._hp = 1000;
    enemy.Call_DeBuff_Burning(10, 4.6f, 50, -1);
    enemy.Call_DeBuff_Burning(11, 4.6f, 0, -1);  // the burning ground
    Run(30);
    CHECK(Lost(enemy) == 5 * 11 + 50);
}

TEST_CASE_FIXTURE(Sufferers, "what comes over an enemy hurts by its armour, and kills")
{
    EnemyAI& enemy = Target();
    enemy._defenWL = enemy._defenYS = 150;
    struct {
        const char* what;
        std::function<void()> begin;
        const bool& flag;
        float each;
    } cases[] = {
        {"corrosion", [&] { enemy.Call_DeBuff_Corrosion(0.1f, 200, 1, -1); }, enemy.b_fushiStart, 50},
        {"limited", [&] { enemy.Call_DeBuff_Corrosion(0.1f, 20, 1, -1); }, enemy.b_fushiStart, 20},
        {"poison", [&] { enemy.Call_DeBuff_DU(0.5f, 1, 200, Wound::poison, -1, 0); }, enemy.b_du, 50},
        {"bleeding", [&] { enemy.Call_DeBuff_DU(0.5f, 1, 200, Wound::bleeding, -1, 0); }, enemy.b_bleedStart, 50},
    };
    for (const auto& [what, begin, flag, each] : cases) {
        CAPTURE(what);
        enemy._hp = 1000;
        begin();
        CHECK(flag);
        Run(5);
        CHECK(Lost(enemy) == doctest::Approx(each));
        CHECK_FALSE(flag);
    }

    enemy._hp = 60;
    enemy.Call_DeBuff_TimeSetDamage(100, 3, -1);
    CHECK(enemy._hp == doctest::Approx(10));  // the first time comes at once
    Run(2.4f);
    CHECK(enemy.b_iAmDead);
    CHECK(EnemyOpen::_enemyLife == 0);
}

// ---- weaker for a while

TEST_CASE_FIXTURE(Sufferers, "cuts of one name don't add up, those of several do, and each is given back")
{
    EnemyAI& enemy = Target();
    enemy._defenYS = 100;
    enemy.Call_DeBuff_DownDefenYS(0.6f, 2, "one");
    enemy.Call_DeBuff_DownDefenYS(0.3f, 9, "one");
    CHECK(enemy.TrueDefen(false) == doctest::Approx(40));
    enemy.Call_DeBuff_DownDefenYS(0.6f, 4, "other");
    CHECK(enemy.TrueDefen(false) == 0);
    Run(2.1f);
    CHECK(enemy.TrueDefen(false) == doctest::Approx(60));
    Run(2);
    CHECK(enemy.TrueDefen(false) == doctest::Approx(100));

    enemy.Call_DeBuff_DownDamage(0.4f, 2);
    enemy.Call_DeBuff_LoseEye(0.3f, 2);
    enemy.Call_DeBuff_Silent(1);
    Run(0.9f);
    enemy.Call_DeBuff_Silent(1);
    Run(0.9f);
    CHECK(enemy._damageWL == doctest::Approx(0.6));
    CHECK(enemy._upHitRateP == doctest::Approx(-0.3));
    CHECK(enemy.silent);
    Run(0.3f);
    CHECK(enemy._damageWL == 1);
    CHECK(enemy._upHitRateP == 0);
    CHECK_FALSE(enemy.silent);
}

// ---- marks and ends

TEST_CASE_FIXTURE(Sufferers, "a mark blows up once something holds its bearer, ice when it thaws")
{
    EnemyAI &enemy = Target(), &near = Target({2, 0, 0}), &far = Target({6, 0, 0});
    enemy.Call_DeBuff_KaiTangYJ(300, 20);
    enemy.SetSlow(0.5f, 1, false);
    CHECK(Lost(near) == 0);
    enemy.SetSlow(0, 1, false);
    CHECK(Lost(enemy) == 300);
    CHECK(Lost(near) == 300);
    CHECK(Lost(far) == 0);
    enemy.SetSlow(0, 2, false);
    CHECK(Lost(near) == 300);

    enemy.Call_Debuff_LianHuanBaoSet(100);
    enemy.SetSlow(0.01f, 1, true);
    Run(1.5f);
    CHECK(Lost(enemy) == 300);
    CHECK(Lost(near) == 400);
    CHECK(Lost(far) == 100);
}

TEST_CASE_FIXTURE(Sufferers, "an execution passes every shield, but spares the super boss")
{
    EnemyAI &enemy = Target(), &superBoss = Target({0, 0, 0}, Battlefield::superBoss);
    enemy._blockCount = 5;
    enemy._offsetDefen = 0.5f;
    for (EnemyAI* one : {&enemy, &superBoss}) one->DeBuff_Thunder(100, 150, role);
    CHECK(enemy.b_iAmDead);
    CHECK(Lost(superBoss) == 0);
}

// ---- what shots leave behind

TEST_CASE_FIXTURE(Sufferers, "a shot leaves behind what its role has given it, in real seconds")
{
    const auto speed = [](const EnemyAI& enemy) { return enemy._speed / enemy._saveSpeed; };
    const auto fire = [](const EnemyAI& enemy) { return float(enemy.b_burningStart); };
    const auto aim = [](const EnemyAI& enemy) { return enemy._upHitRateP; };
    struct {
        const char* what;
        std::function<void(BulletAI&)> load;
        std::function<float(const EnemyAI&)> read;
        float value, seconds;  // the game's
    } cases[] = {
        {"slow", [](BulletAI& shot) { shot._slowPercent = 0.5f, shot._slowTime = 1; }, speed, 0.5f, 2.3f},
        {"slow role", [](BulletAI& shot) { shot._talentBuff_slow = 0.3f; }, speed, 0.7f, 4},
        {"its slow shot",
         [](BulletAI& shot) { shot._talentBuff_slow = 0.3f, shot._slowPercent = 0.5f, shot._slowTime = 9; }, speed,
         0.5f, 4},
        {"longer stun", [](BulletAI& shot) { shot._slowPercent = 0, shot._slowTime = 1, shot._buff_deBuffUp = 0.5f; },
         speed, 0, 3.45f},
        {"fire", [](BulletAI& shot) { shot._burningDamage = 1, shot._burningTime = 1; }, fire, 1, 6.9f},
        {"blind", [](BulletAI& shot) { shot.debuff_loseEye_Per = 0.3f, shot.debuff_loseEye_Dron = 1; }, aim, -0.3f,
         2.3f},
        {"nothing", [](BulletAI&) {}, speed, 1, 0},
    };
    for (const auto& [what, load, read, value, seconds] : cases) {
        CAPTURE(what);
        EnemyAI& enemy = Target();
        const float before = read(enemy);
        Fire(enemy, load);
        CHECK(read(enemy) == doctest::Approx(value));
        Run(std::max(seconds - 0.2f, 0.f));
        CHECK(read(enemy) == doctest::Approx(value));
        Run(0.3f);
        CHECK(read(enemy) == before);
        enemy.ClearAndRemoveMe();
    }
}

TEST_CASE_FIXTURE(Sufferers, "assassins finish off the weak, others hit them critically")
{
    struct {
        std::function<void(BulletAI&)> load;
        float left, lost;
    } cases[] = {
        {[](BulletAI& shot) { shot._buff_sunsha_Per10F = 4; }, 300, 50},
        {[](BulletAI& shot) { shot._buff_sunsha_Per10F = 4; }, 310, 10},
        {[](BulletAI& shot) { shot.zheFenDamageTrue = true, shot.buff_zhenFenAddCritDmgP = 1.5f; }, 300, 30},
        {[](BulletAI& shot) { shot.zheFenDamageTrue = true, shot.buff_zhenFenAddCritDmgP = 1.5f; }, 310, 10},
    };
    role._buff_sunsha_Per10F = 4;
    for (const auto& [load, left, lost] : cases) {
        EnemyAI& enemy = Target();
        enemy._hp = left;
        Fire(enemy, load);
        CHECK(enemy._hp == doctest::Approx(left - lost));
        enemy.ClearAndRemoveMe();
    }
}

// ---- the next life

TEST_CASE_FIXTURE(Sufferers, "nothing that befell an enemy reaches its next life")
{
    EnemyAI& enemy = Target();
    enemy.SetSlow(0.01f, 9, true);
    enemy.SetFlying();
    enemy.Call_DeBuff_EnemyRoundPush(role.object, 3, 0.5f);
    enemy.Call_DeBuff_Burning(10, 9, 100, -1);
    enemy.Call_DeBuff_DownDamage(0.5f, 2);
    enemy.Call_DeBuff_Silent(2);
    enemy.Call_DeBuff_KaiTangYJ(100, 2);
    enemy._freezLianHuanBaoDMG = 100;
    Run(0.2f);
    enemy.ClearAndRemoveMe();

    EnemyAI& next = Spawn();
    REQUIRE(&next == &enemy);
    CHECK(next.model->LocalRotation() == engine::noTurn);
    next.waypoints = {};
    CHECK(next._speed == next._saveSpeed);
    Run(20);
    CHECK(next._hp == next._allhp);
    CHECK(next._damageWL == 1);
    CHECK(glm::length(next.object->Position()) == 0);
    CHECK(glm::length(next.model->LocalPosition()) == 0);
}
