#include "battle/LevelData.h"
#include "battle/authoring/JB_MapCubeSetting.h"
#include "battle/authoring/JB_ShowHide.h"
#include "battle/authoring/UI_MapCubeLayer.h"
#include "battle/battle_fixture.h"
#include "battle/field/GetWaypointManager.h"
#include "data/Layers.h"
#include "engine/drawing/Camera.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Input.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "engine/ui/Walk.h"
#include "ui/LG.h"
#include "ui/guides/UI_Dialogue.h"
#include "ui/lobby/LobbyManager.h"

using namespace MyGame;
using engine::Ref;
using engine::Vec3;

static void Finger(engine::TouchPhase phase, const engine::Object& over)
{
    const Vec3 onScreen = GameManager::gameManager->mainCamera->ToScreen(over.Position() + Vec3(0, 0.8f, 0));
    engine::Input::Feed(0, phase, engine::Vec2(onScreen));
    WholeBattle::Run(0.1f);
}

TEST_CASE_FIXTURE(WholeBattle, "a slot that was left looks free, and waits its turn for the next summon")
{
    StartBattle();
    GameManager& field = *GameManager::gameManager;
    const auto summon = [&] {
        field.CreatNewRoleToPlace(bulwark);
        Run(0.3f);
        return field.mapCubeList.back()->object->GetName();
    };
    CHECK(summon() == "x=0");
    CHECK(summon() == "x=1");
    field.PlaceTank(Slot("x=3"), *Slot("x=0").tankButton);
    Slot("x=1").RemoveTank();
    for (const Ref<MapCube>& slot : MapCubeParent::SlotsOf(*MapCubeParent::me->groundMapCubeParent))
        CHECK((slot->freeSign->IsActive() == slot->B_TankisNULL() &&
               slot->takenSign->IsActive() != slot->B_TankisNULL()));
    for (const char* next : {"x=2", "x=0", "x=4", "x=5", "x=6", "x=7", "x=1"}) CHECK(summon() == next);
}

TEST_CASE_FIXTURE(WholeBattle, "a role and its bar are seen at once")
{
    StartBattle();
    GameManager::gameManager->CreatOneTank(bulwark, Slot("x=0"), 0);
    const TankAI& role = *Slot("x=0").tankAI;
    const auto look = [&] {
        const bool b_seen = role.object->LocalScale() != Vec3(0);
        if (role.hpSlider) CHECK(role.hpSlider->object->IsActive() == b_seen);
        return b_seen && role.hpSlider;
    };
    CHECK(RunUntil(look, 1, 1 / 60.0));
}

TEST_CASE_FIXTURE(WholeBattle, "the panel of a role stays open until that role goes for good")
{
    StartBattle();
    GameManager& field = *GameManager::gameManager;
    TankAI &role = Place(bulwark, "x=0"), &other = Place(bulwark, "x=1");
    field.touchMapCube = Slot("x=0");
    field.ShowUpgradePanel();
    for (TankAI* falling : {&other, &role}) {
        falling->SetDamage(1e9f, false, 100, false);
        Run(0.5f);
        CHECK(field.B_UpgradePannelIsOpen());
    }
    Slot("x=1").RemoveTank();
    CHECK(field.B_UpgradePannelIsOpen());
    Slot("x=0").RemoveTank();
    CHECK_FALSE(field.B_UpgradePannelIsOpen());
    CHECK(field.rangeMesh);
}

TEST_CASE_FIXTURE(WholeBattle, "only roles that can merge are marked, and a refused drop says why")
{
    StartBattle();
    const TankAI &one = Place(gunner, "x=0", 1), &other = Place(gunner, "x=1", 1);
    const auto areMarked = [&] { return one.ts_canMergeMark->IsActive() && other.ts_canMergeMark->IsActive(); };
    const auto drop = [](const char* from, const char* target) {
        Run(10);  // the last bubble goes
        GameManager::gameManager->PlaceTank(Slot(target), *Slot(from).tankButton);
        const Ref<engine::Object> bubble = engine::World::Find("uI_RoleChat");
        return bubble->IsActive() ? bubble->GetBelow<engine::Text>()->text : "";
    };
    CHECK_FALSE(areMarked());
    CHECK(drop("x=0", "x=1") == LG::St("L_b_tip_mergeOnBench"));
    CHECK(drop("x=0", "P=0") == "");
    CHECK(areMarked());
    CHECK(drop("P=0", "x=1") == LG::St("L_b_tip_mergeOnBench"));
    CHECK(drop("P=0", "x=2") == LG::St("L_b_tip_onlyBench"));
    for (const Ref<engine::Object> bubble = engine::World::Find("uI_RoleChat"); bubble->IsActive(); Run(0.05f))
        CHECK(bubble->FindChild("tail")->LocalScale() == bubble->FindChild("box")->LocalScale());
    const TankAI& third = Place(gunner, "P=3", 1);
    CHECK(third.ts_canMergeMark->IsActive());
    CHECK(drop("x=1", "P=0") == "");
    CHECK_FALSE(Slot("x=1").tankAI);
    Run(0.5f);
    CHECK_FALSE(third.ts_canMergeMark->IsActive());  // nobody is left for it
}

