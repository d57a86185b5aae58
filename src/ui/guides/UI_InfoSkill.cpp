/*
 * Runs a two-page introduction. StartInfoSkill switches on the panel's animator and page one;
 * NextInfo swaps to page two and starts CloseIE, which waits for a touch, shrinks the panel away,
 * asks for a picture tip and then shows a guide hand on the battle field. Once NextInfo has set
 * closeReady, page one can't be opened again and the closing routine can't be started twice.
 */
#include "ui/guides/UI_InfoSkill.h"

#include <algorithm>
#include <utility>

#include "account/player/SaveManager.h"
#include "battle/GameManager.h"
#include "battle/field/MapCube.h"
#include "battle/hud/TankStatus.h"
#include "engine/animation/Animator.h"
#include "engine/core/Class.h"
#include "engine/ui/Input.h"
#include "ui/UIManager.h"

namespace MyGame {

using namespace engine;

const Class<UI_InfoSkill> UI_InfoSkill::listed = Class<UI_InfoSkill>("UI_InfoSkill")
                                                     .Field("skillPannel", &UI_InfoSkill::skillPannel)
                                                     .Field("info1", &UI_InfoSkill::info1)
                                                     .Field("info2", &UI_InfoSkill::info2)
                                                     .Operation("StartInfoSkill", &UI_InfoSkill::StartInfoSkill)
                                                     .Operation("NextInfo", &UI_InfoSkill::NextInfo);

void UI_InfoSkill::StartInfoSkill()
{
    if (closeReady) return;
    skillPannel->Get<Animator>()->SetEnabled(true);
    info1->SetActive(true);
}

void UI_InfoSkill::NextInfo()
{
    info1->SetActive(false);
    info2->SetActive(true);
    // exchange sets the flag and hands back its old value, so a second press finds true and starts
    // no second CloseIE.
    if (!std::exchange(closeReady, true)) StartRoutine(CloseIE());
}

// From the role's card to the first slot of the allies.
static void ShowHandForRole(int _tankLine)
{
    GameManager& field = *GameManager::gameManager;
    const std::vector<Ref<TankStatus>> cards = field.object->GetAllBelow<TankStatus>();
    const std::vector<Ref<MapCube>> slots = field.object->GetAllBelow<MapCube>(true);
    const auto card = std::ranges::find_if(cards, [&](const auto& each) { return each->_tankLine == _tankLine; });
    const auto slot = std::ranges::find_if(slots, [](const auto& each) { return each->object->tag == "NpcGround"; });
    // Without a card of this role or a slot with the tag no hand is shown, and CloseIE still goes
    // on to its end.
    if (card == cards.end() || slot == slots.end()) return;
    // The card's position is used as it is, while the slot stands in the world and has to be
    // converted to UI coordinates.
    field.ShowGuideHandAction(Vec2((*card)->object->Position()), field.WorldToUIPosition((*slot)->object->Position()));
}

Routine UI_InfoSkill::CloseIE()
{
    constexpr int guidedRole = 16;
    // The press that called NextInfo could still count in this frame and close page two before it
    // was seen.
    co_await NextFrame();
    co_await Until([] { return Input::IsPressed(); });
    // Scale 0 only hides the panel; the object is switched off as the last step, when the waits
    // below are over.
    skillPannel->SetLocalScale(Vec3(0));
    co_await Seconds(1.5f);
    UIManager::uiManager->CallInfoImageTip("UI/InfoImage1-3B", 99);
    co_await Until([] { return !SaveManager::gamePause; });
    ShowHandForRole(guidedRole);
    object->SetActive(false);
}

}  // namespace MyGame
