/*
 * Checks the life of objects and components: creation, start, copying, destruction, routines,
 * delayed calls, errors and scenes. Most cases let a Probe write its hooks into the shared list
 * notes, advance the world with World::Frame and compare the list, so the order of entries matters
 * as much as their presence. FreshWorld resets the world and then empties the list before each
 * case. Cases also clear it midway to drop the entries of their own preparation.
 */
#include <doctest/doctest.h>

#include <algorithm>

#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "engine/core/Scenes.h"
#include "engine/core/World.h"
#include "testing.h"

using namespace engine;

namespace {

std::vector<std::string> notes;

struct FreshWorld {
    // The list is cleared after the reset, so that anything old objects might write while they go
    // does not leak into the new case.
    FreshWorld()
    {
        World::Reset();
        notes.clear();
    }
};

// Runs frames of a sixtieth of a second until the game clock has moved on by the given time. The
// time scale must be above 0, or the end is never reached.
void RunGameSeconds(float seconds)
{
    for (const double end = GameTime() + seconds; !IsDue(end, GameTime());) World::Frame(1 / 60.0);
}

// A component that records its hooks. OnCreated also makes it the current me, so the Probe created
// last wins, starts FillTables and subscribes Press to its own event.
class Probe : public Component {
public:
    static Ref<Probe> me;
    int number = 7;
    std::string text;
    Ref<Object> partner;
    Event<> pressed;
    Routine Twice()
    {
        number = 1;
        co_await NextFrame();
        number = 2;
    }
    Routine After(Wait wait, std::string note)
    {
        co_await wait;
        notes.push_back(note);
    }
    // Its condition is true from the start, so it tests that a routine begun within OnCreated gets
    // past its wait and that its handle then turns false.
    Routine FillTables()
    {
        co_await Until([] { return true; });
        text = "filled";
    }
    void OnCreated() override
    {
        me = *this;
        handle = StartRoutine(FillTables());
        pressed.Add(*this, &Probe::Press);
        notes.push_back("created " + object->GetName());
    }
    void OnStarted() override { notes.push_back("started " + object->GetName() + " " + std::to_string(number)); }
    void OnDestroyed() override { notes.push_back("destroyed " + object->GetName()); }
    void Press() { notes.push_back("pressed " + object->GetName()); }
    RoutineHandle handle;
};
Ref<Probe> Probe::me;
// C++ keeps no member names at run time, so they are given here. Messages about empty handles
// quote them, as in "Probe.partner (Object) has gone", and Delay asks for "Press" by name.
const auto listedProbe = Class<Probe>("Probe")
                             .Static("me", &Probe::me)
                             .Field("text", &Probe::text)
                             .Optional("partner", &Probe::partner)
                             .Operation("Press", &Probe::Press);

class Raiser : public Component {
public:
    int frames = 0;
    bool b_raise = false;

private:
    void OnFrame() override
    {
        // Counted before the empty handle is used, so that frames grows even in a call that ends
        // with an error.
        ++frames;
        if (b_raise) Ref<Probe>()->number = 3;
    }
};

class StepCounter : public Component {
public:
    int steps = 0;
    std::vector<int> frameNumbers;
    void OnStep() override
    {
        ++steps;
        // Equal neighbours in this list mean that several steps ran within one frame.
        frameNumbers.push_back(FrameCount());
    }
};

}  // namespace

TEST_CASE_FIXTURE(FreshWorld, "a routine runs to its first wait inside the call that starts it")
{
    Probe& probe = Object::Create("a").Add<Probe>();
    const RoutineHandle twice = probe.StartRoutine(probe.Twice());
    CHECK(probe.number == 1);
    CHECK(twice);
    World::Frame(1 / 60.0);
    CHECK(probe.number == 2);
    CHECK_FALSE(twice);
    CHECK(probe.text == "filled");
    CHECK_FALSE(probe.handle);
}

TEST_CASE_FIXTURE(FreshWorld, "created runs inside the copy call, started once and later, with the maker's fields")
{
    Object& card = Object::Create("card");
    Object& label = Object::Create("label", &card);
    Probe& probe = card.Add<Probe>();
    probe.text = "changed";
    probe.partner = label;
    probe.number = 5;
    World::Frame(0.1);
    notes.clear();

    Object& copy = card.Copy();
    const Ref<Probe> twin = copy.Get<Probe>();
    CHECK(notes == std::vector<std::string>{"created card (Copy)"});
    twin->number = 42;
    // The original's partner is its own child label. The copy must point to its own child instead,
    // or both cards would share one label.
    CHECK(twin->partner == copy.Child(0));  // led into the copy
    twin->pressed.Call();
    World::Frame(0.1);
    World::Frame(0.1);
    // A single "pressed" shows that the copy did not take over the original's subscription besides
    // its own. "started" comes with the first frame after the copy, so it already sees 42, and the
    // second frame does not repeat it.
    CHECK(notes == std::vector<std::string>{"created card (Copy)", "pressed card (Copy)", "started card (Copy) 42"});
}

