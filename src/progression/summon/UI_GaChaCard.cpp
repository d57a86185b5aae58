/*
 * Fills the face of one summoned card from the role's data and the player's save. SetCard runs
 * ShowRole first, which hides all the extras, and then switches on those that fit one of three
 * cases: an empty bar, a role that is complete, or a role that still collects chips. That reset
 * matters because the same card object is filled again for later summons.
 */
#include "progression/summon/UI_GaChaCard.h"

#include "account/player/SaveManager.h"
#include "engine/core/Class.h"
#include "engine/ui/Image.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "progression/summon/NormalModeGaChaRole.h"
#include "rules/Roles.h"
#include "ui/LG.h"
#include "ui/UIManager.h"

namespace MyGame {

using namespace engine;

const Class<UI_GaChaCard> UI_GaChaCard::listed = Class<UI_GaChaCard>("UI_GaChaCard")
                                                     .Field("grades", &UI_GaChaCard::grades)
                                                     .Field("im_role", &UI_GaChaCard::im_role)
                                                     .Field("tx_name", &UI_GaChaCard::tx_name)
                                                     .Field("im_markNewRole", &UI_GaChaCard::im_markNewRole)
                                                     .Field("slider", &UI_GaChaCard::slider)
                                                     .Field("tx_chips", &UI_GaChaCard::tx_chips)
                                                     .Field("tx_getCount", &UI_GaChaCard::tx_getCount)
                                                     .Field("im_canUp", &UI_GaChaCard::im_canUp)
                                                     .Field("full", &UI_GaChaCard::full)
                                                     .Field("tx_gold", &UI_GaChaCard::tx_gold);

void UI_GaChaCard::ShowRole(int chKey)
{
    const TankDataClass& role = SaveManager::me->dataTankM[chKey];
    // Switches on the one object whose index equals the grade and turns the others off. A grade
    // beyond the list would leave the card without a body.
    for (int grade = 0; grade < int(grades.size()); ++grade) grades[grade]->SetActive(grade == int(role.quality));
    im_role->sprite = UIManager::GetRole3DSprite(role.headCath);
    tx_name->text = LG::St(role.name);
    for (const Ref<Object>& hidden : {im_markNewRole, slider->object, tx_getCount->object, im_canUp, full})
        hidden->SetActive(false);
}

void UI_GaChaCard::SetCard(const SummonedRole& summoned, bool b_emptyBar)
{
    ShowRole(summoned.chKey);
    im_markNewRole->SetActive(summoned.b_new);
    slider->object->SetActive(true);
    // Ends here with the new mark and a bar at zero. The gold, the chip count and the upgrade sign
    // stay hidden from ShowRole.
    if (b_emptyBar) {
        slider->SetValue(0);
        tx_chips->text.clear();
        return;
    }

    UIManager::ShowSlider(summoned.chKey, slider);
    // A role at its highest level and step shows gold in place of chips, and returns before the
    // chip count and the upgrade sign can be switched on.
    if (SaveManager::me->B_ChKey_IsMaxLevelAndMaxTupo(summoned.chKey)) {
        full->SetActive(true);
        UIManager::TweenActive(*full, true);
        tx_gold->text = std::to_string(SaveManager::me->GetFullStarItem(summoned.chKey));
        return;
    }
    // Relies on ShowSlider having just set the bar: a value of 1 means that the chips for the next
    // step are complete.
    im_canUp->SetActive(slider->Value() >= 1);
    // The count is for repeated copies, so a new role does not show it. The text is written either
    // way and simply stays unseen.
    tx_getCount->object->SetActive(!summoned.b_new);
    tx_getCount->text = "+" + std::to_string(Rules::chipsOfRoleCopy);
}

}  // namespace MyGame