TEST_CASE_FIXTURE(WholeBattle, "changing roles is taught once, when the bench is full without a pair")
{
    StartBattle();
    GameManager& field = *GameManager::gameManager;
    UI_DialogueGuide::SaveToStore(UI_DialogueGuide::changeRole, false);
    while (field.InBattleTankCount() < int(MapCubeParent::SlotsOf(*MapCubeParent::me->tableMapCubeParent).size())) {
        field.CreatOneTank(gunner,
                           *engine::World::Find("P=" + std::to_string(field.InBattleTankCount()))->Get<MapCube>(),
                           GameManager::maxBattleStar);
        Run(0.5f);
    }
    UI_Dialogue& advisor = *LobbyManager::me->ui_Dialogue;
    const auto refill = [](const char* slot, int star) {
        Slot(slot).RemoveTank();
        Place(gunner, slot, star);
    };
    for (const char* slot : {"P=0", "P=1"}) refill(slot, 0);
    CHECK_FALSE(field.CreatNewRoleToPlace(gunner));
    const engine::Object& bubble = *engine::World::Find("uI_RoleChat");
    CHECK(bubble.GetBelow<engine::Text>()->text == LG::St("L_b_tip_mergeForRoom"));
    Run(1);
    // Whoever looks for a pair looks at the stars. These are in the lowest row, on a plate with an edge.
    const engine::Object& stars = *Slot("P=10").tankAI->ts_myLevelMark->Find("star_5");
    CHECK(engine::BoxOf(stars)[1] + 5 > engine::BoxOf(*bubble.Find("box"))[3]);
    CHECK_FALSE(advisor.dialoging);

    for (const char* slot : {"P=0", "P=1"}) refill(slot, GameManager::maxBattleStar);
    CHECK_FALSE(field.CreatNewRoleToPlace(gunner));
    Run(1);
    CHECK_FALSE(advisor.dialoging);  // another role with all stars would find no twin
    refill("P=0", 0);
    for (const bool b_first : {true, false}) {
        CHECK_FALSE(field.CreatNewRoleToPlace(gunner));
        GameManager::HoldBattle(field);  // as a pick does
        Run(1);
        CHECK_FALSE(advisor.dialoging);
        GameManager::ReleaseBattle(field);
        Run(1);
        CHECK(advisor.dialoging == b_first);
        const std::string& advice = advisor.object->Need<engine::Text>("des").text;
        if (b_first) CHECK(advice.find("Once your best role has all its levels") != advice.npos);
        if (b_first) advisor.BtnNext();
        Run(1);
    }

    UI_DialogueGuide::SaveToStore(UI_DialogueGuide::changeRole, false);
    Slot("P=1").RemoveTank();
    for (const Ref<MapCube>& slot : MapCubeParent::SlotsOf(*MapCubeParent::me->groundMapCubeParent))
        field.CreatOneTank(bulwark, *slot, GameManager::maxBattleStar);
    CHECK_FALSE(field.CreatNewRoleToPlace(bulwark));
    Run(1);
    CHECK_FALSE(advisor.dialoging);  // only the road is full

    Run(10);  // the last bubble goes
    Place(gunner, "P=1");
    CHECK_FALSE(field.CreatNewRoleToPlace(bulwark));
    CHECK(bubble.GetBelow<engine::Text>()->text == LG::St("L_b_tip_mergeForRoom"));  // any pair makes room
}

TEST_CASE_FIXTURE(WholeBattle, "a role that dies under the finger is still dropped, and keeps its merge mark")
{
    StartBattle();
    TankAI& role = Place(bulwark, "x=7");
    Place(bulwark, "x=6");
    Finger(engine::TouchPhase::began, *role.object);
    Finger(engine::TouchPhase::moved, *Slot("P=2").object);
    REQUIRE(GameManager::_receviedStarDrag == DragPhase::dragging);
    role.SetDamage(1e9f, false, 100, false);
    Finger(engine::TouchPhase::moved, *Slot("P=3").object);
    Finger(engine::TouchPhase::ended, *Slot("P=3").object);
    CHECK(role.myMapCube->object->GetName() == "P=3");
    CHECK(role.ts_canMergeMark->IsActive());
}

