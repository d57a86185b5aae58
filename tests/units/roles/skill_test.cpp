#include <algorithm>

#include "battle/effects/EffectSetRangeDamage.h"
#include "battle/effects/Mine.h"
#include "battle/effects/RobotAI.h"
#include "battle/field/GetWaypointManager.h"
#include "data/Talents.h"
#include "units/role_world.h"

using namespace MyGame;
using doctest::Approx;
using engine::Vec3;

namespace {

// A role whose only skill is always on and has one effect.
struct SkilledWorld : RoleWorld {
    TankAI& PlaceWith(PassiveSkillDataClass effect, float duration = 99)
    {
        role.trigger1_ID = 1;
        passives = {{}, effect};
        skills[1] = {.triggerIs = TriggerIs::always, .target = MyGame::Target::me, .pID1 = 1, .pID1duration = duration};
        TankAI& placed = Place();
        RunBattle(0.2f);
        return placed;
    }
};

}  // namespace

// ---- what the effects of skills do

TEST_CASE("effects of skills change the role that uses them")
{
    const auto taken = [](TankAI& role) {  // by a hit of 40
        const float before = role._hp;
        role.SetDamage(40, false, 100, false);
        return before - role._hp;
    };
    struct {
        int mode;
        float value;
        int count;
        float (*read)(TankAI&);
        float expected;  // for a role of 50 damage and 100 hit points
    } cases[] = {
        {14, 0.2f, 0, [](TankAI& role) { return role._upDefenWLP + role._upDefenYSP; }, 0.4f},
        {67, 0.2f, 0, [](TankAI& role) { return role._upDefenWLP + role._upDefenYSP; }, 0.2f},
        {15, 0.3f, 0, [](TankAI& role) { return role.GetAllDamage(); }, 65},
        {6, 0.1f, 3, [](TankAI& role) { return role.GetAllDamage(); }, 58},
        {16, 1, 0, [](TankAI& role) { return GameManager::GetRateTime(role); }, 0.5f},
        {17, 0.3f, 0, [](TankAI& role) { return role._crit; }, 0.3f},
        {21, 0.5f, 0, [](TankAI& role) { return role._allhp; }, 150},
        {18, 0.5f, 0, [](TankAI& role) { return role.Get<engine::SphereCollider>()->radius; }, 15},
        {22, 0.3f, 0, taken, 10},
        {19, 0, 0, taken, 0},
        {78, 1, 0, taken, 0},
        {101, 0, 2, [](TankAI& role) { return float(role._attackMeCount); }, 4},
        {54, 0, 2, [](TankAI& role) { return float(role._buff_breakBlock); }, 2},
        {25, 0.5f, 0, [](TankAI& role) { return role._BoomRangeUp(); }, 0.5f},
        {999, 1, 1, [](TankAI& role) { return role.GetAllDamage(); }, 50},
    };
    for (const auto& [mode, value, count, read, expected] : cases) {
        CAPTURE(mode);
        SkilledWorld world;
        TankAI& role = world.PlaceWith({._typeID = mode, ._float = value, ._int = count});
        CHECK(read(role) == Approx(expected));
        role.GetSetAtt();  // neither lost nor doubled
        world.RunBattle(0.2f);
        CHECK(read(role) == Approx(expected));
    }
}

TEST_CASE("effects of skills reach the enemies that are hit")
{
    struct {
        int mode;
        float value;
        int count;
        float duration;
        float (*read)(const EnemyAI&);
        float expected;
    } cases[] = {
        {13, 0.98f, 0, 2, [](const EnemyAI& enemy) { return enemy._speed; }, 0.05f},
        {3, 0, 0, 2, [](const EnemyAI& enemy) { return enemy._speed; }, 0},
        {9, 2, 7, 0, RoleWorld::Lost, 107},
        {65, 0.5f, 0, 0, RoleWorld::Lost, 50},
        {8, 3, 0, 0, RoleWorld::Lost, 150},
        {42, 0.5f, 0, 4, [](const EnemyAI& enemy) { return enemy._downDefenYS; }, 0.5f},
    };
    for (const auto& [mode, value, count, duration, read, expected] : cases) {
        CAPTURE(mode);
        RoleWorld world;
        world.role.trigger1_ID = 1;
        world.passives = {{}, {._typeID = mode, ._float = value, ._int = count}};
        world.skills[1] = {.triggerIs = TriggerIs::timeEvery,
                           ._tiFloat = 0.1f,
                           .target = MyGame::Target::firstEnemy,
                           .pID1 = 1,
                           .pID1duration = duration,
                           .noAni = true};
        world.weapon.ratetime = "30";
        EnemyAI& target = world.Target({0, 0, 3});
        target._saveSpeed = target._speed = 1;
        const float before = read(target);
        world.Place();
        for (int frame = 0; frame < 60 && read(target) == before; ++frame) world.RunBattle(1 / 60.f);
        CHECK(read(target) == Approx(expected));
    }
}

