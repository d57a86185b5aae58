/*
 * Drives the animator and the tweens through world frames of known length and checks where objects
 * stand after them. Clip events and tween callbacks reach methods of Painted that write to one
 * shared list, calls, so a test can tell how often and in what order they came. The fixtures empty
 * the world and that list before each test. The controller tests use the small tree in Model,
 * while the tween tests make their own objects.
 */
#include <doctest/doctest.h>

#include "engine/animation/Animator.h"
#include "engine/animation/ClipReader.h"
#include "engine/animation/TweenComponent.h"
#include "engine/core/World.h"

using namespace engine;

namespace {

std::vector<std::string> calls;

// As the base of Model it is constructed first, so the world is reset before Model's members
// create their objects in it, not after.
struct AnimationWorld {
    AnimationWorld()
    {
        World::Reset();
        calls.clear();
    }
};

// What a picture looks like to an animation, and a relay for its events.
class Painted : public Component {
public:
    Colour colour;
    float fieldOfView = 40;
    void AttackTime() { calls.push_back("attack"); }
    void CallAudio(int sound) { calls.push_back("sound " + std::to_string(sound)); }
    void Restart() { Get<Animator>()->SetTrigger("Atk"); }
};
// Clips find fields and methods by these strings: call="AttackTime" and field="fieldOfView" in the
// text below must match a name listed here.
const auto listedPainted = Class<Painted>("Painted")
                               .Field("colour", &Painted::colour)
                               .Field("fieldOfView", &Painted::fieldOfView)
                               .Operation("AttackTime", &Painted::AttackTime)
                               .Operation("CallAudio", &Painted::CallAudio)
                               .Operation("Restart", &Painted::Restart);

// Idle loops until a trigger comes, Atk returns to Idle when its clip ends, and Dead holds its
// last pose until Rise. Atk takes its speed from the float CSpeed. Moves are offsets from the rest
// position, so the key 0 1 0 lifts a body resting at y 5 to 6.
constexpr const char* walker = R"(
<controller name="walker">
    <state name="Idle" clip="bob" loop="1"/>
    <state name="Atk" clip="recoil" speed="CSpeed" on="Atk" then="Idle"/>
    <state name="Dead" clip="fade" on="Dead"/>
    <go from="Dead" to="Idle" on="Rise"/>
    <clip name="bob" length="2"><move part="body" ease="linear" keys="0: 0 0 0, 1: 0 1 0, 2: 0 0 0"/></clip>
    <clip name="recoil" length="1">
        <turn part="body/gun" ease="linear" keys="0: 0 0 0, 1: 0 90 0"/>
        <event at="0.4" call="AttackTime"/>
        <event at="0.4" call="CallAudio" int="3"/>
        <event at="0.5" call="NobodyKnowsThis"/>
    </clip>
    <clip name="fade">
        <alpha ease="linear" keys="0: 1, 1: 0"/>
        <active part="body" keys="0: 1, 0.5: 0"/>
        <value field="fieldOfView" ease="linear" keys="0: 40, 1: 14"/>
    </clip>
</controller>)";

// Malformed XML ends the test here. The document dies on return, so the controller must not point
// into it.
AssetRef<Controller> ReadText(const char* text)
{
    pugi::xml_document document;
    REQUIRE(document.load_string(text));
    return ReadController(document.first_child());
}

// Members are initialised in the order they stand: root has to come before body, and body before
// gun, as each is the parent of the next.
struct Model : AnimationWorld {
    Object& root = Object::Create("model");
    Object& body = Object::Create("body", &root);
    Object& gun = Object::Create("gun", &body);
    Painted& painted = root.Add<Painted>();
    Animator& animator = root.Add<Animator>();
    Model()
    {
        body.SetLocalPosition({0, 5, 0});
        animator.controller = ReadText(walker);
        animator.b_physics = true;
    }
    void Steps(int count)
    {
        // The tests count on fifty steps to a second.
        for (int i = 0; i < count; ++i) World::Frame(stepLength);
    }
};

}  // namespace

TEST_CASE_FIXTURE(Model, "an event comes after its time at the clip's speed, and never at speed 0")
{
    animator.SetTrigger("Atk");
    animator.SetFloat("CSpeed", 2);
    // At speed 2 a step moves the clip by 0.04 s: nine steps reach 0.36, and the tenth reaches
    // 0.4, where both events fire in the order they are written.
    Steps(9);
    CHECK(calls.empty());
    Steps(1);
    CHECK(calls == std::vector<std::string>{"attack", "sound 3"});
    CHECK(animator.NormalisedTime() == doctest::Approx(0.4f));

    animator.SetTrigger("Atk");  // the running state begins anew
    animator.SetFloat("CSpeed", 0);
    Steps(100);
    CHECK(calls.size() == 2);
    CHECK(animator.StateName() == "Atk");
    animator.SetFloat("CSpeed", 1);
    // 51 steps are 1.02 s, just over the clip's length: both events come once more and the state
    // returns to Idle. NobodyKnowsThis at 0.5 adds nothing.
    Steps(51);
    CHECK(calls.size() == 4);
    CHECK(animator.StateName() == "Idle");
}

