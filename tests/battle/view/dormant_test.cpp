// What stands in the scene and waits for a flag or a mode that the game never sets.
#include "battle/battle_fixture.h"
#include "battle/field/GetWaypointManager.h"
#include "battle/guides/FirstStageGuide.h"
#include "battle/hud/SettingPanel.h"
#include "battle/hud/UI_XunHuanShowOver.h"
#include "battle/spare/LevelPoints.h"
#include "battle/spare/Starpanel.h"
#include "battle/spare/UI_GroupJobMettle.h"
#include "battle/view/CameraSlider.h"
#include "data/Levels.h"
#include "economy/services/AppAnalyticsExamples.h"
#include "economy/services/SDK_AppAnalytics.h"
#include "engine/audio/AudioSource.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/Renderer.h"
#include "engine/services/Analytics.h"
#include "engine/ui/Groups.h"
#include "engine/ui/Image.h"
#include "engine/ui/Input.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "testing.h"
#include "ui/UIManager.h"
#include "ui/guides/LobbyGuidePoint.h"
#include "ui/lobby/LobbyManager.h"

using namespace MyGame;
using engine::TouchPhase;
using engine::Vec3;

// Each finger from its start by so much, in three frames.
static void Swipe(const std::vector<std::pair<engine::Vec2, engine::Vec2>>& fingers)
{
    // The phases get the shares 0, 0.5, 1 and 1 of the way: a finger at x 0 with a way of 200 is
    // fed at 0, 100, 200 and 200. The lift therefore happens exactly where the last move ended.
    float share = 0;
    for (const TouchPhase phase : {TouchPhase::began, TouchPhase::moved, TouchPhase::moved, TouchPhase::ended}) {
        // All fingers are fed before the frame runs, so a gesture of two fingers is seen as one
        // and not as two that follow each other.
        for (int id = 0; id < int(fingers.size()); ++id)
            engine::Input::Feed(id, phase, fingers[id].first + fingers[id].second * share);
        engine::World::Frame(1 / 30.0);
        share = std::min(1.f, share + 0.5f);
    }
    // A further second passes before the caller looks, so motion that goes on after the lift is
    // part of what is measured.
    WholeBattle::Run(1);
}

// doctest runs this body anew for each subcase with a fresh fixture, so every branch begins with
// the camera at its start and both gestures already ignored.
TEST_CASE_FIXTURE(WholeBattle, "fingers move the camera only after its flags are set")
{
    StartBattle();
    GameManager& field = *GameManager::gameManager;
    engine::Camera& camera = *field.battle_Go_Camera;
    const Vec3 start = camera.object->LocalPosition();
    const auto slide = [] { Swipe({{{0, 200}, {200, 0}}}); };
    // The fingers start 100 apart, at x -50 and 50, and end 280 apart, at -140 and 140.
    const auto spread = [] { Swipe({{{-50, 200}, {-90, 0}}, {{50, 200}, {90, 0}}}); };
    slide();
    spread();
    // The comparison is exact: before the flags are set neither gesture may shift the camera even
    // slightly.
    CHECK(camera.object->LocalPosition() == start);

    SUBCASE("in portrait layout")
    {
        UIManager::b_saveFlipIsPortrait = true;
        // The plane is put at z 0 first, so a positive z afterwards can only come from the slide.
        IdleModeManager::me->levelPlane->SetLocalPosition({1, 0, 0});
        slide();
        // The flag is static and outlives the fixture, so it is put back before the next subcase
        // can meet it.
        UIManager::b_saveFlipIsPortrait = false;
        CHECK(camera.object->LocalPosition().z > start.z);
        CHECK(IdleModeManager::me->levelPlane->LocalPosition().z > 0);
    }
    SUBCASE("zoom in one step")
    {
        field.cameraStartAniOver = true;
        // With the slider disabled, the camera still has to answer both gestures below.
        camera.Get<CameraSlider>()->SetEnabled(false);
        spread();
        const Vec3 near = camera.object->LocalPosition();
        // The step depends on the height the camera started from: at a height of 10 it would be 3
        // units, in whatever direction the zoom leads.
        CHECK(glm::distance(near, start) == doctest::Approx(0.3f * start.y));
        slide();
        // The slide is measured from where the zoom ended, because the zoom has already moved the
        // camera away from its start.
        CHECK(camera.object->LocalPosition().z > near.z);
    }
    SUBCASE("without perspective")
    {
        field.cameraStartAniOver = true;
        camera.orthographicSize = 375;
        slide();
        // The finger went 200 to the right, and the camera goes to the left by more than that.
        CHECK(camera.object->LocalPosition().x < -200);  // it swings on
        spread();
        // Here a spread shrinks the visible size, where the subcase above moves the camera closer.
        CHECK(camera.orthographicSize < 375);
    }
}