TEST_CASE_FIXTURE(SkilledWorld, "effects grow with skill damage and last longer with the trait for it")
{
    save.dataTalent3Select1 = TableRef(std::vector<TraitsDataClass>{{}, {._skillD = 23, ._float = 0.5f}});
    save.dic_ChKey_BattleSkill[1] = {1};
    CHECK(PlaceWith({._typeID = 14, ._float = 0.2f, .b_getSkillDmg = true})._upDefenWLP == Approx(0.3f));
    CHECK(PlaceWith({._typeID = 14, ._float = -0.2f, .b_getSkillDmg = true})._upDefenWLP == Approx(-0.1f));
}

// ---- buffs

TEST_CASE_FIXTURE(RoleWorld, "a buff ends by itself; one of the same name waits for that, others add up")
{
    TankAI& role = Place();
    role.Call_Buff_UpCrit(0.1f, 4, "one");
    role.Call_Buff_UpCrit(0.5f, 9, "one");
    Run(2);
    role.Call_Buff_UpCrit(0.2f, 4, "two");
    SaveManager::gamePause = true;
    Run(20);  // a pause takes nothing from them
    SaveManager::gamePause = false;
    CHECK(role._crit == Approx(0.3f));
    Run(2.1f);
    CHECK(role._crit == Approx(0.2f));
    role.Call_Buff_UpCrit(0.1f, 99 * realSecond, "one");
    Run(300);
    CHECK(role._crit == Approx(0.1f));
    role.GetSetAtt();
    CHECK(role._crit == 0);
}

TEST_CASE_FIXTURE(RoleWorld, "buffs for good add up; damage buffs count real seconds, and heals always end")
{
    TankAI& role = Place();
    RunBattle(0.2f);
    for (int twice = 0; twice < 2; ++twice) role.Call_Buff_UpSkillDmg(0.1f, 99, "one");
    role.Call_Buff_UpRange(0.5f, 99, "range");
    role.Call_Buff_UpHPRecover(0.25f, 99 * realSecond, "heal");
    role._hp = 10;
    Run(240);
    CHECK(role._upSkillDmgP == Approx(0.2f));
    CHECK(role._radiusSave == 15);
    CHECK(role._hp == 10 + 227 * 0.25f);
    role.GetSetAtt();
    CHECK(role._upSkillDmgP == 0);
    CHECK(role._radiusSave == 10);

    for (const float scale : {1.f, realSecond}) {
        engine::SetTimeScale(scale);
        role.Call_Buff_UpDamage(0.5f, 3, "damage");
        Run(2.8f * scale);
        CHECK(role._upDamageP == 0.5f);
        Run(0.4f * scale);
        CHECK(role._upDamageP == 0);
    }
}

TEST_CASE_FIXTURE(RoleWorld, "the range of an always-on skill lets a timed buff of its name in, and outlasts it")
{
    constexpr int range = 18;
    role.trigger1_ID = 1;
    passives[1] = {._typeID = range, ._float = 0.5f};
    skills[1] = {.triggerIs = TriggerIs::always, .target = MyGame::Target::me, .atkMode = AttackMode::one, .pID1 = 1};
    TankAI& placed = Place();
    RunBattle(0.2f);
    const float& radius = placed.Get<engine::SphereCollider>()->radius;
    placed.Call_Buff_UpRange(1, 1, "buff_rangeUp1");
    placed.Call_Buff_UpRange(0.5f, 3, "another");
    CHECK(radius == 15 * 2.5f);
    Run(2);
    CHECK(radius == 15 * 1.5f);
    Run(2);
    CHECK(radius == 15);
}

