#pragma once
#include <functional>
#include <type_traits>
#include <vector>

#include "engine/animation/Ease.h"
#include "engine/core/Component.h"

namespace engine {

enum class Axis { x, y, z };

// A value on its way to a goal, in game seconds. It starts by itself and reads where it starts from when
// its delay is over. Further calls shape it:
//
//     Tween::Move(*icon, counter, 0.3f).Ease(Ease::outBack).Then(*this, &UI_Reward::Landed);
//     co_await Ended(Tween::Scale(*card, 1.2f, 0.7f));
//
// It ends quietly, without its callback, when its object goes. It runs on while the object is off.
class Tween {
public:
    Tween() = default;

    // ---- positions, turns and sizes

    static Tween Move(Object& object, Vec3 goal, float seconds);       // in the world
    static Tween MoveLocal(Object& object, Vec3 goal, float seconds);  // seen from the parent
    static Tween MoveAnchored(Object& object, Vec2 goal, float seconds);
    static Tween Move(Object& object, Axis axis, float goal, float seconds);  // the others stay free
    static Tween MoveLocal(Object& object, Axis axis, float goal, float seconds);
    // A smooth path through the points, in even speed. The positions of a UI object are anchored.
    static Tween MoveAlong(Object& object, std::vector<Vec3> points, float seconds);
    static Tween TurnTo(Object& object, Vec3 degrees, float seconds);  // local angles, the shorter way
    static Tween TurnBy(Object& object, Vec3 degrees, float seconds);  // about its own axes; 360 is a full turn
    static Tween Scale(Object& object, float goal, float seconds);
    static Tween Scale(Object& object, Vec3 goal, float seconds);
    static Tween Scale(Object& object, Axis axis, float goal, float seconds);

    // ---- what a component shows

    static Tween Colour(Object& object, engine::Colour goal, float seconds);  // the field "colour" of a component on it
    static Tween Alpha(Object& object, float goal, float seconds);            // the field "alpha", or that of "colour"
    // Any other number, Vec2 or Vec3: a field, such as `To(*camera, &Camera::fieldOfView, 14, 3)`, or
    // whatever two functions read and write.
    template <class Owner, class Base, class Value>
    static Tween To(Owner& owner, Value Base::*field, std::type_identity_t<Value> goal, float seconds)
    {
        return To(
            owner, goal, seconds, [&owner, field] { return owner.*field; },
            [&owner, field](Value value) { owner.*field = value; });
    }
    template <class Value>
    static Tween To(Thing& target, Value goal, float seconds, std::type_identity_t<std::function<Value()>> read,
                    std::type_identity_t<std::function<void(Value)>> write)
    {
        return Start(target, seconds,
                     [=] { return [=, start = read()](float share) { write(start * (1 - share) + goal * share); }; });
    }

    // ---- swings that end exactly where they began

    struct Swings {
        float strength = 1;
        int vibrato = 10;       // how often it swings
        float randomness = 90;  // degrees that each swing may turn aside
        bool b_fading = true;   // the swings shrink to nothing
    };
    static Tween ShakePosition(Object& object, float seconds, Swings swings);
    static Tween ShakeScale(Object& object, float seconds, Swings swings);
    // Elasticity 0..1: how far it swings back past the start.
    static Tween PunchScale(Object& object, Vec3 offset, float seconds, int vibrato = 10, float elasticity = 1);

    // ---- several in a row: Tween::Sequence().Append(a).Join(b).Wait(0.2f).Append(c)

    static Tween Sequence();
    Tween& Append(Tween next);
    Tween& Join(Tween beside);  // begins with the one appended last
    Tween& Wait(float seconds);
    Tween& Append(Thing& owner, std::function<void()> call);  // once it gets there

    // ---- how it runs

    Tween& Ease(engine::Ease ease);  // unnamed: outQuad; a sequence: linear
    Tween& Delay(float seconds);
    Tween& Loop(int times = endless);                       // from the start each time
    Tween& BackAndForth(int times = endless);               // each way counts as one
    Tween& Then(Thing& owner, std::function<void()> call);  // not when it is killed or its owner is gone
    template <class Owner, class Base>
    Tween& Then(Owner& owner, void (Base::*operation)())
    {
        return Then(owner, [&owner, operation] { (owner.*operation)(); });
    }
    static constexpr int endless = -1;

    // ---- how it ends

    enum class Kill { asItIs, completed };  // completed: jumps to its end and calls back
    void Stop(Kill how = Kill::asItIs);
    static void StopAll(const Object& object, Kill how = Kill::asItIs);  // and those of its components

    explicit operator bool() const;  // still on its way

    // A kept one rests at its end and can go the same way again, until it is stopped.
    Tween& Keep();
    void Pause();
    void Restart();  // from the value it began with

private:
    // Reads where the value starts and answers what puts it a share of the way further.
    using Begin = std::function<std::function<void(float share)>()>;
    static Tween Start(Thing& target, float seconds, Begin begin);

    int id = 0;  // 0: none
};

inline auto Ended(Tween tween)
{
    return Until([tween] { return !tween; });
}

}  // namespace engine
