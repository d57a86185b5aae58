#include "battle/battle_fixture.h"
#include "battle/events/BattleCanon.h"
#include "battle/field/GetWaypointManager.h"
#include "battle/hud/SettingPanel.h"
#include "battle/picks/cRoleLevelBox.h"
#include "engine/drawing/Camera.h"
#include "engine/text/Numbers.h"
#include "rules/Items.h"

using namespace MyGame;
using engine::Ref;

static kCreatRandomRoleManager& Points() { return *kCreatRandomRoleManager::me; }

TEST_CASE_FIXTURE(WholeBattle, "a battle is won once all 31 waves have fallen")
{
    const int stamina = SaveManager::me->dic_HaveItems[Item::stamina];
    StartBattle();
    SaveManager::me->dic_levelOpen.clear();
    CHECK(SaveManager::me->dic_HaveItems[Item::stamina] == stamina - 5);
    CHECK(engine::TimeScale() == doctest::Approx(2.3));
    CHECK(RunUntil([] {
        KillAll();
        TakePick();
        return GameManager::_victoryID > 0;
    }));
    CHECK(EnemyOpen::b_isVictory);
    CHECK(EnemyOpen::me->_waveOver == 31);
    CHECK(SaveManager::gamePause);
    CHECK(engine::TimeScale() == 1);
    CHECK(GameManager::list_inBattleTanks.empty());
    Settle();
    CHECK(SaveManager::me->dic_levelOpen.at("1|40000") == 31);
}

TEST_CASE_FIXTURE(WholeBattle, "a battle is lost with the base, and counts the waves that were over")
{
    StartBattle();
    RunUntil([] {
        if (EnemyOpen::me->_waveOver == 3) return true;
        KillAll();
        return false;
    });
    SupplyHome::me->SetDamage(49);
    CHECK(GameManager::_victoryID == 0);
    CHECK(RunUntil([] { return GameManager::_victoryID > 0; }));  // by the next enemy at the end of its way
    CHECK_FALSE(EnemyOpen::b_isVictory);
    CHECK(EnemyOpen::me->_waveOver == 3);
}

TEST_CASE_FIXTURE(WholeBattle, "who gives up early in a wave waits for the end")
{
    StartBattle();
    SettingPanel::me->OpenPausePannel();
    Run(20);
    CHECK(SaveManager::gamePause);
    CHECK(Enemies().size() == 1);
    SettingPanel::me->ClosePausePannel();
    CHECK_FALSE(SaveManager::gamePause);

    const struct {
        int sinceWave;
        bool b_waits;
    } cases[] = {{3, true}, {12, false}};
    for (const auto [sinceWave, b_waits] : cases) {
        GameManager::_victoryID = 0;
        EnemyOpen::me->_nowtimer = sinceWave;
        SettingPanel::me->ToFailure();
        CHECK((GameManager::_victoryID == 0) == b_waits);
        Run(6.1f);
        CHECK(GameManager::_victoryID == 1);
    }
}

TEST_CASE_FIXTURE(WholeBattle, "the battle goes on behind the lobby")
{
    StartBattle();
    IdleModeManager::me->BtnReturnToLobby();
    CHECK(engine::TimeScale() == 1);
    CHECK_FALSE(GameManager::gameManager->battle_Go_Camera->IsRunning());
    const engine::Vec3 place = Enemies().at(0)->object->Position();
    Run(2);
    CHECK(Enemies().at(0)->object->Position() != place);

    IdleModeManager::me->BtnReturnToBattle();
    CHECK(engine::TimeScale() == doctest::Approx(2.3));
    IdleModeManager::me->BtnGoBattle();  // anew, with an empty field
    Run(2);
    CHECK(Enemies().empty());
}

