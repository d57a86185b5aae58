/*
 * Shows a short message at a given place and folds it away after a while. CallMe sets everything
 * up and starts FoldIE, which waits, shrinks the bubble and switches it off; co_fold keeps hold of
 * that routine.
 */
#include "ui/guides/InfoBubbleTip.h"

#include "engine/animation/Tween.h"
#include "engine/core/Class.h"
#include "engine/ui/Text.h"
#include "ui/UIManager.h"

namespace MyGame {

using namespace engine;

Ref<InfoBubbleTip> InfoBubbleTip::me;

const Class<InfoBubbleTip> InfoBubbleTip::listed = Class<InfoBubbleTip>("InfoBubbleTip")
                                                       .Static("me", &InfoBubbleTip::me)
                                                       .Field("text", &InfoBubbleTip::text)
                                                       .Field("im_tanhao", &InfoBubbleTip::im_tanhao);

void InfoBubbleTip::CallMe(const std::string& des, Vec2 vector2, float timr)
{
    // Without this, the fold of an earlier message would close the new one too soon.
    StopRoutine(co_fold);
    text->text = des;
    UIManager::uiManager->SetOpenPannel(*object);
    object->SetPosition({vector2, 0});
    // The last fold left x at 0, and the bubble would stay invisible.
    object->SetLocalScale(Vec3(1));
    UIManager::TweenActive(*object, true);
    UIManager::TweenActive(*im_tanhao, true);
    co_fold = StartRoutine(FoldIE(timr));
}

Routine InfoBubbleTip::FoldIE(float timr)
{
    co_await Seconds(timr);
    co_await Ended(Tween::Scale(*object, Axis::x, 0, 0.35f));
    // The tween goes off before the object does; CallMe switches it on again.
    UIManager::TweenActive(*object, false);
    object->SetActive(false);
}

}  // namespace MyGame
