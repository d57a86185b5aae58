#include "progression/summon/UI_GaChaCard.h"

#include "account/player/SaveManager.h"
#include "engine/core/Class.h"
#include "engine/ui/Image.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "progression/summon/NormalModeGaChaRole.h"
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
                                                     .Field("im_canUp", &UI_GaChaCard::im_canUp)
                                                     .Field("full", &UI_GaChaCard::full);

void UI_GaChaCard::SetCard(const SummonedRole& summoned)
{
    const SaveManager& player = *SaveManager::me;
    const TankDataClass& role = player.dataTankM[summoned.chKey];
    for (int grade = 0; grade < int(grades.size()); ++grade) grades[grade]->SetActive(grade == int(role.quality));
    im_role->sprite = UIManager::GetRole3DSprite(role.headCath);
    tx_name->text = LG::St(role.name);
    im_markNewRole->SetActive(summoned.b_new);

    const bool b_full = player.B_ChKey_IsMaxLevel(summoned.chKey);
    full->object->SetActive(b_full);
    full->text = "🪙 +" + std::to_string(player.GetFullStarItem(summoned.chKey));
    slider->object->SetActive(!b_full);
    UIManager::ShowSlider(summoned.chKey, slider);
    im_canUp->SetActive(!b_full && slider->Value() >= 1);
}

}  // namespace MyGame