TEST_CASE_FIXTURE(Model, "a clip moves its parts from where they rest, and the next state puts them back")
{
    Steps(50);
    CHECK(body.LocalPosition().y == doctest::Approx(6));
    animator.SetTrigger("Atk");
    Steps(25);
    // The clip recoil does not move body, so body has to drop from 6 to its rest at 5.
    CHECK(body.LocalPosition().y == doctest::Approx(5));
    CHECK(gun.LocalEuler().y == doctest::Approx(45));
    animator.SetTrigger("Dead");
    // Half a second into fade, gun is back at rest, alpha is halfway, fieldOfView is 40 - 26 / 2 =
    // 27, and the key at 0.5 has switched body off.
    Steps(25);
    CHECK(gun.LocalEuler().y == doctest::Approx(0));
    CHECK(painted.colour.a == doctest::Approx(0.5f));
    CHECK(painted.fieldOfView == doctest::Approx(27));
    CHECK_FALSE(body.IsActive());
    Steps(50);
    CHECK(painted.colour.a == 0);  // the last pose stays

    root.SetActive(false);
    root.SetActive(true);
    Steps(1);
    CHECK(animator.StateName() == "Idle");
    CHECK(painted.colour.a == 1);
    CHECK(body.IsActive());
}

TEST_CASE_FIXTURE(Model, "a looping clip can switch off its own object, and plays anew when that is on again")
{
    animator.controller = ReadText(R"(
        <controller name="flash">
            <state name="On" clip="flash" loop="1"/>
            <clip name="flash" length="0.5"><active keys="0: 1, 0.5: 0"/></clip>
        </controller>)");
    // Each round runs 31 steps, or 0.62 s, past the key at 0.5 that switches root off. The clip
    // then stands still, so the loop cannot switch root on again by itself.
    for (int i = 0; i < 2; ++i) {
        Steps(1);
        CHECK(root.IsActive());
        Steps(30);
        CHECK_FALSE(root.IsActive());
        root.SetActive(true);
    }
}

TEST_CASE_FIXTURE(Model, "a trigger waits for a transition that uses it")
{
    animator.SetTrigger("Rise");
    Steps(1);
    CHECK(animator.Triggers() == std::vector<std::string>{"Rise"});
    animator.SetTrigger("Dead");  // leads to a state from which the older one leads on
    // One step takes both transitions, Idle to Dead and Dead to Idle, and spends both triggers.
    Steps(1);
    CHECK(animator.StateName() == "Idle");
    CHECK(animator.Triggers().empty());

    animator.SetEnabled(false);  // keeps its state
    animator.Play("Atk");
    Steps(10);
    CHECK(animator.NormalisedTime() == 0);
    CHECK_FALSE(animator.IsInitialised());
    Animator::Fire(root, "Dead");
    Steps(1);
    CHECK(animator.StateName() == "Dead");
    Animator::Fire(gun, "Dead");  // has no animator
    root.SetActive(false);
    // A trigger set while the object is inactive is dropped, not kept for later.
    animator.SetTrigger("Atk");
    CHECK(animator.Triggers().empty());
}

TEST_CASE_FIXTURE(AnimationWorld,
                  "a move has arrived when a wait of the same length ends; without its object it ends quietly")
{
    Object& hand = Object::Create("hand");
    Object& gone = Object::Create("gone");
    Painted& owner = Object::Create("owner").Add<Painted>();
    bool b_called = false;
    Vec3 seen{0};
    // The routine gets its references as parameters because a coroutine keeps those in its frame,
    // while captures would stay in the lambda object.
    const auto wait = [](Object& moved, Vec3& at) -> Routine {
        co_await Seconds(0.3f);
        at = moved.Position();
    };
    Tween::Move(hand, {3, 0, 0}, 0.3f).Then(owner, &Painted::AttackTime);
    const Tween lost = Tween::Move(gone, {3, 0, 0}, 0.3f).Then(owner, [&] { b_called = true; });
    owner.StartRoutine(wait(hand, seen));
    World::Frame(0.1);
    // A third of the way through its move: the tween ends without calling Then, and lost turns
    // false.
    gone.Destroy();
    while (seen == Vec3(0)) World::Frame(1 / 60.0);
    // This is the position at the moment the wait ended. A move that finished one frame later
    // would show as another value.
    CHECK(seen == Vec3(3, 0, 0));
    CHECK(calls == std::vector<std::string>{"attack"});
    CHECK_FALSE(b_called);
    CHECK_FALSE(lost);
}