TEST_CASE_FIXTURE(RoleWorld, "a skill whose blow falls into a pause leaves nothing to the plain attacks")
{
    constexpr int stun = 3;
    role.trigger1_ID = 1;
    passives[1] = {._typeID = stun};
    skills[1] = {.triggerIs = TriggerIs::timeEvery, ._tiFloat = 20, .pID1 = 1, .pID1duration = 5};
    TankAI& placed = Place();
    EnemyAI& target = Target({0, 0, 5});
    target._saveSpeed = 0;
    RunBattle(27);  // the first stun is over
    SaveManager::gamePause = true;
    placed.TriggerSkill();
    SaveManager::gamePause = false;

    const float before = Lost(target);
    RunBattle(4);
    CHECK(Lost(target) > before);
    CHECK_FALSE(target.b_stunStart);
}

TEST_CASE_FIXTURE(RoleWorld, "each kind of buff takes back what it gave")
{
    TankAI& role = Place();
    RunBattle(0.2f);
    role._dodge = 0.2f;

    role.Call_Buff_UpDamage(0.5f, 6.5f, "damage");
    role.Call_Buff_UpDefen(0.5f, 3, 0, "both kinds of defence");
    role.Call_Buff_UpDodge(0.5f, 3, 1);
    role.Call_Buff_UpHp(1, 3, 1);
    role.Call_Buff_WuDi(3, 1);
    role.Call_Buff_WuDi(6, 2);
    CHECK(role._dodge == Approx(0.3f));
    role._dodge = 0.1f;  // something else has changed it meanwhile
    role.SetHeal(1000);
    CHECK(role._hp == 200);
    Run(3.1f);
    CHECK(role._dodge == Approx(0));
    CHECK((role._upDefenWLP == 0 && role._upDefenYSP == 0));
    CHECK(role._hp == 100);
    CHECK(role._upDamageP == 0.5f);
    role.SetDamage(10, false, 100, false);
    CHECK(role._hp == 100);
    Run(3.8f);
    CHECK(role._upDamageP == 0);
    role.SetDamage(10, false, 100, false);
    CHECK(role._hp == 90);
}

TEST_CASE_FIXTURE(RoleWorld, "a shield is gone with its last point, a heal comes once a second")
{
    TankAI& role = Place();
    RunBattle(0.2f);
    role.Call_Buff_ShieldAll(30, 100, "shield");
    role.SetDamage(20, false, 100, false);
    CHECK(role._hp == 100);
    role.SetDamage(20, false, 100, false);
    CHECK(role._hp == 90);
    role.SetDamage(20, false, 100, false);
    CHECK(role._hp == 70);

    role.Call_Buff_UpHPRecover(2, 2.5f, "two");
    role.Call_Buff_UpHPRecover(1, 3.5f, "four");
    CHECK(role._hp == 73);
    role.GetSetAtt();  // heals go on
    role._hp = 73;
    Run(10);
    CHECK(role._hp == 78);

    for (int time = 0; time < 2; ++time) {
        role.Call_Buff_ShieldAll(30, 5, "shield");
        Run(1);
        CHECK(role.object->FindChild("ef_buff_shield (Copy)")->IsActive());
        role.SetDamage(30, false, 100, false);
        Run(5);
    }

    role.SetBattleStar(5);  // which makes it larger, and the shield with it
    role.Call_Buff_ShieldAll(30, 5, "shield");
    CHECK(role.object->FindChild("ef_buff_shield (Copy)")->LocalScale() == role.model->LocalScale());
}

TEST_CASE_FIXTURE(RoleWorld, "buffs by attacks count the blows")
{
    TankAI& role = Place();
    role.Call_Buff_UpCountDamage(7, 2, "two");
    Target({0, 0, 3});
    RunBattle(0.5f);
    CHECK(role._damageWLAdd == 7);
    RunBattle(1);
    CHECK(role._damageWLAdd == 0);
}

TEST_CASE_FIXTURE(RoleWorld, "stacks grow while there are enemies, and fall faster without")
{
    role.trigger1_ID = 1;
    passives = {{}, {._typeID = 27, ._float = 0.05f, ._int = 3}};
    skills[1] = {.triggerIs = TriggerIs::always, .target = MyGame::Target::me, .pID1 = 1, .pID1duration = 99};
    TankAI& stacked = Place();
    EnemyAI& target = Target({0, 0, 3});
    RunBattle(50);
    CHECK(stacked._upDamageP == Approx(1));  // 20 are the most
    target.ClearAndRemoveMe();
    RunBattle(8.2f);
    CHECK(stacked._upDamageP == Approx(0.4f));
    RunBattle(8);
    CHECK(stacked._upDamageP == Approx(0));
}

