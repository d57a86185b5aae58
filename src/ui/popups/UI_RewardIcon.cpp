/*
 * Fills one icon from the talent, role or item table, as the kind of the reward decides, and sets
 * up what a tap on it does. Show is for rewards, while ShowPicture puts up a bare picture without
 * count or tooltip. Where the icon has a text for the name, ShowName adds a second line from
 * WhatItBecame, which tells what the copies were turned into.
 */
#include "ui/popups/UI_RewardIcon.h"

#include "account/player/SaveManager.h"
#include "data/Items.h"
#include "data/Roles.h"
#include "data/Talents.h"
#include "engine/core/Class.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "rules/Reward.h"
#include "ui/LG.h"
#include "ui/UIManager.h"
#include "ui/lobby/LobbyManager.h"
#include "ui/popups/UI_Description.h"

namespace MyGame {

using namespace engine;

const Class<UI_RewardIcon> UI_RewardIcon::listed = Class<UI_RewardIcon>("UI_RewardIcon")
                                                       .Field("im_quality", &UI_RewardIcon::im_quality)
                                                       .Field("im_icon", &UI_RewardIcon::im_icon)
                                                       .Field("im_Mark", &UI_RewardIcon::im_Mark)
                                                       .Field("tx_count", &UI_RewardIcon::tx_count)
                                                       .Optional("tx_name", &UI_RewardIcon::tx_name)
                                                       .Field("effect", &UI_RewardIcon::effect);

std::string UI_RewardIcon::WhatItBecame(const Reward& copies)
{
    // Chips go first: with 6 chips and a worth of 5000, only the chips are named.
    if (copies.chips > 0) return LG::St("L_ui_chips") + " +" + std::to_string(copies.chips);
    if (copies.worth.count == 0) return "";
    return LG::St(SaveManager::me->dataItemM[copies.worth.item].name) + " +" + std::to_string(copies.worth.count);
}

// reward.line must name a line of the table that belongs to its kind, because it is used as the
// key without a further test. A kind that is neither talent nor role is treated as an item.
void UI_RewardIcon::Show(const Reward& reward)
{
    const SaveManager& tables = *SaveManager::me;
    UI_Description& tooltip = *Get<UI_Description>();
    im_Mark->SetActive(reward.kind == Reward::Kind::talent);
    if (reward.kind == Reward::Kind::talent) {
        const TalentDataClass& talent = tables.dataTalent[reward.line];
        im_quality->sprite = UIManager::GetQualityBgFrID(int(talent.quality));
        im_icon->sprite = talent.icon;
        ShowName(talent.name, reward);
        // A talent reads "x1" whatever its count is. Roles show their count with an "x", items the
        // bare number.
        tx_count->text = "x1";
        tooltip.SetTalentDes(reward.line, 1, int(talent.quality), 1);
    } else if (reward.kind == Reward::Kind::role) {
        const TankDataClass& role = tables.dataTankM[reward.line];
        im_quality->sprite = UIManager::GetQualityBgFrID(int(role.quality));
        im_icon->sprite = UIManager::GetRoleSmallSprite(role.headCath);
        ShowName(role.name, reward);
        tx_count->text = "x" + std::to_string(reward.count);
        tooltip.SetEnabled(false);
        // A role opens its own description instead of the tooltip, which is why the tooltip is
        // disabled above. The line is copied into the handler, since the reward may be gone by the
        // time of the tap.
        Get<Button>()->pressed.Add(*this, [chKey = reward.line] { LobbyManager::me->CallMP_PopRoleDesSet(chKey); });
    } else {
        const ItemDataClass& item = tables.dataItemM[reward.line];
        im_quality->sprite = UIManager::GetQualityBg(item.quality);
        im_icon->sprite = item.icon;
        ShowName(item.name, reward);
        tx_count->text = std::to_string(reward.count);
        tooltip.SetItemDes(reward.line);
    }
}

void UI_RewardIcon::ShowPicture(const SpriteRef& picture, const std::string& name)
{
    im_Mark->SetActive(false);
    im_quality->sprite = UIManager::GetQualityBgFrID(0);
    im_icon->sprite = picture;
    // The name is shown as it comes, whereas ShowName passes its term through LG::St.
    if (tx_name) tx_name->text = name;
    tx_count->text.clear();
    Get<UI_Description>()->SetEnabled(false);
}

void UI_RewardIcon::ShowName(const std::string& term, const Reward& reward) const
{
    if (!tx_name) return;
    const std::string became = WhatItBecame(reward);
    // A role whose copies became 6 chips reads as its name, a break and then "Chips +6"; without a
    // conversion the name stands alone.
    tx_name->text = LG::St(term) + (became.empty() ? "" : "<br>" + became);
}

}  // namespace MyGame