TEST_CASE_FIXTURE(WholeBattle, "the controls of other modes work when they are switched on")
{
    engine::Object& spare = *GameManager::gameManager->object->Find("spare");
    // The object is scaled to nothing, so making it active below runs its controls without
    // anything becoming visible.
    CHECK(spare.LocalScale() == Vec3(0));
    spare.SetActive(true);
    Run(1.2f);
    // The text is compared with its markup: the first 5 in the usual size, then "/5" in another
    // colour at 80 percent.
    CHECK(spare.Need<engine::Text>("tx_hp").text == "5<color=#7ebfea><size=80%>/5");

    Slot("x=0").levelDamage = Slot("x=0").levelRange = 2;
    spare.GetBelow<LevelPoints>()->SetPointNow(Slot("x=0"));
    CHECK(spare.Need<engine::Text>("pointNow").text == "4");

    // The order of the rows matters, because the panel keeps state. The first 2 lights three
    // backgrounds and two stars; 4 lights the last image alone and puts the backgrounds out; the
    // second 2 gives "000110", since the backgrounds do not come back.
    for (const auto& [stars, shown] : {std::pair{2, "111110"}, {4, "000001"}, {2, "000110"}, {0, "000000"}}) {
        spare.GetBelow<Starpanel>()->StarContrl(stars);
        std::string images;  // the backgrounds first
        for (const auto& image : spare.Find("starpanel")->GetAllBelow<engine::Image>())
            images += image->IsEnabled() ? '1' : '0';
        CHECK(images == shown);
    }

    // The icon has to hang below the object of UI_GroupJobMettle and carry its check before the
    // first press, so that the tray's button can switch it.
    engine::Object& icon = engine::Object::CreateUI("icon", &*UI_GroupJobMettle::me->object);
    icon.Add<UI_ActivationAwakeCheck>();
    // The third press shows that a closed tray can be opened again. The red point must stay off
    // through all three.
    for (const bool b_open : {true, false, true}) {
        spare.Need<engine::Button>("btn_tray").Press();
        CHECK(icon.IsActive() == b_open);
        CHECK_FALSE(spare.Find("redPoint")->IsActive());
    }
}

TEST_CASE_FIXTURE(WholeBattle,
                  "cues that nothing calls: the wave's banner, the marker, the light, a panel that retires")
{
    StartBattle();
    GameManager& field = *GameManager::gameManager;
    engine::Object& banner = *field.uI_XunHuanShowOver->object;
    banner.SetActive(true);
    // Waves are counted from zero here and from one on the banner, so 4 is shown as "Wave 5".
    field.uI_XunHuanShowOver->ShowNextWave(4, false);
    CHECK(banner.Need<engine::Text>("tx_title").text == "Wave 5");
    CHECK_FALSE(SaveManager::gamePause);

    const engine::Object& button = *kCreatRandomRoleManager::me->object;
    field.ShowGuideHandActionClickTo(engine::Vec2(button.Position()), false);
    // No frame runs between the call and this check, so the hand must be in place at once.
    CHECK(glm::distance(field.obj_guide_handClick->Position(), button.Position()) < 1);
    field.ShowGuideLight(*kCreatRandomRoleManager::me->object, false);
    // ShowGuideLight has to come first, as it sets nowLight. Pressing the light itself is enough
    // to put it out.
    field.nowLight->Press();
    CHECK_FALSE(field.nowLight->object->IsActive());

    // The results of these two calls are not looked at one by one; they play out during the 3.2
    // seconds that run below.
    field.CallWarning("gold", 1, Warning::goldBox);
    field.FlyingAction({0, 0, 0}, 3, "gold");
    const engine::Object& panel = Add("<object size='9 9'><SetActiveGoodFalse/></object>");
    Run(3.2f);
    CHECK(GameManager::list_inBattleTanks.size() == 1);
    CHECK_FALSE(banner.IsActive());
    // The component retires its panel by moving it far to the side.
    CHECK(panel.Anchored().x == 8000);
}