TEST_CASE_FIXTURE(RoleWorld, "a forced taunt draws enemies away from others, for a while")
{
    TankAI& other = Place({0, 0, 6});
    std::vector<const EnemyAI*> enemies;
    for (float x : {-3.f, -1.f, 1.f, 3.f}) enemies.push_back(&Target({x, 0, 3}));
    RunBattle(0.3f);
    TankAI& tank = Place();
    RunBattle(0.3f);
    const auto held = [&](const TankAI& role) {
        const BodyBox body = role.Get<engine::BoxCollider>();
        return std::ranges::count_if(
            enemies, [&](const EnemyAI* enemy) { return !enemy->listTank.empty() && enemy->listTank.front() == body; });
    };
    CHECK(held(other) == 2);
    CHECK(held(tank) == 2);
    tank._tauntTime = 4;
    tank._tauntAddCount = 1;
    tank.Call_Buff_ForceTaunt();
    CHECK(held(tank) == 3);
    CHECK(held(other) == 0);
    Run(4.1f);
    CHECK(tank._attackMeCount == 2);
}

TEST_CASE_FIXTURE(RoleWorld, "a forced taunt reaches as far as the role's range")
{
    const EnemyAI& far = Target({0, 0, 9});
    TankAI &onBench = Place({0, 0, 0}, "Bench"), &tank = Place();
    RunBattle(0.3f);
    onBench.Call_Buff_ForceTaunt();
    CHECK(far.listTank.empty());
    tank.Call_Buff_ForceTaunt();
    CHECK(far.listTank.size() == 1);
}

// ---- debuffs

TEST_CASE("frozen and stunned roles do nothing, for whole seconds")
{
    for (const bool b_stun : {false, true}) {
        CAPTURE(b_stun);
        RoleWorld world;
        TankAI& role = world.Place();
        RoleWorld::RunBattle(0.2f);
        const EnemyAI& target = world.Target({0, 0, 3});
        if (b_stun)
            role.Call_DeBuff_Stun(4.9f);
        else
            role.Call_DeBuff_Frezz(4.9f, false);
        role.Call_DeBuff_Stun(30);  // one at a time
        RoleWorld::Run(3.9f);
        CHECK(RoleWorld::Lost(target) == 0);
        RoleWorld::Run(1);
        CHECK(RoleWorld::Lost(target) == 50);
        role.Call_DeBuff_Frezz(30, false);
        role.Call_DeBuff_LoseEye(1, 30);
        role.CleanDeBuff();
        RoleWorld::RunBattle(1.1f);
        CHECK(RoleWorld::Lost(target) == 100);
    }
}

TEST_CASE_FIXTURE(RoleWorld, "a stunned role uses no timed skill")
{
    constexpr int physicalDamage = 9;
    role.trigger2_ID = 1;
    passives = {{}, {._typeID = physicalDamage, ._float = 4}};
    skills[1] = {.triggerIs = TriggerIs::timeEvery, ._tiFloat = 1, .target = MyGame::Target::weaponTarget, .pID1 = 1};
    TankAI& stunned = Place();
    const EnemyAI& target = Target({0, 0, 5});
    RunBattle(0.2f);
    stunned.Call_DeBuff_Stun(99);
    const float before = Lost(target);
    Run(15);
    CHECK(Lost(target) == before);
}

TEST_CASE_FIXTURE(RoleWorld, "a skill that ice and a pick have cut short comes again, also without enemies")
{
    role.trigger1_ID = 1;
    role.b_isBuffRole = true;
    passives = {{}, {._typeID = 17, ._float = 0.3f}};
    skills[1] = {
        .triggerIs = TriggerIs::timeEvery, ._tiFloat = 3, .target = MyGame::Target::me, .pID1 = 1, .pID1duration = 1};
    TankAI& support = Place();
    const auto helps = [&] {
        for (int i = 0; i < 100 && support._crit == 0; ++i) Run(0.1f);
        return support._crit > 0;
    };
    CHECK(helps());
    support.Call_DeBuff_Frezz(30, false);
    support.GetSetAtt();
    CHECK(support._crit == 0);
    CHECK(helps());
}