// What happened to everybody, as precisely as numbers can be written.
static std::string BattleReport()
{
    WholeBattle world({{.wave = 0, .count = 8}, {.wave = 1, .count = 10, .enemyLines = "1|1|1", .route = 9}});
    world.StartBattle();
    std::string report;
    for (int i = 0; i < 60; ++i) {
        Points().CreatRadomRole();
        world.TakePick();
        world.Run(1);
        for (const Ref<EnemyAI>& enemy : world.Enemies())
            report += engine::PrintNumber(enemy->_hp) + "@" + engine::PrintNumber(enemy->object->Position().x) + " ";
        for (const Ref<TankAI>& tank : GameManager::list_inBattleTanks)
            report += std::to_string(tank->chKey) + "*" + std::to_string(tank->_battleStar) + " ";
    }
    return report;
}

TEST_CASE("the same chance brings the same battle, hit by hit")
{
    const std::string first = BattleReport();
    CHECK(first.size() > 1000);
    CHECK(BattleReport() == first);
}

// ==== waves

TEST_CASE("groups of a wave come one by one, in their time and on their route")
{
    ExpectTrouble("_unknown");
    WholeBattle world({{.wave = 0, .count = 2},
                       {.wave = 0, .count = 1, .delay = 4, .route = 1},
                       {.wave = 1, .count = 1, .delay = 10},
                       {.wave = 2, .count = 2, .enemyLines = "2"},      // there is no such model
                       {.wave = 3, .count = 1, .enemyLines = "1|2"}});  // the last kind never comes
    SaveManager::me->dataEnemyM.asset->Table.Rows[2].prefab += "_unknown";
    world.StartBattle();
    CHECK(world.Enemies().size() == 1);
    world.Run(0.6f);
    CHECK(world.Enemies().size() == 2);
    world.Run(4 * 2.3f - 1);
    CHECK(world.Enemies().size() == 2);
    world.Run(1);
    REQUIRE(world.Enemies().size() == 3);
    CHECK(world.Enemies()[2]->waypoints == GetWaypointManager::me->GetOne(1));

    world.KillAll();
    world.Run(0.2f);  // an empty field does not wait
    CHECK(EnemyOpen::me->_waveNow == 1);
    CHECK(world.Enemies().size() == 1);
    world.KillAll();
    world.Run(1);
    CHECK(EnemyOpen::me->_waveNow == 3);
    CHECK(world.Enemies().size() == 1);
}

TEST_CASE_FIXTURE(WholeBattle, "enemies that others call hold the wave open")
{
    StartBattle();
    const Ref<EnemyAI> caller = Enemies().at(0);
    GameManager::gameManager->CreatEnmey({._enemyLine = 1,
                                          .frmEnemyPos = caller->object->Position(),
                                          .waypoints = caller->waypoints,
                                          ._index = 1,
                                          ._count = 2});
    Run(1);
    CHECK(Enemies().size() == 3);
    caller->SetDamage(1e9f, nullptr, HitType::normal);
    Run(1);
    CHECK(EnemyOpen::me->_waveNow == 0);
    KillAll();
    Run(0.1f);
    CHECK(EnemyOpen::me->_waveNow == 1);
}

// ==== slots and roles

TEST_CASE_FIXTURE(WholeBattle, "a summon is paid when there is room for the role")
{
    StartBattle();
    GameManager& field = *GameManager::gameManager;
    const int gunner = 1, bulwark = 0;  // the one stands on the bench, the other where it likes
    const int bench = int(MapCubeParent::SlotsOf(*MapCubeParent::me->tableMapCubeParent).size());
    for (int i = 0; i < bench; ++i) CHECK(field.CreatNewRoleToPlace(gunner));
    CHECK_FALSE(field.CreatNewRoleToPlace(gunner));
    CHECK(field.CreatNewRoleToPlace(bulwark));
    Run(0.5f);
    CHECK(GameManager::list_inBattleTanks.size() == bench + 1);
    CHECK(Slot("x=0").tankAI->chKey == bulwark);
    CHECK(Slot("P=2").tankAI->chKey == gunner);

    TeamDataManager::me->dic_TeamDataOtherMode["season"] = {gunner};
    Points().CreatRadomRole();
    CHECK(Points().B_CanPay(6));
    TeamDataManager::me->dic_TeamDataOtherMode["season"] = {bulwark};
    Points().CreatRadomRole();
    CHECK(Points().B_CanPay(5));
    CHECK_FALSE(Points().B_CanPay(6));
    TeamDataManager::me->dic_TeamDataOtherMode["season"] = {};
    Points().CreatRadomRole();
    CHECK(Points().B_CanPay(5));
}