TEST_CASE_FIXTURE(AnimationWorld, "a sequence runs one after another, and back again")
{
    Object& card = Object::Create("card");
    Painted& owner = card.Add<Painted>();
    // One pass takes 3 s: growing with the move joined to it (0.5 s up, 0.5 s down), waiting, then
    // shrinking. The last BackAndForth(2) plays it forward and then backward, 6 s in all.
    const auto tween = Tween::Sequence()
                           .Append(Tween::Scale(card, 2, 1).Ease(Ease::linear))
                           .Join(Tween::MoveLocal(card, Axis::y, 4, 0.5f).Ease(Ease::linear).BackAndForth(2))
                           .Wait(1)
                           .Append(owner, [&] { owner.AttackTime(); })
                           .Append(Tween::Scale(card, 1, 1).Ease(Ease::linear))
                           .BackAndForth(2);
    // One row for each half second. The second six mirror the first: at 5.5 s the card stands as
    // it did at 0.5 s, with scale 1.5 and height 4.
    struct {
        float scale, height;
    } each[] = {{1.5f, 4}, {2, 0}, {2, 0}, {2, 0}, {1.5f, 0}, {1, 0},
                {1.5f, 0}, {2, 0}, {2, 0}, {2, 0}, {1.5f, 4}, {1, 0}};
    World::Frame(0);
    for (const auto& [scale, height] : each) {
        CHECK(tween);
        for (int i = 0; i < 2; ++i) World::Frame(0.25);
        CHECK(card.LocalScale().x == doctest::Approx(scale));
        CHECK(card.LocalPosition().y == doctest::Approx(height));
    }
    CHECK_FALSE(tween);
    // The callback runs on the way forward and not again on the way back.
    CHECK(calls.size() == 1);
}

TEST_CASE_FIXTURE(AnimationWorld, "swings end where they began, paths pass their points, stopping can complete")
{
    Object& box = Object::Create("box");
    box.SetLocalPosition({1, 2, 3});
    Painted& painted = box.Add<Painted>();
    Tween::ShakePosition(box, 0.3f, {.strength = 0.38f, .vibrato = 5});
    Tween::PunchScale(box, {1, 1, 1}, 0.3f, 1);
    World::Frame(0.1);
    CHECK(box.LocalPosition() != Vec3(1, 2, 3));
    CHECK(box.LocalScale().x > 1.5f);
    // At 0.4 s both swings of 0.3 s are over. The comparison is exact, so they must restore the
    // starting values, not just come near them.
    World::Frame(0.3);
    CHECK(box.LocalPosition() == Vec3(1, 2, 3));
    CHECK(box.LocalScale() == Vec3(1));

    Tween::MoveAlong(box, {{0, 0, 0}, {5, 60, 0}, {10, 0, 0}}, 1).Ease(Ease::linear);
    World::Frame(0.25);
    World::Frame(0.25);
    CHECK(box.Position().y == doctest::Approx(60).epsilon(0.01));

    Tween::Colour(box, {0, 0, 0, 1}, 1).Then(painted, &Painted::AttackTime);
    Tween::To(painted, &Painted::fieldOfView, 14, 3).BackAndForth();
    // Completing takes each tween to its goal and calls Then. The tween of fieldOfView is stopped
    // too, since painted sits on box, and it ends at 14 rather than back at 40.
    Tween::StopAll(box, Tween::Kill::completed);
    CHECK(box.Position() == Vec3(10, 0, 0));
    CHECK(painted.colour == Colour{0, 0, 0, 1});
    CHECK(calls.size() == 1);
    World::Frame(0.3);
    CHECK(painted.fieldOfView == 14);
}

TEST_CASE_FIXTURE(AnimationWorld, "a tween in scene data starts, pauses and starts again from its beginning")
{
    Object& head = Object::Create("head");
    // The component is added while the object is off, so that goal and ease are set before the
    // tween starts.
    head.SetActive(false);
    TweenComponent& jiggle = head.Add<TweenComponent>();
    jiggle.goal = Vec3(2);
    jiggle.ease = Ease::linear;
    head.SetActive(true);
    const auto scaleAfter = [&](double seconds) {
        World::Frame(seconds);
        return head.LocalScale().x;
    };
    World::Frame(0);
    CHECK(scaleAfter(0.25) == doctest::Approx(1.25f));
    TweenComponent::SetActive(head, false);
    CHECK(scaleAfter(0.25) == doctest::Approx(1.25f));
    // Starting again puts the scale back to 1 at once, before a frame has passed.
    TweenComponent::SetActive(head, true);
    CHECK(head.LocalScale().x == 1);
    for (int i = 0; i < 4; ++i) World::Frame(0.25);
    CHECK(head.LocalScale().x == 2);
    jiggle.Restart();
    CHECK(scaleAfter(0.25) == doctest::Approx(1.25f));
    TweenComponent::SetActive(Object::Create("none"), true);
}