TEST_CASE_FIXTURE(RoleWorld, "a blind role misses; blinded again it stays so for longer")
{
    TankAI& role = Place();
    const EnemyAI& target = Target({0, 0, 3});
    role.Call_DeBuff_LoseEye(1, 6);
    Run(4);
    role.Call_DeBuff_LoseEye(0, 1);
    Run(5.9f);
    CHECK(Lost(target) == 0);
    Run(3);
    CHECK(Lost(target) > 0);
}

// ---- shots that lead to others

TEST_CASE("bounces and chains of critical hits reach other enemies")
{
    struct {
        std::vector<PassiveSkillDataClass> effects;
        float crit;
        std::vector<float> lost;  // by three enemies in a row, for one attack
    } cases[] = {
        {{}, 0, {50, 0, 0}},
        {{{._typeID = 31}}, 0, {50, 40, 32}},
        {{{._typeID = 31}, {._typeID = 48}}, 0, {50, 50, 50}},
        {{{._typeID = 106, ._float = 0.5f}}, 1, {75, 0, 150}},  // two more shots, at the farthest
        {{{._typeID = 105, ._float = 1}}, 0, {50, 50, 0}},
    };
    for (const auto& [effects, crit, lost] : cases) {
        RoleWorld world;
        world.role.trigger1_ID = 1;
        world.weapon.ratetime = "30";
        world.passives.resize(1);
        world.passives.insert(world.passives.end(), effects.begin(), effects.end());
        world.passives.resize(4);
        world.skills[1] = {.triggerIs = TriggerIs::always, .pID1 = 1, .pID2 = 2, .pID3 = 3};
        std::vector<const EnemyAI*> enemies;
        for (float z : {3.f, 5.f, 7.f}) enemies.push_back(&world.Target({0, 0, z}));
        world.Place()._crit_Get = crit;
        world.RunBattle(3);
        for (size_t i = 0; i < enemies.size(); ++i) {
            CAPTURE(i);
            CHECK(RoleWorld::Lost(*enemies[i]) == Approx(lost[i]));
        }
    }
}

TEST_CASE_FIXTURE(RoleWorld, "after a skill a burst may come, three attacks, each weaker than the one before")
{
    role.trigger1_ID = 1;
    skills[1] = {.triggerIs = TriggerIs::timeEvery, ._tiFloat = 1};
    weapon.ratetime = "2";
    TankAI& quick = Place();
    quick._devBuff_AtkThreePer = 1;
    const EnemyAI& target = Target({0, 0, 3});
    std::vector<float> blows;
    for (float before = 0; blows.size() < 6 && engine::GameTime() < 40; before = Lost(target)) {
        SaveManager::gamePause = blows.size() == 3 && engine::GameTime() < 20;  // it goes on after a pause
        RunBattle(1 / 60.f);
        if (Lost(target) > before) blows.push_back(Lost(target) - before);
    }
    std::string seen;
    for (float blow : blows) seen += std::to_string(int(std::lround(blow))) + " ";
    CHECK(seen == "50 1 50 35 20 50 ");  // the skill has no strength
    RunBattle(0.2f);
    CHECK(quick._upDamageP == Approx(0));
}

// ---- mines, robots, areas

TEST_CASE_FIXTURE(SkilledWorld, "mines lie on the ground near their role, thirty at most, and hurt all around")
{
    TankAI& miner = PlaceWith({._typeID = 44});
    miner.Call_Buff_BushMine(2, 1);
    CHECK(miner.mineCount == 0);  // there is no place

    engine::Object& ground = engine::Object::Create("N=0");
    ground.tag = "NpcGround";
    ground.Add<engine::BoxCollider>();
    ground.SetPosition({0, -1, 8});
    miner.mineCount = 29;
    miner.Call_Buff_BushMine(2, 2);
    CHECK(miner.mineCount == 30);
    miner.mineCount = 1;

    miner.object->SetPosition({0, 0, -50});  // so that only the mine hurts
    const Vec3 place = field.list_creatMine.back()->Position();
    EnemyAI &first = Target(place), &near = Target(place + Vec3(2, 0, 0)), &far = Target(place + Vec3(9, 0, 0));
    Run(0.1f);
    CHECK(Lost(first) == Approx(0.1f * 10000 + 2 * 50));
    CHECK(Lost(near) == Lost(first));
    CHECK(Lost(far) == 0);
    CHECK(first.b_slowStart);
    CHECK(miner.mineCount == 0);
    CHECK(field.list_creatMine.empty());
}