TEST_CASE_FIXTURE(WholeBattle, "a dropped role moves, changes places, merges or stays")
{
    StartBattle();
    GameManager& field = *GameManager::gameManager;
    const int gunner = 1, bulwark = 0, medic = 3;
    TeamDataManager::me->dic_TeamDataOtherMode["season"] = {medic};

    const struct {
        const char* what;
        int line, star;
        const char* target;
        int otherLine, otherStar;  // -1: nobody is there
        int lineThere, starThere, lineBehind;
        int paid;
    } cases[] = {
        {"move", gunner, 0, "P=1", -1, 0, gunner, 0, -1, 1},
        {"a shooter has no place on the battlefield", gunner, 0, "x=0", -1, 0, -1, 0, gunner, 0},
        {"nobody stands on the road", bulwark, 0, "N=0", -1, 0, -1, 0, bulwark, 0},
        {"other roles change places", gunner, 1, "P=1", bulwark, 1, gunner, 1, bulwark, 1},
        {"other stars too", gunner, 1, "P=1", gunner, 2, gunner, 1, gunner, 1},
        {"alike: merge", gunner, 4, "P=1", gunner, 4, medic, 5, -1, 0},
        {"five stars are the most", gunner, 5, "P=1", bulwark, 5, bulwark, 5, gunner, 0},
    };
    for (const auto& c : cases) {
        CAPTURE(c.what);
        field.AllTankDown();
        kCreatRandomRoleManager::AC_InitSet();
        MapCube &from = Slot("P=0"), &target = Slot(c.target);
        field.CreatOneTank(c.line, from, c.star);
        if (c.otherLine >= 0) field.CreatOneTank(c.otherLine, target, c.otherStar);
        Run(0.5f);
        field.PlaceTank(target, *from.tankButton);
        Run(0.5f);

        CHECK((target.tankAI ? target.tankAI->chKey : -1) == c.lineThere);
        if (target.tankAI) CHECK(target.tankAI->_battleStar == c.starThere);
        if (target.tankAI) CHECK(target.tankAI->object->Position() == target.object->Position());
        CHECK((from.tankAI ? from.tankAI->chKey : -1) == c.lineBehind);
        CHECK(Points().B_CanPay(6) == (c.paid == 0));
    }
}

TEST_CASE_FIXTURE(WholeBattle, "a fallen role stands up again; a removed one leaves its slot to others")
{
    StartBattle();
    GameManager& field = *GameManager::gameManager;
    MapCube& slot = Slot("x=0");
    field.CreatOneTank(0, slot, 2);
    Run(0.5f);
    const Ref<TankAI> tank = slot.tankAI;
    tank->SetDamage(1e9f, false, 100, false);
    CHECK(GameManager::list_inBattleTanks.empty());
    Run(0.1f);
    CHECK(GameManager::list_inBattleTanks.size() == 1);
    CHECK(tank->_hp == tank->_allhp);
    CHECK(tank->_battleStar == 2);

    slot.RemoveTank();
    Run(0.1f);
    CHECK_FALSE(tank);
    CHECK(slot.B_TankisNULL());
    CHECK(field.mapCubeList.empty());
}

