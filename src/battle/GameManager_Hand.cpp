// The hand that shows players what to do: it taps a point, or drags something from one to another, until it is
// stopped.
#include "battle/GameManager.h"
#include "engine/animation/Animator.h"
#include "engine/animation/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Toggle.h"

namespace MyGame {

using engine::Ease;
using engine::Seconds;
using engine::Tween;
using engine::Vec2;
using engine::Vec3;

// Runs the guide hand as an endless loop, either a drag between two points or a tap on one. Both
// loops share one hand object, one routine handle and b_guideHandDoing, so only one can run, until
// StopGuideHandAction ends it. Starting a drag replaces whatever is running: it stops, resets,
// switches the hand on, then starts the loop. Starting a tap gives way to a running hand. The
// click hand and the light over a button are separate and do not touch that state.
void GameManager::ShowGuideHandAction(Vec2 startPoint, Vec2 endPoint)
{
    StopGuideHandAction();
    ForceResetGuideHand(startPoint);
    b_guideHandDoing = true;
    obj_guide_hand->SetActive(true);
    co_guideHand = StartRoutine(ShowGuideHandIE_Enhanced(startPoint, endPoint));
}

void GameManager::ShowGuideHandAction(Vec2 startPoint, float startScale)
{
    // Repeated calls are harmless, but they do not move the hand either. To tap elsewhere, stop it
    // first.
    if (b_guideHandDoing) return;
    b_guideHandDoing = true;
    obj_guide_hand->SetActive(true);
    obj_guide_hand->SetLast();
    co_guideHand = StartRoutine(ShowGuideHandClickIE_Simple(startPoint, startScale));
}

void GameManager::StopGuideHandAction()
{
    // Clears the flag and reads its old value in one step, so a second stop does nothing.
    if (!std::exchange(b_guideHandDoing, false)) return;
    // The routine goes before the tweens, so that it cannot start another after they are stopped.
    // Hand and picture are stopped separately, since movement runs on one and colour on the other.
    StopRoutine(co_guideHand);
    Tween::StopAll(*obj_guide_hand);
    Tween::StopAll(*im_guideHand->object);
    im_guideHand->colour = {};
    obj_guide_hand->SetActive(false);
}

// Works whatever the flag says, and so also clears leftovers when no loop was marked as running.
// It leaves the hand switched off; the caller shows it.
void GameManager::ForceResetGuideHand(Vec2 startPosition)
{
    engine::Object& hand = *obj_guide_hand;
    Tween::StopAll(hand, Tween::Kill::completed);
    Tween::StopAll(*im_guideHand->object);
    hand.SetAnchored(startPosition);
    hand.SetLocalScale(Vec3(1));
    hand.SetLocalEuler(Vec3(0));
    im_guideHand->colour = {};
    hand.SetActive(false);
}

void GameManager::ShowGuideHandActionClickTo(Vec2 pos, bool b_normal)
{
    engine::Object& hand = *obj_guide_handClick;
    hand.SetActive(true);
    hand.SetPosition({pos, 0});
    hand.SetLocalScale(Vec3(1));
    hand.SetLast();
    engine::Animator::Fire(hand, b_normal ? "ClickNormal" : "ClickEffect");
}

void GameManager::StopGuideHandActionClickTo() { obj_guide_handClick->SetActive(false); }

// A toggle gets the tap itself, through the light.
void GameManager::ShowGuideLight(engine::Object& targetBtn, bool b_isToggle)
{
    const ObjectRef light = nowLight->object;
    light->SetActive(true);
    light->SetPosition(targetBtn.Position());
    // For a button the light catches the tap and passes it on. For a toggle it lets the tap
    // through.
    light->Get<engine::Image>()->b_touchable = !b_isToggle;
    nowLight->SetEnabled(!b_isToggle);
    // Drops the previous target, which would otherwise be pressed too.
    nowLight->pressed.Clear();

    if (b_isToggle) {
        // Switching the toggle off leaves the light on; only switching it on ends the hint.
        targetBtn.Get<engine::Toggle>()->changed.Add(*light, [light](bool b_on) {
            if (b_on) light->SetActive(false);
        });
        return;
    }
    // The light presses the button in the player's place and then goes out.
    nowLight->pressed.Add(targetBtn, [light, target = targetBtn.Get<engine::Button>()] {
        target->Press();
        light->SetActive(false);
    });
}

// ---- the two loops

engine::Routine GameManager::ShowGuideHandClickIE_Simple(Vec2 startPoint, float startScale)
{
    engine::Object& hand = *obj_guide_hand;
    hand.SetAnchored(startPoint);
    hand.SetLocalEuler(Vec3(0));
    hand.SetLocalScale(Vec3(startScale));
    while (true) {
        co_await Ended(Tween::Scale(hand, 1, 2).Ease(Ease::inOutSine));

        engine::Animator::Fire(hand, "ClickNormal");
        Tween::Sequence()
            .Append(Tween::Scale(hand, 0.95f, 0.2f).Ease(Ease::outQuad))
            .Append(Tween::Scale(hand, 1.05f, 0.2f).Ease(Ease::outBack))
            .Append(Tween::Scale(hand, 1, 0.2f).Ease(Ease::inOutQuad));
        // The sequence lasts 0.6 seconds but is cut at 0.45, shortly into its third step. StopAll
        // is needed before the next tween, as both change the hand's scale.
        co_await Seconds(0.45f);
        Tween::StopAll(hand);
        co_await Ended(Tween::Scale(hand, startScale, 1).Ease(Ease::inOutSine));
    }
}

engine::Routine GameManager::ShowGuideHandIE_Enhanced(Vec2 startPoint, Vec2 endPoint)
{
    engine::Object& hand = *obj_guide_hand;
    engine::Image& picture = *im_guideHand;
    constexpr engine::Colour pressed{0.9f, 0.9f, 0.9f};
    while (true) {
        // Each round ends at endPoint, so position, size and angle are set back here.
        hand.SetAnchored(startPoint);
        hand.SetLocalScale(Vec3(1));
        hand.SetLocalEuler(Vec3(0));
        picture.colour = {1, 1, 1, 0.6f};
        co_await Ended(Tween::Alpha(*picture.object, 1, 0.2f));

        Tween::Colour(*picture.object, pressed, 0.15f);
        co_await Ended(Tween::Scale(hand, 0.8f, 0.15f).Ease(Ease::outQuad));
        co_await Seconds(0.1f);

        // Not awaited: the two turns of 0.75 seconds fill the 1.5 seconds of the move that runs
        // beside them.
        Tween::Sequence()
            .Append(Tween::TurnTo(hand, {0, 0, 2}, 0.75f).Ease(Ease::inOutSine))
            .Append(Tween::TurnTo(hand, {0, 0, -2}, 0.75f).Ease(Ease::inOutSine));
        co_await Ended(Tween::MoveAnchored(hand, endPoint, 1.5f).Ease(Ease::inOutQuad));

        Tween::Colour(*picture.object, {}, 0.2f);
        Tween::TurnTo(hand, Vec3(0), 0.2f);
        co_await Ended(Tween::Sequence()
                           .Append(Tween::Scale(hand, 1.1f, 0.1f).Ease(Ease::outQuad))
                           .Append(Tween::Scale(hand, 1, 0.2f).Ease(Ease::outBounce)));

        engine::Animator::Fire(hand, "ClickNormal");
        // Fades to the 0.6 with which the next round begins, so the jump back to the start shows
        // no change in brightness. The pause of 0.5 seconds leaves time for the fade of 0.3.
        Tween::Alpha(*picture.object, 0.6f, 0.3f);
        co_await Seconds(0.5f);
    }
}

}  // namespace MyGame
