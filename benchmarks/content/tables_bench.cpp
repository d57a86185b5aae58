/*
 * Times how SaveManager's tables are filled from the content bundle. The bundle is opened again
 * before each round with the clock stopped, so that only GetLocalData counts.
 */
#include <benchmark/benchmark.h>

#include "account/player/SaveManager.h"
#include "content/BundleManager.h"
#include "data/Roles.h"
#include "engine/assets/Resources.h"
#include "engine/core/World.h"

using namespace MyGame;

// All tables of the game, from the packed and scrambled bundle to the player's state.
static void load_tables(benchmark::State& state)
{
    engine::World::Reset();
    engine::Resources::SetFolders({"build/content"});
    engine::Object::Create("bundles").Add<BundleManager>();
    SaveManager& save = engine::Object::Create("player").Add<SaveManager>();
    // After this the loop below does not run at all.
    if (!save.dataTankM) state.SkipWithError("there is no packed content");

    for (auto _ : state) {
        state.PauseTiming();
        // Empties the tables, so that no round finds those of the last one.
        static_cast<GameTables&>(save) = {};
        BundleManager::me->BreakABALL();
        BundleManager::me->BreakAB_Path("com_data", 0);
        state.ResumeTiming();
        BundleManager::me->GetLocalData();
    }
    engine::World::Reset();
}
BENCHMARK(load_tables)->Unit(benchmark::kMillisecond);
