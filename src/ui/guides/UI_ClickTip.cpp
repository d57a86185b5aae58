/*
 * Hangs a copied ring on its object and takes it off at the first press; inside a forced button,
 * the surrounding object goes soon after.
 */
#include "ui/guides/UI_ClickTip.h"

#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "engine/ui/Button.h"
#include "ui/UIManager.h"
#include "ui/guides/LobbyGuidePoint.h"
#include "ui/lobby/LobbyManager.h"

namespace MyGame {

using namespace engine;

const Class<UI_ClickTip> UI_ClickTip::listed = Class<UI_ClickTip>("UI_ClickTip");

void UI_ClickTip::OnStarted()
{
    constexpr const char* ringName = "M_TipsImage";
    // If the parent holds a ring already, tipsImage stays empty, hence the tests in OnFrame and
    // OnDestroyed.
    if (object->Parent()->FindChild(ringName)) return;

    tipsImage = LobbyManager::me->m_tipsImage->Copy(object.Get());
    tipsImage->SetName(ringName);
    btn_check = Get<Button>();
    if (!btn_check) return LogError("引导圈圈，找不到button");  // the guide ring finds no button
    btn_check->pressed.Add(*this, &UI_ClickTip::PointerSet);
}

// While the player is led, only the button that is meant has a ring.
void UI_ClickTip::OnFrame()
{
    if (tipsImage) tipsImage->SetActive(b_forci || !LobbyGuidePoint::me || !LobbyGuidePoint::me->B_LeadsPlayer());
}

void UI_ClickTip::OnDestroyed()
{
    if (tipsImage) tipsImage->Destroy();
}

void UI_ClickTip::PointerSet()
{
    tipsImage->Destroy();
    // A forced button outlives its press by the delay below, so a second press must not come here
    // with the ring gone.
    btn_check->pressed.Remove(*this, &UI_ClickTip::PointerSet);
    if (!b_forci) return Destroy();

    UIManager::uiManager->SetChildClosePannel(*object);
    object->Parent()->DestroyAfter(2);
}

}  // namespace MyGame
