/*
 * Fills one reward slot with a frame, an icon, a count and the text behind a tap. The variants for
 * items, roles and talents look up their own pictures and then go through Fill, which also clears
 * what an earlier reward left behind. That is why a slot can be reused for another kind of reward,
 * and why whatever is special to a kind must be set after Fill.
 */
#include "economy/rewards/UI_RewardSlot.h"

#include "account/player/SaveManager.h"
#include "data/Items.h"
#include "data/Talents.h"
#include "engine/core/Class.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/UIManager.h"
#include "ui/lobby/LobbyManager.h"
#include "ui/popups/UI_Description.h"

namespace MyGame {

using namespace engine;

const Class<UI_RewardSlot> UI_RewardSlot::listed = Class<UI_RewardSlot>("UI_RewardSlot")
                                                       .Field("im_quality", &UI_RewardSlot::im_quality)
                                                       .Field("im_icon", &UI_RewardSlot::im_icon)
                                                       .Field("tx_count", &UI_RewardSlot::tx_count);

void UI_RewardSlot::Show(const ItemCount& reward) { ShowItem(reward.item, UIManager::ToThousand(int(reward.count))); }

void UI_RewardSlot::ShowItem(int item, const std::string& count)
{
    const ItemDataClass& row = SaveManager::me->dataItemM[item];
    Fill(UIManager::GetQualityBg(row.quality), row.icon, count);
    Get<UI_Description>()->SetItemDes(item);
}

void UI_RewardSlot::ShowRole(int role, int grade, const std::string& count)
{
    Fill(UIManager::GetQualityBgFrID(grade), UIManager::GetRoleSprite_ChKey(role), count);
    // Both lines must follow Fill, which resets them. The tooltip is locked because a tap on a
    // role opens its description through the handler added in OnCreated.
    Get<UI_Description>()->b_lock = true;
    shownRole = role;
}

void UI_RewardSlot::ShowTalent(int talent, int grade, int level, int star, const std::string& count)
{
    Fill(UIManager::GetQualityBgFrID(grade), SaveManager::me->dataTalent[talent].icon, count);
    Get<UI_Description>()->SetTalentDes(talent, level, grade, star);
}

void UI_RewardSlot::Describe(const std::string& des) { Get<UI_Description>()->des = des; }

void UI_RewardSlot::OnCreated()
{
    // Added once and reads shownRole at the moment of the tap, so it follows whatever the slot
    // shows by then. Role 0 is valid, and -1 means no role.
    Get<Button>()->pressed.Add(*this, [this] {
        if (shownRole >= 0) LobbyManager::me->CallMP_PopRoleDesSet(shownRole);
    });
}

void UI_RewardSlot::Fill(SpriteRef frame, SpriteRef icon, const std::string& count)
{
    object->SetActive(true);
    im_quality->sprite = frame;
    im_icon->sprite = icon;
    tx_count->text = count;
    shownRole = -1;
    Get<UI_Description>()->b_lock = false;
}

}  // namespace MyGame
