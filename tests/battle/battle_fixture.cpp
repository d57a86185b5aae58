/*
 * Prepares the lobby, the ads and the wave data for tests that play whole battles. PackContent
 * replaces the stage tables with the test's groups before the login, and OpenLobby builds the
 * scene and selects the first stage afterwards. SkipAds and Add extend the world that is already
 * running.
 */
#include "battle/battle_fixture.h"

#include "account/session/BackendManager.h"
#include "battle/LevelData.h"
#include "economy/services/ADManager.h"
#include "engine/assets/SceneReader.h"
#include "engine/assets/Scrambled.h"
#include "engine/core/Lifecycle.h"

namespace MyGame {

void WholeBattle::OpenLobby()
{
    engine::BuildScene(engine::Resources::Open("scene_lobby")->SceneText("Lobby"));
    Frames(20);  // the store fills over several of them

    // Back to the first stage. All of them have the same waves.
    SaveManager::me->_xunhuanSelectBattleLine = 0;
    LevelData::me->SetDataToSaveManager(LevelMode::XunHuan);
}

void WholeBattle::SkipAds()
{
    BackendManager::b_closeAD = true;
    engine::Object& ads = engine::Object::Create("ads");
    ads.SetActive(false);
    ADManager::me = ads.Add<ADManager>();
}

engine::Object& WholeBattle::Add(const char* tree)
{
    engine::Object& root = engine::BuildTree(tree);
    engine::Lifecycle::Wake(root);
    return root;
}

// Turns the groups into one wave table and stores it under the name of each stage in the packed
// content, so the choice of stage does not matter. The values of a row must keep the order of the
// columns.
void WholeBattle::PackContent(const std::vector<Group>& groups) const
{
    engine::TableText waves{{"name", "_wave", "_delayTime", "_routeID", "_enemyLines", "_hpUp", "_damageUp", "_count",
                             "_gapTime", "_climboutRouteID", "_newEnemyID"},
                            {}};
    for (const Group& group : groups)
        waves.rows.push_back({"", std::to_string(group.wave), std::to_string(group.delay), std::to_string(group.route),
                              group.enemyLines, std::to_string(group.hpUp), "0", std::to_string(group.count), "0.5",
                              "0", "0"});
    const auto stages = engine::OpenScrambled(PackedContent() + "/data_data_loop")->AssetNames();
    Pack("data_data_loop", "table", stages, engine::PackTable(*engine::FindTableClass(waves.columns), waves));
}

// Writes one bundle into the test's folder, with the same bytes under all the names.
void WholeBattle::Pack(const std::string& bundle, const char* kind, const std::vector<std::string>& names,
                       const std::string& bytes) const
{
    engine::BundleWriter writer(bundle);
    for (const std::string& name : names) writer.Add(kind, name, bytes);
    writer.Write((folder / bundle).string());
}

}  // namespace MyGame
