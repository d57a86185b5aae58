/*
 * Runs the game frame by frame in a fixed order: physics steps, answers and input, frame hooks,
 * tweens and routines, layout, late hooks, drawing, and last the removal of destroyed things and
 * the scene switch. Later stages build on earlier ones, so moving a call changes what hooks see
 * and what is drawn.
 */
#include "engine/core/World.h"

#include "engine/animation/Animators.h"
#include "engine/animation/Tweens.h"
#include "engine/core/ClockState.h"
#include "engine/core/Delays.h"
#include "engine/core/Lifecycle.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/core/Routines.h"
#include "engine/core/SceneSwitch.h"
#include "engine/drawing/Drawing.h"
#include "engine/net/BackendClient.h"
#include "engine/net/Http.h"
#include "engine/physics/Physics.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Pointer.h"

namespace engine::World {

namespace {

struct DueAnswer {
    std::function<void()> call;
    std::string what;
};

}  // namespace

static std::vector<DueAnswer> answers;

static void Step()
{
    Lifecycle::StartDue();
    // Contacts come first, so that a volume which already holds an enemy is filled before its unit's
    // first step.
    Physics::FindContacts();
    Lifecycle::RunSteps();
    Animators::Advance(AnimatorMode::physics);
    Routines::ResumeSteps();
}

static void DeliverAnswers()
{
    Http::Poll();
    BackendClient::HandOver();
    // The list is emptied before the first call, so an answer queued by one of these calls waits
    // for the next frame.
    for (const DueAnswer& due : std::exchange(answers, {})) Guarded(due.what.c_str(), due.call);
    SceneSwitch::Advance();
}

void Frame(double realSeconds)
{
    // The clock decides how many steps a frame gets, which may be none.
    TheClock().BeginFrame(realSeconds);
    while (TheClock().BeginStep()) Step();

    DeliverAnswers();
    Pointer::Dispatch();

    // Once more after the steps, as answers and input may have made new components.
    Lifecycle::StartDue();
    Lifecycle::RunFrames();

    // Who waits as long as a tween lasts finds it finished.
    Tweens::Advance();
    Delays::Run();
    Routines::Resume();

    Animators::Advance(AnimatorMode::frame);
    Layout::Arrange();
    Lifecycle::RunLates();

    Drawing::Draw();

    Lifecycle::TakeAway();
    Routines::ResumeEnds();
    // The routines just resumed may have destroyed more, which goes before the next scene is
    // built.
    Lifecycle::TakeAway();
    SceneSwitch::Perform();
}

const std::vector<Object*>& Roots() { return Lifecycle::roots; }

Ref<Object> Find(Name name)
{
    for (Object* root : Lifecycle::roots) {
        if (root->GetNameKey() == name) return *root;
        if (Ref<Object> found = root->Find(name)) return found;
    }
    return nullptr;
}

Ref<Object> FindPath(std::string_view names)
{
    const size_t end = names.find('/');
    const Ref<Object> first = Find(names.substr(0, end));
    // For "panel/box/button", `first` is the panel and "box/button" is looked up from there. If
    // that fails, no later panel is tried.
    return first && end != names.npos ? first->FindPath(names.substr(end + 1)) : first;
}

void Answer(std::function<void()> call, std::string what) { answers.push_back({std::move(call), std::move(what)}); }

void Quit()
{
    Lifecycle::Tell("OnQuit", [](Component& component) { component.OnQuit(); });
    // Walks a copy, so the loop does not depend on `roots` staying unchanged while objects are
    // destroyed.
    for (Object* root : std::vector(Lifecycle::roots)) root->Destroy();
    Lifecycle::TakeAway();
}

void Reset(uint64_t seed)
{
    // Comes first because hooks that run here can still queue answers, delays or a scene; the
    // calls below then drop them.
    Quit();
    answers.clear();
    SceneSwitch::Clear();
    Delays::Clear();
    Tweens::Clear();
    Pointer::Clear();
    ResetStatics();
    TheClock() = {};
    SeedRandom(seed);
}

void TellPause(bool b_paused)
{
    // Neither lambda captures anything, so both can become the same plain function pointer, which
    // `?:` needs.
    Lifecycle::Tell(
        "OnPause", b_paused ? [](Component& c) { c.OnPause(true); } : [](Component& c) { c.OnPause(false); });
    if (b_paused) BackendClient::HandOver();  // an application in the background may never run again
}

void TellFocus(bool b_focused)
{
    Lifecycle::Tell(
        "OnFocus", b_focused ? [](Component& c) { c.OnFocus(true); } : [](Component& c) { c.OnFocus(false); });
}

}  // namespace engine::World