TEST_CASE_FIXTURE(WholeBattle, "a loaded cannon hits who stands before it, once")
{
    StartBattle();
    engine::World::FindFirst<BattleCanon>(true)->object->SetActive(true);
    BattleCanon& cannon = *engine::World::Find("cannon")->Get<BattleCanon>();
    EnemyAI& enemy = *Enemies().at(0);
    enemy._hp = enemy._allhp = 10000;
    enemy.SetSlow(0.001f, 200, false);
    const auto lostByShot = [&] {
        enemy.object->SetPosition(cannon.object->ToWorld({0, 0, 9}));
        Run(0.1f);
        const float before = enemy._hp;
        cannon.Fire();
        return before - enemy._hp;
    };
    CHECK(lostByShot() == 0);
    Run(45);
    CHECK(lostByShot() == doctest::Approx(800).epsilon(0.2));
    CHECK(lostByShot() == 0);
}

// ==== points, levels and picks

TEST_CASE_FIXTURE(WholeBattle, "kills bring points one by one and a pick with each level")
{
    StartBattle();
    for (int i = 0; i < 6; ++i) Points().MinusCount();
    const auto report = [](EnemyType type, bool b_boss) {
        kCreatRandomRoleManager::AC_GetFrmEneyDead(type, 1, b_boss);
    };
    for (int kill = 0; kill < 7; ++kill) report(EnemyType::NormalII, false);  // 21 points, 7 experience of 10
    Run(1.9f);
    CHECK_FALSE(Points().B_CanHaveOne());
    Run(2);
    CHECK(Points().B_CanHaveOne());
    CHECK_FALSE(SaveManager::gamePause);

    report(EnemyType::Boss, true);
    Run(4.8f);
    CHECK_FALSE(SaveManager::gamePause);
    Run(0.4f);
    CHECK(SaveManager::gamePause);
    TakePick();
    CHECK_FALSE(SaveManager::gamePause);
    int levels = 0;
    for (const auto& [line, level] : SaveManager::me->dic_ChKey_BattleLevel) levels += level - 1;
    CHECK(levels == 2);
}

TEST_CASE_FIXTURE(WholeBattle, "every ten battle levels bring a talent")
{
    ExpectTrouble("池子不够用");
    StartBattle();
    SaveManager& save = *SaveManager::me;
    TeamDataManager::me->dic_TeamDataOtherMode["season"] = {1};
    save.dic_ChKey_BattleLevel[1] = 8;
    Points().cSelectRandomUp->ShowRoleUpSelect();
    TakePick();
    CHECK(save.dic_ChKey_BattleLevel[1] == 10);
    CHECK(SaveManager::gamePause);
    CHECK(save.dic_ChKey_BattleSkill[1].empty());
    TakePick();
    CHECK(save.dic_ChKey_BattleSkill[1].size() == 1);
    CHECK_FALSE(SaveManager::gamePause);

    Points().cRoleLevelBox->BtnSelecMe(1);
    CHECK(save.dic_ChKey_BattleLevel[1] == 11);
    CHECK_FALSE(Points().B_CanPay(5));
    save.dic_ChKey_BattleLevel[1] = 30;
    Points().cRoleLevelBox->BtnSelecMe(1);
    CHECK(Points().B_CanPay(4));
    Points().cSelectRandomUp->ShowRoleUpSelect();  // nobody is left to choose from
    CHECK_FALSE(SaveManager::gamePause);
}

TEST_CASE("roles that were offered often come less often")
{
    engine::World::Reset();
    kCreatRandomRoleManager::selectionCount = {{1, 9}};
    kCreatRandomRoleManager::positionHistory = {{1, {{0, 9}}}};
    int first = 0;
    for (int i = 0; i < 1000; ++i) {
        auto counts = kCreatRandomRoleManager::selectionCount;
        auto places = kCreatRandomRoleManager::positionHistory;
        first += cSelectRandomUp::GetWeightedRandomSelection({1, 2, 3, 4}, 3).front() == 1;
        kCreatRandomRoleManager::selectionCount = counts;
        kCreatRandomRoleManager::positionHistory = places;
    }
    CHECK(first < 20);  // 1 in 300
    CHECK(cSelectRandomUp::GetWeightedRandomSelection({1, 2}, 3).size() == 2);
}
