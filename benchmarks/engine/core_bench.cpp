/*
 * Benchmarks the engine's core with made-up scenes and no game code: the cost of a frame with many
 * objects, of copying a template, and the growth of memory over repeated scene loads. The world is
 * shared by the whole process, so each benchmark resets it before and after.
 */
#include <benchmark/benchmark.h>
#include <malloc.h>

#include "engine/core/Class.h"
#include "engine/core/Lifecycle.h"
#include "engine/core/Scenes.h"
#include "engine/core/World.h"

using namespace engine;

namespace {

class Turner : public Component {
public:
    float angle = 0;
    void OnFrame() override { angle += FrameTime(); }
};

class Waiter : public Component {
public:
    // A million seconds is over eleven days, so the routine stays waiting throughout.
    Routine Wait() { co_await Seconds(1e6f); }
    void OnCreated() override { StartRoutine(Wait()); }
};

class Part : public Component {
public:
    // Too long for the buffer inside a std::string, so that copying a Part allocates.
    std::string text = "a text that lies on the heap";
    Vec3 place{0};
    Ref<Object> partner;
};
const auto listed =
    Class<Part>("Part").Field("text", &Part::text).Field("place", &Part::place).Optional("partner", &Part::partner);

// Groups of ten: two frame hooks and two waiting routines in each.
void BuildScene(int objects)
{
    // A group and its nine children make ten objects, so 10,000 objects are 1,000 groups.
    for (int i = 0; i < objects; i += 10) {
        Object& group = Object::Create("group");
        for (int child = 1; child < 10; ++child) Object::Create("child", &group);
        group.Add<Turner>();
        group.Children()[0]->Add<Turner>();
        group.Children()[1]->Add<Waiter>();
        group.Children()[2]->Add<Waiter>();
    }
}

}  // namespace

// 10,000 objects, 2,000 of them with a frame hook, and 2,000 waiting routines.
static void frame_10k_objects(benchmark::State& state)
{
    World::Reset();
    BuildScene(10000);
    // One frame goes untimed, so that the work of the first does not count.
    World::Frame(1 / 60.0);
    for (auto _ : state) World::Frame(1 / 60.0);
    World::Reset();
}
BENCHMARK(frame_10k_objects)->Unit(benchmark::kMillisecond);

// 30 objects with 10 components, copied and destroyed.
static void copy_template(benchmark::State& state)
{
    World::Reset();
    Object& original = Object::Create("template");
    for (int i = 0; i < 29; ++i) {
        // Parts 0, 6, 12, 18 and 24 hang on the root, the others below the latest of these. With
        // the root that makes 30 objects, and every third part gives 10 components.
        Object& part = Object::Create("part", i % 6 ? original.Children().back() : &original);
        if (i % 3 == 0) part.Add<Part>().partner = original;
    }
    Lifecycle::MarkTemplate(original);
    if (original.GetAllBelow<Part>().size() != 10) state.SkipWithError("not 10 components");
    for (auto _ : state) {
        original.Copy().Destroy();
        // Timed as well, so what a frame still does after a Destroy counts.
        World::Frame(0);
    }
    World::Reset();
}
BENCHMARK(copy_template)->Unit(benchmark::kMicrosecond);

// How the memory in use grows when a scene is loaded over itself: 1 is not at all.
static void memory_after_100_scene_loads(benchmark::State& state)
{
    World::Reset();
    Scenes::SetProvider([](int, std::string_view) { return Scenes::Source{"scene", [] { BuildScene(2000); }}; });
    const auto load = [] {
        Scenes::Load(0);
        // A few frames pass before the memory is read, so that the load can settle.
        for (int i = 0; i < 3; ++i) World::Frame(1 / 60.0);
        return double(mallinfo2().uordblks);
    };
    for (auto _ : state) {
        const double first = load();
        for (int i = 0; i < 99; ++i) load();
        // Compares the memory after 100 further loads with that after the first; 1.05 would be a
        // growth of five percent.
        state.counters["value"] = load() / first;
    }
    state.SetLabel("times");
    Scenes::SetProvider({});
    World::Reset();
}
BENCHMARK(memory_after_100_scene_loads)->Iterations(1);
