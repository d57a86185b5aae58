#pragma once
#include <concepts>
#include <functional>
#include <string_view>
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

    // ---- places, turns and sizes

    static Tween Move(Object& object, Vec3 goal, float seconds);       // in the world
    static Tween MoveLocal(Object& object, Vec3 goal, float seconds);  // seen from the parent
    static Tween MoveAnchored(Object& object, Vec2 goal, float seconds);
    static Tween Move(Object& object, Axis axis, float goal, float seconds);  // the others stay free
    static Tween MoveLocal(Object& object, Axis axis, float goal, float seconds);
    static Tween MoveAlong(Object& object, std::vector<Vec3> points, float seconds);  // a smooth path through them
    static Tween TurnTo(Object& object, Vec3 degrees, float seconds);                 // local angles, the shorter way
    static Tween TurnBy(Object& object, Vec3 degrees, float seconds);  // about its own axes; 360 is a full turn
    static Tween Scale(Object& object, float goal, float seconds);
    static Tween Scale(Object& object, Vec3 goal, float seconds);
    static Tween Scale(Object& object, Axis axis, float goal, float seconds);

    // ---- what a component shows

    static Tween Colour(Object& object, engine::Colour goal, float seconds);  // the field "colour" of a component on it
    static Tween Alpha(Object& object, float goal, float seconds);            // the field "alpha", or that of "colour"
    // Any other number, Vec2, Vec3 or Colour.
    template <class Value>
    static Tween To(Thing& target, std::function<Value()> read, std::function<void(Value)> write,
                    std::type_identity_t<Value> goal, float seconds);

    // ---- swings that end exactly where they began

    struct Swings {
        float strength = 1;
        int vibrato = 10;       // how often it swings
        float randomness = 90;  // degrees that each swing may turn aside
        bool b_fading = true;   // the swings shrink to nothing
    };
    static Tween ShakePlace(Object& object, float seconds, Swings swings);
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

    explicit operator bool() const;  // still running

private:
    explicit Tween(int id) : id(id) {}
    int id = 0;
    friend struct Motion;
};

inline auto Ended(Tween tween)
{
    return Until([tween] { return !tween; });
}

}  // namespace engine
