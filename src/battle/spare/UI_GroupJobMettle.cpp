/*
 * Opens and closes a tray by moving its icons between two parents. UI_GroupJobMettle holds the
 * tray and publishes itself through me, each icon carries its own awake flag, and the button flips
 * the state and sorts the icons by it. The tray must have been created before the button is
 * pressed.
 */
#include "battle/spare/UI_GroupJobMettle.h"

#include "content/BundleManager.h"
#include "engine/core/Class.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"

namespace MyGame {

engine::Ref<UI_GroupJobMettle> UI_GroupJobMettle::me;

const engine::Class<UI_GroupJobMettle> UI_GroupJobMettle::listed =
    engine::Class<UI_GroupJobMettle>("UI_GroupJobMettle")
        .Static("me", &UI_GroupJobMettle::me)
        .Field("UnshowPannel", &UI_GroupJobMettle::UnshowPannel);

const engine::Class<UI_ActivationAwakeCheck> UI_ActivationAwakeCheck::listed =
    engine::Class<UI_ActivationAwakeCheck>("UI_ActivationAwakeCheck")
        .Field("iAmAwake", &UI_ActivationAwakeCheck::iAmAwake);

const engine::Class<UI_GroupJobMettleOpen> UI_GroupJobMettleOpen::listed =
    engine::Class<UI_GroupJobMettleOpen>("UI_GroupJobMettleOpen")
        .Field("arrow", &UI_GroupJobMettleOpen::arrow)
        .Field("openSprite", &UI_GroupJobMettleOpen::openSprite)
        .Field("closeSprite", &UI_GroupJobMettleOpen::closeSprite)
        .Field("redPoint", &UI_GroupJobMettleOpen::redPoint);

void UI_GroupJobMettle::OnCreated()
{
    // Both sprites are assigned before me is, so whoever reaches the tray through me finds them
    // set.
    light_off = BundleManager::me->LoadHeadSpriteAB_PackingOver("icon_icon_markcom", "acicon_bg.png");
    light_on = BundleManager::me->LoadHeadSpriteAB_PackingOver("icon_icon_markcom", "acicon_light.png");
    me = *this;
}

void UI_GroupJobMettleOpen::OnStarted()
{
    Get<engine::Button>()->pressed.Add(*this, &UI_GroupJobMettleOpen::OpenPannel);
}

void UI_GroupJobMettleOpen::OpenPannel()
{
    const UI_GroupJobMettle& tray = *UI_GroupJobMettle::me;
    Opening = !Opening;
    // Opening brings every icon found back to the tray; closing moves away only those that are not
    // awake. The search starts at the tray, so the object from FrozenIcons has to lie below it, or
    // parked icons would not be found again.
    for (const auto& icon : tray.object->GetAllBelow<UI_ActivationAwakeCheck>(true))
        if (Opening || !icon->iAmAwake) icon->object->SetParent(Opening ? &*tray.object : &tray.FrozenIcons());

    arrow->sprite = Opening ? openSprite : closeSprite;
    // Opening counts as having seen the news; closing leaves the point as it is.
    if (Opening) redPoint->SetActive(false);
}

}  // namespace MyGame
