// What the shipped stages bring.
#include <algorithm>
#include <set>

#include "account/player/SaveManager.h"
#include "battle/battle_fixture.h"
#include "battle/field/GetWaypointManager.h"
#include "data/Enemies.h"
#include "data/Levels.h"
#include "engine/storage/Files.h"
#include "engine/text/Csv.h"
#include "ui/UIManager.h"
#include "units/enemies/EnemyShield.h"
#include "units/enemies/EnemySkills.h"

using namespace engine;
using namespace MyGame;

namespace {

struct ShippedStages : AccountWorld {
    ShippedStages()
    {
        LogIn();
        SaveManager::me->dic_levelOpen = {{"1|40000", 31}};
        WholeBattle::OpenLobby();
    }

    static std::vector<WaveChildDataClass> GroupsOf(int layer)
    {
        const auto plan = UIManager::GetLevelWaveData(SaveManager::me->dataLevelXunHuan[layer].waveDataChild);
        REQUIRE(plan.asset);
        return plan.asset->Table.Rows;
    }

    // The kinds of waves, by layer.
    static std::vector<std::string> Shapes()
    {
        std::vector<std::string> shapes;
        for (const std::vector<std::string>& row : ReadCsv(Files::Read("assets/waves/layers.csv").value()))
            shapes.push_back(row.at(1));
        shapes.erase(shapes.begin());
        return shapes;
    }

    // With those whom they call or leave behind.
    static std::set<int> EnemiesOf(int layer)
    {
        constexpr int spawnsAtDeath = 12, summons = 13;
        std::set<int> lines;
        for (const WaveChildDataClass& group : GroupsOf(layer))
            for (const int line : UIManager::StringToIntList(group._enemyLines)) {
                lines.insert(line);
                for (const PassiveSkillDataClass& skill : SkillsOf(line)) {
                    if (skill._typeID == spawnsAtDeath) lines.insert(int(skill._float));
                    if (skill._typeID == summons) lines.insert(skill._special);
                }
            }
        return lines;
    }

    static std::vector<PassiveSkillDataClass> SkillsOf(int line)
    {
        const SaveManager& save = *SaveManager::me;
        const EnemyDataClass& row = save.dataEnemyM[line];
        return {save.dataEnemySkillM[row._skillID1], save.dataEnemySkillM[row._skillID2],
                save.dataEnemySkillM[row._skillID3]};
    }
};

}  // namespace

TEST_CASE_FIXTURE(ShippedStages, "every stage has its map, its routes, 31 waves and their enemies")
{
    SaveManager& save = *SaveManager::me;
    GetWaypointManager& ways = *GetWaypointManager::me;
    for (int layer = 0; layer < save.dataLevelXunHuan.Count(); ++layer) {
        CAPTURE(layer);
        CHECK(UIManager::GetMap2D("map_" + std::to_string(save.dataLevelXunHuan[layer].sceneID)));
        save._xunhuanSelectBattleLine = layer;
        ways.routeList.clear();  // else a map without routes keeps those of the last one
        ways.Init();
        REQUIRE_FALSE(ways.routeList.empty());

        std::set<int> waves;
        for (const WaveChildDataClass& group : GroupsOf(layer)) {
            if (group._count > 0) waves.insert(group._wave);
            CHECK(group._climboutRouteID < int(ways.GetOne(group._routeID).size()) - 1);
        }
        CHECK(waves.size() == EnemyOpen::_waveMax + 1);
        for (const int line : EnemiesOf(layer)) {
            REQUIRE(line < save.dataEnemyM.Count());
            CHECK(UIManager::GetMonsterPrefab(save.dataEnemyM[line].prefab));
        }
    }
}

TEST_CASE_FIXTURE(ShippedStages, "each second stage brings something new, until all enemies and their skills are met")
{
    const SaveManager& save = *SaveManager::me;
    const auto isBoss = [&](int line) { return save.dataEnemyM[line].type == EnemyType::Boss; };
    const std::vector<std::string> shapes = Shapes();
    std::set<int> met, maps;
    std::set<std::string> known;
    for (int layer = 0, lastNew = 0; layer < save.dataLevelXunHuan.Count(); ++layer) {
        CAPTURE(layer);
        const std::set<int> enemies = EnemiesOf(layer);
        CHECK(std::ranges::count_if(enemies, isBoss) >= 3);  // the last stage draws them from all
        for (const int line : enemies)
            if (met.insert(line).second) lastNew = layer;
        if (maps.insert(save.dataLevelXunHuan[layer].sceneID).second) lastNew = layer;
        if (known.insert(shapes.at(layer)).second) lastNew = layer;
        if (layer < save.dataLevelXunHuan.Count() - 1) CHECK(layer - lastNew < 2);  // the last one brings them all
    }
    CHECK(met.size() == save.dataEnemyM.Count() - 1);  // row 0 is nobody

    std::set<int> skills;
    for (const int line : met)
        for (const PassiveSkillDataClass& skill : SkillsOf(line)) skills.insert(skill._typeID);
    for (int type = 1; type < 100; ++type)
        CHECK_MESSAGE(skills.contains(type) == (EnemySkill::Find(type) != nullptr), "nobody has the skill ", type);
}

TEST_CASE("each kind of waves is announced in the lobby before it first comes")
{
    const std::string dialogues = Files::Read("assets/panels/lobby/dialogue.xml").value();
    const std::vector<std::string> shapes = ShippedStages::Shapes();
    std::set<std::string> known{shapes.at(0)};
    for (size_t layer = 1; layer < shapes.size(); ++layer) {
        if (!known.insert(shapes[layer]).second) continue;
        CAPTURE(layer);
        const auto won = [](size_t stage) { return "1|" + std::to_string(40000 + stage); };
        CHECK(dialogues.find(won(layer) + "&amp;" + won(layer - 1)) != std::string::npos);
    }
}

TEST_CASE("the Projector's dome keeps the bench's shots from it, but only while it is up")
{
    WholeBattle battle({{.enemyLines = "28", .hpUp = 1e5f}});
    battle.StartBattle();
    EnemyAI& projector = *battle.Enemies().at(0);
    const Ref<EnemyShield> dome = projector.object->GetBelow<EnemyShield>(true);
    REQUIRE(dome);
    REQUIRE(GameManager::gameManager->CreatNewRoleToPlace(WholeBattle::gunner));
    REQUIRE(battle.RunUntil([] { return !GameManager::list_inBattleTanks.empty(); }, 5));
    projector._index = int(projector.waypoints.size());
    projector.object->SetPosition(GameManager::list_inBattleTanks[0]->object->Position() + Vec3(0, 0, 7));

    REQUIRE(battle.RunUntil([&] { return !dome->object->IsActive(); }, 10));
    REQUIRE(battle.RunUntil([&] { return dome->object->IsActive(); }, 10));
    CHECK(projector._hp < projector._allhp);

    battle.Run(0.5f);  // shots that were inside already
    const float before = projector._hp;
    battle.Run(3.5f);
    CHECK(projector._hp == before);
}