TEST_CASE_FIXTURE(FreshWorld, "what is destroyed leaves the tree at once and every reference at the end of the frame")
{
    Object& parent = Object::Create("parent");
    Object::Create("stays", &parent);
    const Ref<Probe> going = Object::Create("goes", &parent).Add<Probe>();
    Probe::me = going;
    const std::vector<Ref<Probe>> list{going};

    going->object->Destroy();
    // Until the frame ends the reference still holds, though the parent has already lost the
    // child.
    CHECK(going);
    CHECK(parent.ChildCount() == 1);
    CHECK_FALSE(parent.Find("goes"));
    World::Frame(0.1);
    CHECK_FALSE((going || list[0] || Probe::me));
    // Gone references still compare as equal, since they keep pointing to the same component.
    CHECK(list[0] == going);
    CHECK(going->number == 7);  // plain fields stay readable, operations do not work
    CHECK_THROWS(going->object->SetActive(false));
    CHECK(notes.back() == "destroyed goes");
    // It was destroyed before its first frame, so it is never started.
    CHECK(std::ranges::count(notes, "started goes 7") == 0);
}

TEST_CASE_FIXTURE(FreshWorld, "an error ends only the hook it happened in")
{
    ExpectTrouble("Raiser.OnFrame of r: ");
    int errors = 0;
    const int listener = ListenToLog([&](LogKind kind, const std::string&) { errors += kind == LogKind::error; });
    Raiser* all[3];
    for (Raiser*& raiser : all) raiser = &Object::Create("r").Add<Raiser>();
    all[1]->b_raise = true;
    World::Frame(0.1);
    World::Frame(0.1);
    // The listener holds a reference to the local errors and must be removed before this case
    // returns.
    StopListeningToLog(listener);
    for (const Raiser* raiser : all) CHECK(raiser->frames == 2);
    // One error in each of the two frames: the raiser is called again after its first error, and
    // its neighbours miss no frame.
    CHECK(errors == 2);
}

TEST_CASE_FIXTURE(FreshWorld, "an empty handle says which one it is")
{
    // Other cases set this static too. The message says "never set" and not "has gone", so the
    // reset must have emptied it.
    CHECK_THROWS_WITH(*Probe::me, "Probe::me (Probe) was never set");
    CHECK_THROWS_WITH(*Ref<Probe>(), "a handle (Probe) was never set");

    Probe& probe = Object::Create("a").Add<Probe>();
    probe.partner = Object::Create("b");
    probe.partner->Destroy();
    World::Frame(0.1);
    CHECK_THROWS_WITH(*probe.partner, "Probe.partner (Object) has gone");
}

TEST_CASE_FIXTURE(FreshWorld, "what is put below a destroyed object goes with it")
{
    Object &parent = Object::Create("parent"), &moved = Object::Create("moved");
    parent.Destroy();
    // The list is evaluated from left to right, so the copy is made while moved still stands
    // outside the destroyed parent. Only afterwards is moved itself put below it.
    const Ref<Thing> newcomers[] = {moved.Copy(&parent), parent.Add<Probe>(), Object::Create("made", &parent), moved};
    moved.SetParent(&parent);
    World::Frame(0.1);
    for (const Ref<Thing>& newcomer : newcomers) CHECK_FALSE(newcomer);
}

TEST_CASE_FIXTURE(FreshWorld, "a part follows what carries it, whichever of them was asked in between")
{
    Object& tank = Object::Create("tank");
    Object& turret = Object::Create("turret", &tank);
    Object& gun = Object::Create("gun", &turret);
    float x = 0;
    // The tank moves before each question, and the questions skip about in the tree. A position
    // remembered from an earlier question and not marked as outdated would show up here.
    for (const Object* asked : {&gun, &tank, &tank, &turret, &gun, &gun}) {
        tank.SetLocalPosition({++x, 0, 0});
        CHECK(asked->Position().x == x);
    }

    Object& ship = Object::Create("ship");
    ship.SetLocalPosition({0, 0, 5});
    turret.SetParent(&ship);
    ship.SetLocalPosition({0, 0, 7});
    // Changing the parent keeps the place in the world, so the turret sits at z -5 below the ship
    // at 5. With the ship at 7 the gun comes to 7 - 5 = 2, while x stays 6 from the loop.
    CHECK(gun.Position() == Vec3(x, 0, 2));
}