TEST_CASE_FIXTURE(WholeBattle, "a role that is removed under the finger ends the drag")
{
    StartBattle();
    Finger(engine::TouchPhase::began, *Place(bulwark, "x=7").object);
    Finger(engine::TouchPhase::moved, *Slot("P=2").object);
    REQUIRE(GameManager::_receviedStarDrag == DragPhase::dragging);
    Slot("x=7").RemoveTank();
    Run(0.1f);
    CHECK(GameManager::_receviedStarDrag == DragPhase::none);
    Finger(engine::TouchPhase::ended, *Slot("P=2").object);
    CHECK_FALSE(Slot("P=2").tankAI);
}

TEST_CASE_FIXTURE(WholeBattle, "a drag ends in time or not at all when something else comes into view")
{
    StartBattle();
    const TankAI& role = Place(gunner, "P=0");
    const auto drag = [&](const char* target, const std::function<void()>& meanwhile) {
        Finger(engine::TouchPhase::began, *role.object);
        Finger(engine::TouchPhase::moved, *Slot(target).object);
        REQUIRE(GameManager::_receviedStarDrag == DragPhase::dragging);
        meanwhile();
        Finger(engine::TouchPhase::ended, *Slot(target).object);
        return role.myMapCube->object->GetName();
    };
    const auto levelUp = [] { kCreatRandomRoleManager::me->cSelectRandomUp->ShowRoleUpSelect(); };
    CHECK(drag("P=5", levelUp) == "P=5");
    TakePick();
    CHECK(drag("P=2", [&] { levelUp(), Run(1); }) == "P=5");
    TakePick();
    CHECK(drag("P=2", [] { IdleModeManager::me->BtnReturnToLobby(); }) == "P=5");
    IdleModeManager::me->BtnReturnToBattle();
    Run(0.1f);
    CHECK(role.myMapCube->object->GetName() == "P=5");
}

TEST_CASE_FIXTURE(WholeBattle, "a tap opens the panel of a role, where a re-roll costs by its star")
{
    StartBattle();
    GameManager& field = *GameManager::gameManager;
    TeamDataManager::me->dic_TeamDataOtherMode["season"] = {gunner, bulwark};
    const auto tap = [](const engine::Object& over) {
        Finger(engine::TouchPhase::began, over);
        Finger(engine::TouchPhase::ended, over);
    };
    const auto reRoll = [&] {
        Run(1);  // the panel slides in
        const engine::Vec2 button = engine::CentreOnScreen(*field.upgradeTankPanel->Find("btnChangeRole"));
        for (const auto phase : {engine::TouchPhase::began, engine::TouchPhase::ended}) {
            CHECK(field.B_UpgradePannelIsOpen());  // a finger on the panel is not on the field behind it
            engine::Input::Feed(0, phase, button);
            Run(0.1f);
        }
        Run(0.5f);
    };

    tap(*Place(gunner, "P=1", 1).object);
    tap(*Slot("P=2").object);  // empty
    REQUIRE(field.B_UpgradePannelIsOpen());
    reRoll();
    CHECK(Slot("P=1").tankAI->chKey == bulwark);
    CHECK(Slot("P=1").tankAI->_battleStar == 1);
    CHECK(kCreatRandomRoleManager::me->B_CanPay(2));
    CHECK_FALSE(kCreatRandomRoleManager::me->B_CanPay(3));

    tap(*Slot("P=1").tankAI->object);
    reRoll();
    CHECK(Slot("P=1").tankAI->chKey == bulwark);
}

TEST_CASE_FIXTURE(WholeBattle, "a parked role frees its slot, shows by its head card and comes back for free")
{
    StartBattle();
    GameManager& field = *GameManager::gameManager;
    const Ref<TankAI> role = Place(gunner, "P=0", 2);
    TankStatus& card = *role->myHeadBtn;
    card.ClickMe();
    CHECK_FALSE(field.B_UpgradePannelIsOpen());

    Slot("P=0").DestroyTankIdleIE(false);
    Run(0.2f);
    CHECK(Slot("P=0").B_TankisNULL());
    CHECK(GameManager::list_inBattleTanks.empty());
    card.GetBelow<engine::Button>()->Press();
    CHECK(field.B_UpgradePannelIsOpen());

    field.PlaceTank(Slot("P=5"), card);
    CHECK(role->object->Position() == Slot("P=5").object->Position());
    CHECK(GameManager::list_inBattleTanks.size() == 1);
    CHECK(kCreatRandomRoleManager::me->B_CanPay(6));

    card.b_buttonLock = true;
    card._changelockTime = 1;
    Finger(engine::TouchPhase::began, *role->object);
    Finger(engine::TouchPhase::moved, *Slot("P=2").object);
    CHECK(GameManager::_receviedStarDrag == DragPhase::none);
    Finger(engine::TouchPhase::ended, *Slot("P=2").object);
    Run(2.3f);
    CHECK_FALSE(card.b_buttonLock);

    Slot("P=5").DestroyTank();
    field.AllTankDown();
    Run(0.1f);
    CHECK_FALSE(role);
    CHECK_FALSE(engine::World::Find(MapCubeParent::parkingName));
}