TEST_CASE_FIXTURE(RoleWorld, "skeletons walk against the enemies, rockets fall on them")
{
    engine::Object& routes = engine::Object::Create("routes");
    routes.SetActive(false);
    GetWaypointManager& ways = routes.Add<GetWaypointManager>();
    GetWaypointManager::me = ways;
    Route::Points route;
    for (float z : {40.f, 0.f}) {
        route.emplace_back(engine::Object::Create("point"));
        route.back()->SetPosition({0, 0, z});
    }
    ways.routeList = {route};

    for (const int type : {0, 1}) {
        CAPTURE(type);
        weapon.range = "2";
        TankAI& caller = Place({0, 0, type * 100.f}, "Untagged");
        EnemyAI& target = Target({0, 0, 20});
        caller.buff_robotCount = 2;
        caller.Call_Sunmon_Robot(30, type);
        Run(1.5f);
        CHECK(Lost(target) == 0);
        Run(14);
        CHECK(Lost(target) == 60);
        target.ClearAndRemoveMe();
    }

    // At the end of its way a skeleton waits five seconds, each time that it is called.
    TankAI& caller = Place({0, 0, 38}, "Untagged");
    caller.buff_robotCount = 1;
    for (int call = 0; call < 2; ++call) {
        caller.Call_Sunmon_Robot(30, 0);
        Run(4.5f);
        CHECK(engine::World::FindFirst<RobotAI>());
        Run(3);
        CHECK_FALSE(engine::World::FindFirst<RobotAI>());
    }
}

TEST_CASE("areas burn, hold, hurt or stun the enemies inside, and stand still with the battle")
{
    struct {
        int type;
        float lost;  // in three real seconds
        bool b_held, b_stunned;
    } cases[] = {{1, 0, true, false}, {2, 60, false, false}, {3, 20, false, false}, {5, 20, false, true}, {4, 0}};
    for (const auto& [type, lost, b_held, b_stunned] : cases) {
        CAPTURE(type);
        RoleWorld world;
        TankAI& role = world.Place({0, 0, -50});
        EnemyAI& inside = world.Target({0, 0, 1});
        inside._saveSpeed = 0;  // or it would walk off between two roots
        const EnemyAI& outside = world.Target({0, 0, 9});
        engine::Object& original = engine::Object::Create("area");
        original.SetActive(false);
        engine::SphereCollider& reach = original.Add<engine::SphereCollider>();
        reach.b_trigger = true;
        reach.radius = 3;
        original.Add<EffectSetRangeDamage>();
        const engine::Object& area = *engine::ObjectPool::Named("battlePool")->Spawn(original, {0, 0, 0});
        constexpr float life = 7;
        area.Get<EffectSetRangeDamage>()->SetAreaDamage(20, 4, AreaType(type), role, life);
        int held = 0;  // a root lasts about half of the time until the next one
        for (int look = 0; look < 60; ++look) {
            RoleWorld::Run(0.1f);
            held += inside.notMoveStart;
        }
        RoleWorld::Run(0.9f);
        CHECK((held > 20 && held < 40) == b_held);
        CHECK(RoleWorld::Lost(inside) == Approx(lost));
        CHECK(RoleWorld::Lost(outside) == 0);
        CHECK(inside.b_stunStart == b_stunned);

        SaveManager::gamePause = true;
        RoleWorld::RunBattle(life);
        CHECK(RoleWorld::Lost(inside) == Approx(lost));
        SaveManager::gamePause = false;
        CHECK(area.IsActive());
        RoleWorld::RunBattle(life - 2.9f);
        CHECK_FALSE(area.IsActive());

        engine::ObjectPool::Named("battlePool")->Spawn(original, {0, 0, 0});  // the next skill gets the same one
        area.Get<EffectSetRangeDamage>()->SetAreaDamage(20, 4, AreaType(type), role, life);
        RoleWorld::RunBattle(life - 1);
        CHECK(area.IsActive());
    }
}