TEST_CASE_FIXTURE(WholeBattle, "scenery gets safe shaders, and shadows stay flat")
{
    // The parent is turned about all three axes, so a shadow that merely inherited its rotation
    // would not face straight down.
    const engine::Object& scenery = Add(R"(<object turn="10 20 30">
        <FIxMervane scenery="."/><MeshRenderer/><object name="shadow"><ShadowFixer/></object>
    </object>)");
    // The shader is swapped on the renderer's own material before the first frame, and the same
    // reference later shows what replaced it.
    engine::Material& material = scenery.Get<engine::MeshRenderer>()->OwnMaterial();
    material.shader = engine::FindShader("Mobile/Transparent/Cutout");
    Run(0.1f);
    CHECK(material.shader->assetName == "Transparent/Diffuse");
    // A direction has length 1, so a y of -1 leaves nothing for x and z: the shadow faces straight
    // down in spite of the tilted parent.
    CHECK(scenery.Child(0)->Forward().y == doctest::Approx(-1));
}

TEST_CASE_FIXTURE(WholeBattle, "a tester sets the clock, lifts a pause, heals the base and calls the camera back")
{
    StartBattle();
    GameManager& field = *GameManager::gameManager;
    // The speed is raised before the pause, so the check after it shows that the raised speed
    // comes back and not a default.
    field.UpGameSpeed(0.5f);
    SettingPanel::me->OpenPausePannel();
    Run(0.2f);
    // The pause is lifted while the panel is still open; closing the panel afterwards must not
    // disturb the speed.
    field.BtnCancelPause();
    CHECK_FALSE(SaveManager::gamePause);
    SettingPanel::me->ClosePausePannel();
    CHECK(engine::TimeScale() == doctest::Approx(2.8));

    field.GMSetGameSpeed(5);
    CHECK(engine::TimeScale() == 5);
    field.RebackGameSpeed();
    CHECK(engine::TimeScale() == GameManager::orginTimeScale);

    SupplyHome& base = *SupplyHome::me;
    const float full = base._hp;
    base.SetDamage(10);
    // With true the call heals. After a loss of 10, healing 30 has to stop at full health and not
    // end 20 above it.
    base.SetDamage(30, true);
    CHECK(base._hp == full);

    field.CameraDOFieldViewToLobby(1);
    // The view changes over time, so slightly more than the second passed to the call goes by
    // before the end value is read.
    Run(1.1f);
    CHECK(field.battle_Go_Camera->fieldOfView == 10);
}

TEST_CASE_FIXTURE(WholeBattle, "outside a lobby the field takes the main camera")
{
    // The trouble is announced before the first Init, which finds no object named "Main Camera"
    // and falls back to the engine's main camera.
    ExpectTrouble("Main Camera == null");
    GameManager& field = *GameManager::gameManager;
    LobbyManager::me = nullptr;
    field.Init();
    CHECK(field.mainCamera == engine::Camera::Main());

    engine::Object& named = Add("<object><Camera/></object>");
    named.SetName("Main Camera");
    // Init can run again on the same manager, and now the camera found by its name is taken.
    field.Init();
    CHECK(field.mainCamera == named.Get<engine::Camera>());
}

