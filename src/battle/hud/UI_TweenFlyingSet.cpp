/*
 * Flies a pooled icon along a curve to its target and plays the arrival there. ToMove starts the
 * one routine, FlyIE, which places the icon, swells it on the way, then plays the sound, bumps the
 * counter if there is one and gives the icon back to the pool.
 */
#include "battle/hud/UI_TweenFlyingSet.h"

#include <algorithm>

#include "content/BattlePool.h"
#include "engine/animation/Animator.h"
#include "engine/animation/Tween.h"
#include "engine/core/Class.h"
#include "ui/AudioControl.h"

namespace MyGame {

using engine::Ease;
using engine::Tween;
using engine::Vec2;
using engine::Vec3;

const engine::Class<UI_TweenFlyingSet> UI_TweenFlyingSet::listed =
    engine::Class<UI_TweenFlyingSet>("UI_TweenFlyingSet").Field("flyDuration", &UI_TweenFlyingSet::flyDuration);

void UI_TweenFlyingSet::ToMove(Vec2 startV2, Vec2 targetV2, const engine::Ref<engine::Object>& endObj)
{
    // A flight still under way would move the icon as well and give it back a second time.
    StopRoutine(co_flight);
    co_flight = StartRoutine(FlyIE(startV2, targetV2, endObj));
}

std::vector<Vec3> UI_TweenFlyingSet::CreateParabolicPath(Vec2 start, Vec2 end)
{
    constexpr float rise = 60;
    // The middle point lies above the higher end: from (0, 0) to (200, 100) it is (100, 160).
    return {{start, 0}, {(start.x + end.x) / 2, std::max(start.y, end.y) + rise, 0}, {end, 0}};
}

// The counter lies in the scene at half its size, so that it is sharp while it swells.
static void Bump(engine::Object& counter)
{
    // Icons may land in quick succession, and two tweens must not write the same scale.
    Tween::StopAll(counter, Tween::Kill::completed);
    Tween::Sequence()
        .Append(Tween::ShakeScale(counter, 0.5f, {.strength = 0.05f}))
        .Append(Tween::Scale(counter, 0.5f, 0.2f).Ease(Ease::outBack));
}

engine::Routine UI_TweenFlyingSet::FlyIE(Vec2 startV2, Vec2 targetV2, engine::Ref<engine::Object> endObj)
{
    constexpr Ease pathEase = Ease::inSine;
    object->SetAnchored(startV2);
    engine::Animator::Fire(*object, "Awake");

    // With flyDuration at 2.5, 500 units take 1 + 1.5 * 0.5 = 1.75 seconds; even the shortest way
    // takes one.
    const float seconds = 1 + (flyDuration - 1) * std::min(glm::distance(startV2, targetV2) / 1000, 1.f);
    Tween::Scale(*object, 1.6f, seconds / 2).Ease(Ease::inSine).BackAndForth(2);
    co_await Ended(Tween::MoveAlong(*object, CreateParabolicPath(startV2, targetV2), seconds).Ease(pathEase));

    AudioControl::me->GoGUIAudio("getCoins");
    if (endObj) Bump(*endObj);
    engine::Animator::Fire(*object, "End");
    BattlePool()->GiveBack(object, 1);
}

}  // namespace MyGame
