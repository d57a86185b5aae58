// The hand that shows players what to do: it taps a place, or drags something from one to another, until it is
// stopped.
#include "battle/GameManager.h"
#include "engine/animation/Animator.h"
#include "engine/animation/Tween.h"
#include "engine/ui/Image.h"

namespace MyGame {

using engine::Ease;
using engine::Seconds;
using engine::Tween;
using engine::Vec2;
using engine::Vec3;

void GameManager::ShowGuideHandAction(Vec2 startPoint, Vec2 endPoint)
{
    StopGuideHandAction();
    b_guideHandDoing = true;
    obj_guide_hand->SetActive(true);
    co_guideHand = StartRoutine(ShowGuideHandIE(startPoint, endPoint));
}

void GameManager::ShowGuideHandAction(Vec2 startPoint, float startScale)
{
    if (b_guideHandDoing) return;
    b_guideHandDoing = true;
    obj_guide_hand->SetActive(true);
    obj_guide_hand->SetLast();
    co_guideHand = StartRoutine(ShowGuideHandClickIE(startPoint, startScale));
}

void GameManager::StopGuideHandAction()
{
    StopRoutine(co_guideHand);
    b_guideHandDoing = false;
    Tween::StopAll(*obj_guide_hand);
    obj_guide_hand->GetBelow<engine::Image>(true)->colour = {};
    obj_guide_hand->SetActive(false);
}

engine::Routine GameManager::ShowGuideHandClickIE(Vec2 startPoint, float startScale)
{
    engine::Object& hand = *obj_guide_hand;
    hand.SetAnchored(startPoint);
    hand.SetLocalEuler(Vec3(0));
    hand.SetLocalScale(Vec3(startScale));
    while (true) {
        co_await Ended(Tween::Scale(hand, 1, 2).Ease(Ease::inOutSine));

        engine::Animator::Fire(hand, "ClickNormal");
        co_await Ended(Tween::Sequence()
                           .Append(Tween::Scale(hand, 0.95f, 0.2f).Ease(Ease::outQuad))
                           .Append(Tween::Scale(hand, 1.05f, 0.2f).Ease(Ease::outBack))
                           .Append(Tween::Scale(hand, 1, 0.2f).Ease(Ease::inOutQuad)));
        co_await Ended(Tween::Scale(hand, startScale, 1).Ease(Ease::inOutSine));
    }
}

engine::Routine GameManager::ShowGuideHandIE(Vec2 startPoint, Vec2 endPoint)
{
    engine::Object& hand = *obj_guide_hand;
    engine::Image& picture = *hand.GetBelow<engine::Image>();
    constexpr engine::Colour pressed{0.9f, 0.9f, 0.9f};
    while (true) {
        hand.SetAnchored(startPoint);
        hand.SetLocalScale(Vec3(1));
        hand.SetLocalEuler(Vec3(0));
        picture.colour = {1, 1, 1, 0.6f};
        co_await Ended(Tween::Alpha(*picture.object, 1, 0.2f));

        Tween::Colour(*picture.object, pressed, 0.15f);
        co_await Ended(Tween::Scale(hand, 0.8f, 0.15f).Ease(Ease::outQuad));
        co_await Seconds(0.1f);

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
        Tween::Alpha(*picture.object, 0.6f, 0.3f);
        co_await Seconds(0.5f);
    }
}

}  // namespace MyGame
