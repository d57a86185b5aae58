#include "battle/battle_fixture.h"
#include "battle/effects/Mine.h"
#include "battle/events/WayWarEvent.h"
#include "battle/field/GetWaypointManager.h"
#include "battle/hud/SettingPanel.h"
#include "engine/drawing/Camera.h"
#include "engine/ui/Input.h"

using namespace MyGame;
using engine::World::Find;

namespace {

struct MapBattle : WholeBattle {
    // Its first enemy is tough and hardly moves.
    static EnemyAI& StartOn(int layer)
    {
        SaveManager::me->_xunhuanSelectBattleLine = layer;
        StartBattle();
        EnemyAI& enemy = *Enemies().at(0);
        enemy._hp = enemy._allhp = 10000;
        enemy.SetSlow(0.001f, 1000, false);
        return enemy;
    }
};

}  // namespace

TEST_CASE_FIXTURE(MapBattle, "a cannon loads, also behind the lobby, and hits all the road before it, once")
{
    EnemyAI& enemy = StartOn(2);
    const engine::Object& endOfRoad = *enemy.waypoints[enemy.waypoints.size() - 1];
    const auto lostByShot = [&] {
        enemy.object->SetPosition(endOfRoad.Position() - engine::Vec3(1, 0, 0));
        Run(0.1f);
        const float before = enemy._hp;
        Find("btn_fire")->Get<engine::Button>()->Press();
        return before - enemy._hp;
    };
    CHECK(lostByShot() == 0);
    IdleModeManager::me->BtnReturnToLobby();
    Run(45);
    CHECK(Find("btn_fire")->Get<engine::Button>()->IsEnabled());
    CHECK(lostByShot() == doctest::Approx(800).epsilon(0.2));
    const engine::Object& lastBlast = *Find("cannon")->Find("effect")->Children().back();
    CHECK(glm::distance(lastBlast.Position(), endOfRoad.Position()) < 4);  // it is seen where it hits
    CHECK(lostByShot() == 0);
}

TEST_CASE_FIXTURE(MapBattle, "a finger on the cannon aims it at any frame rate, but not with a role in it")
{
    StartOn(2);
    const engine::Object& cannon = *Find("cannon");
    const auto turnedBy = [&](const engine::Object& touched, double frame) {
        const float before = cannon.LocalEuler().y;
        const auto finger = [&](engine::TouchPhase phase, const engine::Object& over) {
            const engine::Vec3 place = over.Position() + engine::Vec3(0, 0.8f, 0);
            engine::Input::Feed(0, phase, engine::Vec2(GameManager::gameManager->mainCamera->ToScreen(place)));
            engine::World::Frame(frame);
        };
        finger(engine::TouchPhase::began, touched);
        for (double held = 0; held < 0.5; held += frame) finger(engine::TouchPhase::moved, cannon);
        finger(engine::TouchPhase::ended, cannon);
        return std::remainder(cannon.LocalEuler().y - before, 360.f);
    };
    CHECK(turnedBy(cannon, 1 / 30.0) == doctest::Approx(30).epsilon(0.15));
    CHECK(turnedBy(cannon, 1 / 120.0) == doctest::Approx(30).epsilon(0.15));
    CHECK(turnedBy(*Place(gunner, "P=0").object, 1 / 30.0) == 0);
}

TEST_CASE_FIXTURE(MapBattle, "the ship bombs by the wave, holds in a pause, and hurts both sides")
{
    EnemyAI& enemy = StartOn(6);
    engine::Object& ship = *Find("ship");
    const auto warnings = [&] {
        return std::ranges::count_if(ship.Children(),
                                     [](auto* child) { return child->GetName().starts_with("ef_ready_bomb"); });
    };
    EnemyOpen::me->_waveNow = 1;
    CHECK_FALSE(RunUntil(warnings, 65));

    // All points at one place, far from the enemy's way.
    TankAI &onGround = Place(bulwark, "x=7"), &onBench = Place(bulwark, "P=5");
    const engine::Vec3 place = (onGround.object->Position() + onBench.object->Position()) / 2.f;
    for (engine::Object* point : ship.Find("points")->Children()) point->SetPosition(place);
    EnemyOpen::me->_waveNow = 2;
    REQUIRE(RunUntil(warnings, 62));
    SettingPanel::me->OpenPausePannel();
    Run(20);
    CHECK(onBench._hp == onBench._allhp);
    SettingPanel::me->ClosePausePannel();
    Run(7.2f);
    enemy.object->SetPosition(place);
    REQUIRE(RunUntil([&] { return onBench._hp < onBench._allhp; }, 1));
    CHECK(onBench._hp / onBench._allhp == doctest::Approx(0.55).epsilon(0.1));
    CHECK(onGround._hp / onGround._allhp == doctest::Approx(0.85).epsilon(0.05));
    CHECK(10000 - enemy._hp == doctest::Approx(1300).epsilon(0.1));

    enemy.object->SetPosition(enemy.waypoints.front()->Position());
    EnemyOpen::me->_waveNow = 20;
    Run(4);
    REQUIRE(RunUntil(warnings, 62));
    Run(2.1f);
    CHECK(warnings() == 3);
}

TEST_CASE_FIXTURE(MapBattle, "the bridge comes down for the first enemy, and an event opens a route")
{
    SaveManager::me->_xunhuanSelectBattleLine = 4;
    StartBattle();
    CHECK_FALSE(Find("lamps")->IsActive());
    CHECK(Find("deck")->Up().y < 0.5f);
    CHECK(RunUntil([] { return Find("lamps")->IsActive() && Find("deck")->Up().y > 0.99f; }, 40));

    const engine::Object& gate = Add(R"(<object name="gate">
        <WayWarEvent _delayTime="1" _trueObjLifeTime="3" _blockDelay="1"/>
        <object name="openWay"><GetWaypoint/></object><object name="trueObject"/><object name="blockObject"/>
    </object>)");
    Run(0.1f);
    gate.Get<WayWarEvent>()->GoWayWarEvent();
    const struct {
        bool b_shown, b_blocked;
    } afterEachSecond[] = {{false, true}, {true, true}, {true, false}, {true, false}, {false, false}};
    Run(0.4f);
    for (const auto [b_shown, b_blocked] : afterEachSecond) {
        CHECK(Find("trueObject")->IsActive() == b_shown);
        CHECK(Find("blockObject")->IsActive() == b_blocked);
        CHECK(gate.Need<GetWaypoint>("openWay").b_lock == b_blocked);
        Run(1);
    }
}

TEST_CASE_FIXTURE(MapBattle, "a charge pierces, or is shared as a skill of the player")
{
    EnemyAI& enemy = StartOn(0);
    enemy._defenWL = 0;
    const char* charge = "<object><SphereCollider b_trigger='true' radius='2'/><Mine/></object>";
    Mine& spear = *Add(charge).Get<Mine>();
    spear.b_penetrate = true;
    spear._damage = 100;
    for (int pass = 0; pass < 2; ++pass) {
        for (const float aside : {0, 50}) {
            spear.object->SetPosition(enemy.object->Position() + engine::Vec3(aside, 0, 0));
            Run(0.2f);
        }
    }
    CHECK(enemy._hp == 9900);

    Mine& skill = *Add(charge).Get<Mine>();
    skill.b_isUserSkill = skill.helpNewGame = true;
    skill._upDamageP = 0.5f;
    skill._damage = 200;
    skill.object->SetPosition(enemy.object->Position());
    Run(0.2f);
    CHECK(enemy._hp == doctest::Approx(9900 - 1800));
}