TEST_CASE_FIXTURE(WholeBattle, "routes, slot positions and objects follow the map")
{
    engine::Object& maps = Add(R"(<object name="maps">
        <LevelData/><GetWaypointManager/><MapCubeParent mapcube_firstUse="x=0"/>
        <object name="wayPointsPrents">
            <object name="first"><OnMaps maps="40000"/>
                <object><GetWaypoint/><object at="1 0 0"/><object at="90 0 0"/></object>
            </object>
            <object name="second"><OnMaps maps="40100"/>
                <object name="sign"><object/></object>
                <object><GetWaypoint/><object at="2 0 0"/><object at="90 0 0"/></object>
                <object><GetWaypoint/><object at="3 0 0"/><object at="90 0 0"/></object>
            </object>
        </object>
        <object name="groundMapCubeParent">
            <object name="x=0" at="5 0 0"><MapCube dic_type_vec3="40100: 6 0 0"/></object>
            <object name="x=1"><MapCube dic_type_vec3Save="40100: 7 0 0"/><OnMaps maps="40100"/></object>
        </object>
        <object name="tableMapCubeParent"/><object name="npcMapCubeParent"/>
    </object>)");

    const struct {
        int layer;
        size_t routes;
        float start;
        std::vector<float> slots;
    } cases[] = {{0, 1, 1, {5}}, {1, 2, 2, {6, 7}}, {2, 2, 2, {5}}};  // the last keeps the routes before it
    for (const auto& c : cases) {
        CAPTURE(c.layer);
        SaveManager::me->_xunhuanSelectBattleLine = c.layer;
        StartBattle();
        CHECK(GetWaypointManager::me->routeList.size() == c.routes);
        CHECK(Enemies().at(0)->waypoints.front()->Position().x == c.start);
        std::vector<float> slots;
        for (const auto& slot : MapCubeParent::SlotsOf(maps)) slots.push_back(slot->object->Position().x);
        CHECK(slots == c.slots);
    }

    ExpectTrouble("没有对该模式的数据处理");
    LevelData::me->SetDataToSaveManager(LevelMode::PaTa);
    CHECK(SaveManager::me->levelMode == LevelMode::XunHuan);
    SaveManager::me->levelMode = LevelMode::Season;
    CHECK(LevelData::MapTypeID() == 50000);
}

TEST_CASE_FIXTURE(WholeBattle, "the tools for maps keep and restore a layout")
{
    engine::Object &slots = *MapCubeParent::me->object, &slot = *Slot("x=0").object;
    JB_MapCubeSetting& tool = *slots.Get<JB_MapCubeSetting>();
    const Vec3 first = slot.LocalPosition(), second{1, 2, 3};
    tool.SaveThisPos();
    slot.SetLocalPosition(second);
    for (const char* name : {"40300", "50000"}) {
        tool.mapName = name;
        tool.SaveThisPos();
    }
    tool.SetPos();
    CHECK(slot.LocalPosition() == first);
    Slot("x=0").ChangeToNewLevelPos(40300);
    CHECK(slot.LocalPosition() == second);
    tool.HideMark();
    CHECK_FALSE(slot.Child(0)->IsActive());

    const engine::Object& effect = engine::Object::Create("SelectEffect", &slot);
    slots.Get<UI_MapCubeLayer>()->ChangeLayer();
    slots.Get<UI_MapCubeLayer>()->CloseEffect();
    CHECK(slot.layer == engine::Layers::Authoring);
    CHECK_FALSE(effect.IsActive());

    engine::World::FindFirst<JB_ShowHide>()->SettingBattleMode();
    CHECK(GameManager::gameManager->battle_Go_Camera->IsRunning());
    engine::World::FindFirst<JB_ShowHide>()->SettingStartMode();
    CHECK_FALSE(GameManager::gameManager->battle_Go_Camera->IsRunning());
}