TEST_CASE_FIXTURE(FreshWorld, "switching off ends routines for good, not delayed calls")
{
    Probe& probe = Object::Create("a").Add<Probe>();
    probe.StartRoutine(probe.After(Seconds(1), "routine"));
    probe.Delay(1, "Press");
    probe.object->SetActive(false);
    probe.object->SetActive(true);
    notes.clear();
    RunGameSeconds(2);
    CHECK(notes == std::vector<std::string>{"started a 7", "pressed a"});

    notes.clear();
    probe.Delay(3, "Press");
    probe.StartRoutine(probe.After(Seconds(3), "routine"));
    RunGameSeconds(2.2f);
    // At 2.2 s both are still waiting for 3 s. The further second takes the clock to 3.2 s, where
    // only the delayed call is left.
    probe.StopAllRoutines();
    RunGameSeconds(1);
    CHECK(notes == std::vector<std::string>{"pressed a"});
}

TEST_CASE_FIXTURE(FreshWorld, "a condition may start and stop routines, its own too")
{
    Probe& probe = Object::Create("a").Add<Probe>();
    // The probe comes as a parameter because parameters are copied into the coroutine's frame,
    // while captures would stay in the lambda object.
    const auto wait = [](Probe* at) -> Routine {
        co_await Until([at] {
            if (at->number < 100) return ++at->number, false;
            // A hundred routines are enough to make a growing list move its elements while one of
            // them is being asked. Stopping them all includes the asking routine, so it must not
            // go on although the condition returns true.
            for (int i = 0; i < 100; ++i) at->StartRoutine(at->After(Seconds(1), "late"));
            at->StopAllRoutines();
            return true;
        });
        notes.push_back("went on");
    };
    probe.StartRoutine(wait(&probe));
    probe.number = 100;
    notes.clear();
    RunGameSeconds(2);
    CHECK(notes == std::vector<std::string>{"started a 100"});
}

TEST_CASE_FIXTURE(FreshWorld, "waits follow their clock, and steps catch up with game time")
{
    Probe& probe = Object::Create("a").Add<Probe>();
    StepCounter& counter = probe.object->Add<StepCounter>();
    struct {
        float scale;
        std::vector<std::string> ended;
    } cases[] = {{2.3f, {"game", "real"}}, {0, {"real"}}};
    for (const auto& [scale, ended] : cases) {
        SetTimeScale(scale);
        CHECK(TimeScale() == scale);
        probe.StopAllRoutines();
        probe.StartRoutine(probe.After(Seconds(2.3f), "game"));
        probe.StartRoutine(probe.After(RealSeconds(1), "real"));
        notes.clear();
        counter.steps = 0;
        // Sixty frames make one real second and, at scale 2.3, 2.3 game seconds. Both waits thus
        // fall due on the very last frame, and rounding in the summed time must not delay them by
        // another.
        for (int i = 0; i < 60; ++i) World::Frame(1 / 60.0);
        std::erase(notes, "started a 7");
        CHECK(notes == ended);
        // A step lasts 2.3 s / 115 = 0.02 s of game time. With the scale at 0 none are expected;
        // the margin of one allows for rounding.
        CHECK(std::abs(counter.steps - 115 * (scale > 0)) <= 1);
    }
    CHECK(std::ranges::adjacent_find(counter.frameNumbers) != counter.frameNumbers.end());
}

TEST_CASE_FIXTURE(FreshWorld, "a scene loaded over itself destroys the old things before it creates the new")
{
    ExpectTrouble("there is no scene 9");
    // Scene 1 has a name and any other index an empty one, which counts as no scene. C is switched
    // off before its Probe is added, which holds back OnCreated until C is switched on.
    Scenes::SetProvider([](int index, std::string_view) {
        return Scenes::Source{index == 1 ? "Lobby" : "", [] {
                                  Object::Create("A").Add<Probe>();
                                  Object& off = Object::Create("C");
                                  off.SetActive(false);
                                  off.Add<Probe>();
                              }};
    });
    CHECK_FALSE(Scenes::LoadInBackground(9));
    REQUIRE(Scenes::Load(1));
    World::Frame(0.1);
    Probe& kept = Object::Create("kept").Add<Probe>();
    kept.object->KeepOverScenes();
    kept.StartRoutine(kept.After(Seconds(1), "went on"));
    World::Frame(0.1);

    notes.clear();
    const auto progress = Scenes::LoadInBackground(1);
    REQUIRE(progress);
    float highest = 0;
    for (; !progress->b_done; World::Frame(0.1)) highest = std::max(highest, progress->progress);
    // Progress must not reach 1 while the load is still unfinished.
    CHECK(highest < 1);
    CHECK(Probe::me->object->GetName() == "A");
    RunGameSeconds(1.1f);
    World::Find("C")->SetActive(true);
    // The old C leaves no "destroyed" because its Probe was never created. The routine of kept
    // outlives the change of scenes, and the new C reports only once it is switched on.
    CHECK(notes == std::vector<std::string>{"destroyed A", "created A", "started A 7", "went on", "created C"});
}