TEST_CASE_FIXTURE(WholeBattle, "other modes switch their own objects and slots")
{
    // The digits stand for the children a, b and c. ChongTu shows a and hides c; level 1|1 shows b
    // and hides c; level 1|5 matches neither rule, so the children stay as they were added, with c
    // alone active.
    const struct {
        LevelMode mode;
        const char *levelID, *shown;
    } cases[] = {{LevelMode::ChongTu, "", "100"}, {LevelMode::Normal, "1|1", "010"}, {LevelMode::Normal, "1|5", "001"}};
    for (const auto& [mode, levelID, shown] : cases) {
        // Mode and level are set before the object is added, so its component never meets the
        // values of the case before.
        SaveManager::me->levelMode = mode;
        SaveManager::me->_getLevelID = levelID;
        const engine::Object& set = Add(R"(<object>
            <BattleShowHideSet shows_chongtu="a" hides_chongtu="c" shows_1_2="b" hides_1_2="c"/>
            <object name="a" active="false"/><object name="b" active="false"/><object name="c"/>
        </object>)");
        Run(0.1f);
        std::string active;
        for (const engine::Object* child : set.Children()) active += child->IsActive() ? '1' : '0';
        CHECK(active == shown);
    }

    const engine::Object& slots = Add(R"(<object>
        <MapCubeParent mapcube_firstUse="late" modeSeason_Queue="late"/>
        <object name="groundMapCubeParent"><object name="late" active="false"><MapCube/></object></object>
        <object name="tableMapCubeParent"/><object name="npcMapCubeParent"/>
    </object>)");
    // The call goes through the static me, so the slot comes back only if the parent just added
    // has taken that place.
    MapCubeParent::me->RebackHidedPoint();
    CHECK(slots.Find("late")->IsActive());
}

TEST_CASE_FIXTURE(WholeBattle, "a guide's light goes with its toggle, and one role speaks at a time")
{
    StartBattle();
    GameManager& field = *GameManager::gameManager;
    engine::Object& option = Add("<object size='9 9'><Toggle/></object>");
    field.ShowGuideLight(option, true);
    CHECK(field.nowLight->object->IsActive());
    // Nobody presses the light here: switching the toggle it points at has to put it out.
    option.Get<engine::Toggle>()->SetOn(true);
    CHECK_FALSE(field.nowLight->object->IsActive());

    engine::Object& line = engine::Object::Create("line");
    const auto clip = std::make_shared<engine::Sound>();
    clip->samples.resize(100);
    line.Add<engine::AudioSource>().clip = clip;
    TankAI& role = Place(gunner, "P=0");
    // Both fields hold the same object, so whichever of them is used, the copy has the name that
    // is counted below.
    role.tankTalkAudio = role.waveOverTallk = line;
    const auto voices = [] {
        return std::ranges::count(engine::World::Roots(), "line (Copy)", &engine::Object::GetName);
    };
    // The bulwark is not in the field, so nothing speaks. The gunner's first call makes one voice
    // and the second adds none; the comparison works because true counts as 1.
    for (const int speaker : {bulwark, gunner, gunner}) {
        field.CallTankAudio(speaker);
        CHECK(voices() == (speaker == gunner));
    }
    // The clip is only 100 samples long, and the copy that played it has to be gone by now.
    Run(2);
    CHECK(voices() == 0);
}

TEST_CASE_FIXTURE(WholeBattle, "the lobby's guides point at a role and at the first skill")
{
    StartBattle();
    GameManager& field = *GameManager::gameManager;
    LobbyGuidePoint& guide = *engine::World::FindFirst<LobbyGuidePoint>();
    constexpr int guidedRole = 16;
    // The role must stand in its slot before the guide is shown, because the guide's button leads
    // to that slot and its upgrade panel.
    const TankAI& role = Place(guidedRole, "P=0");
    guide.ShowGuide(7);
    Run(0.5f);
    const ObjectRef forced = engine::World::Find("forciButton");
    REQUIRE(forced);
    forced->GetBelow<engine::Button>()->Press();
    CHECK(field.B_UpgradePannelIsOpen());
    CHECK(field.touchMapCube == role.myMapCube);

    SaveManager::me->_getLevelID = "1|40000";
    guide.ShowInBattleClick();
    Run(4.1f);
    CHECK(field.obj_guide_handClick->IsActive());
    // While the hand points at the skill, the summon is scaled away.
    CHECK(kCreatRandomRoleManager::me->object->LocalScale() == Vec3(0));
    field.StopGuideHandActionClickTo();
    CHECK_FALSE(field.obj_guide_handClick->IsActive());
}

TEST_CASE_FIXTURE(WholeBattle, "a finger held beside the offers of a pick shows the field")
{
    StartBattle();
    cSelectRandomUp& pick = *kCreatRandomRoleManager::me->cSelectRandomUp;
    pick.ShowRoleUpSelect();
    Run(1);
    // The finger goes down and up at the same place beside the offers. Two seconds after each
    // change leave time for the fade, and the offers may be nearly invisible only while it is
    // held.
    for (const TouchPhase phase : {TouchPhase::began, TouchPhase::ended}) {
        engine::Input::Feed(0, phase, {-620, 0});
        Run(2);
        CHECK((pick.Get<engine::AlphaGroup>()->alpha < 0.1f) == (phase == TouchPhase::began));
    }
    // Looking at the field is not a choice: the pick is still open afterwards.
    CHECK(pick.B_IsOpen());
}

TEST_CASE_FIXTURE(WholeBattle, "a level without a map has the routes below the manager itself")
{
    Add(R"(<object><GetWaypointManager wayPointsPrents=""/><object><GetWaypoint/><object at="7 0 0"/></object></object>)");
    LevelDataClass row;
    // A scene number of -1 marks a level without a map, and the row must be in the table before
    // Init runs.
    row.sceneID = -1;
    SaveManager::me->dataLevelXunHuan = TableRef(std::vector{row});
    GetWaypointManager::me->Init();
    REQUIRE(GetWaypointManager::me->routeList.size() == 1);
    // The route begins with the child at x 7 and not with the object that carries GetWaypoint.
    CHECK(GetWaypointManager::me->GetOne(0).front()->Position().x == 7);
}

TEST_CASE_FIXTURE(WholeBattle, "the guide's button over a slot puts the summon away")
{
    StartBattle();
    LobbyGuidePoint::Action_ShowGuide(2);
    Run(0.5f);
    engine::Object& overSlot = *engine::World::Find("btn_firstGameBtn");
    REQUIRE(overSlot.IsActive());
    overSlot.Get<engine::Button>()->Press();
    // The button and the summon are checked only after 0.6 seconds, as putting them away may take
    // some frames.
    Run(0.6f);
    CHECK_FALSE(overSlot.IsActive());
    CHECK(kCreatRandomRoleManager::me->object->LocalScale() == Vec3(0));
}

TEST_CASE_FIXTURE(WholeBattle, "the lessons of the first battle report why they were broken off")
{
    engine::Object& analytics = engine::Object::Create("analytics");
    analytics.Add<AppAnalyticsManager>();
    analytics.Add<AppAnalyticsExamples>();
    analytics.Add<SDK_AppAnalytics>();
    Run(1);                                             // a new player would be greeted, which holds the battle
    SaveManager::me->dic_levelOpen = {{"1|40000", 5}};  // not won yet
    StartBattle();
    // Starting the battle may report events of its own, so the list is emptied just before the
    // call under test.
    engine::Analytics::ClearReports();
    FirstStageGuide::me->TrackGuideInterruption("bored");
    const auto namesIt = [](const std::string& report) { return report.find("bored") != report.npos; };
    // One interruption gives exactly two reports that name the reason, so a lost report and a
    // doubled one both fail.
    CHECK(std::ranges::count_if(engine::Analytics::Reports(), namesIt) == 2);
}
