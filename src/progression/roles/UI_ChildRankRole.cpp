/*
 * Fills the view of one role in another player's team from a JSON object. SetOneRole sets the
 * face, name and level and switches the transfer and each talent slot on or off. UsedSlotRows
 * reads its result from those switches, so it has to come after SetOneRole. ShowSlotRows takes its
 * number from the caller, which may ask for more rows than this role fills.
 */
#include "progression/roles/UI_ChildRankRole.h"

#include "account/player/SaveManager.h"
#include "data/Roles.h"
#include "data/Skills.h"
#include "data/Talents.h"
#include "engine/core/Class.h"
#include "engine/text/Json.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "progression/roles/UI_Tansfer.h"
#include "progression/talents/TalentFace.h"
#include "rules/Cells.h"
#include "rules/Talents.h"
#include "ui/LG.h"
#include "ui/UIManager.h"
#include "ui/popups/UI_Description.h"

namespace MyGame {

using namespace engine;

const Class<UI_ChildRankRole> UI_ChildRankRole::listed = Class<UI_ChildRankRole>("UI_ChildRankRole")
                                                             .Field("im_roleIcon", &UI_ChildRankRole::im_roleIcon)
                                                             .Field("headBG", &UI_ChildRankRole::headBG)
                                                             .Field("tx_memberName", &UI_ChildRankRole::tx_memberName)
                                                             .Field("tx_roleLv", &UI_ChildRankRole::tx_roleLv)
                                                             .Field("im_tansfer", &UI_ChildRankRole::im_tansfer)
                                                             .Field("tx_tansfer", &UI_ChildRankRole::tx_tansfer)
                                                             .Field("talentHeads", &UI_ChildRankRole::talentHeads)
                                                             .Field("slotRows", &UI_ChildRankRole::slotRows);

void UI_ChildRankRole::SetOneRole(const Json& chHas)
{
    const int chKey = int(LenientInt(chHas, "tankLine"));
    im_roleIcon->sprite = UIManager::GetRoleSmallSprite(SaveManager::me->dataTankM[chKey].headCath);
    UIManager::HeroHeadScriptsCanClickDes(*im_roleIcon, chKey);
    headBG->sprite = UIManager::GetRoleQualityBGSprite(SaveManager::me->GetTankQuality(chKey));
    tx_memberName->text = LG::St(SaveManager::me->dataTankM[chKey].name);
    tx_roleLv->text = "Lv." + LenientText(chHas, "level");
    ShowTransfer(LenientText(chHas, "tansferID"), chKey);

    // A missing list counts as empty, and each head beyond its end gets an empty entry. That hides
    // the head, so nothing of a role shown earlier stays behind: with two talents and three heads,
    // the third is switched off.
    const Json talents = chHas.value("talent", Json::array());
    for (size_t i = 0; i < talentHeads.size(); ++i)
        ShowTalent(*talentHeads[i], i < talents.size() ? TextOf(talents[i]) : "");
}

int UI_ChildRankRole::UsedSlotRows() const
{
    // The first two talents are in the upper row, the third and the transfer in the lower. Rows
    // open from the top, so a transfer alone already needs 2, while a single talent in the first
    // slot needs 1. The panel must list at least three heads for these indexes.
    if (im_tansfer->object->IsActiveSelf() || talentHeads[2]->IsActiveSelf()) return 2;
    return talentHeads[0]->IsActiveSelf() || talentHeads[1]->IsActiveSelf() ? 1 : 0;
}

void UI_ChildRankRole::ShowSlotRows(int rows)
{
    for (int row = 0; row < int(slotRows.size()); ++row) slotRows[row]->SetActive(row < rows);
}

void UI_ChildRankRole::ShowTransfer(const std::string& tansferID, int chKey)
{
    im_tansfer->object->SetActive(!tansferID.empty());
    if (tansferID.empty()) return;

    // The ID alone is not enough for the lookup, which also takes the role. The line found gives
    // the icon, while the tier comes from the ID itself.
    const int line = UI_Tansfer::_GetTankTransferDataLine(tansferID, chKey);
    im_tansfer->sprite = UIManager::GetTansferSprite(SaveManager::me->dataSkillTriggerTansfer[line].icon);
    const int tier = UI_Tansfer::TierOf(tansferID);
    tx_tansfer->text = tier <= 1 ? "I" : tier == 2 ? "II" : "III";
}

// "5|4|10". The line may be followed by "=" and more; an empty slot is "-1", unknown chips are "undefined".
void UI_ChildRankRole::ShowTalent(Object& head, const std::string& entry)
{
    const std::vector<std::string_view> parts = Rules::Pieces(entry);
    // For "5=2|4|10" the first piece is "5=2", and the cut before "=" leaves 5. Without "=" find
    // returns npos, and substr then keeps the whole piece. An entry without pieces gives -1.
    const int line = parts.empty() ? -1 : Rules::NumberAt(parts[0].substr(0, parts[0].find('=')), 0);
    // This check guards the table access below: -1 for an empty slot and lines that the table
    // doesn't have both hide the head.
    const bool b_worn = line >= 0 && line < SaveManager::me->dataTalent.Count();
    head.SetActive(b_worn);
    if (!b_worn) return;

    // Level and chips are taken together or not at all. "5|4|10" gives level 4 and 10 chips;
    // "5|4|undefined" is caught by its "un" and falls back to level 1 and 0 chips, as does an
    // entry with fewer than three pieces.
    const bool b_told = parts.size() >= 3 && parts[2].find("un") == parts[2].npos;
    const int level = b_told ? Rules::NumberAt(entry, 1) : 1, chips = b_told ? Rules::NumberAt(entry, 2) : 0;
    const TalentDataClass& talent = SaveManager::me->dataTalent[line];
    // The entry carries no star, so it is worked out from the chips and the talent's grade.
    const int star = Rules::_ChipToTalentStar(chips, int(talent.quality));
    head.GetBelow<TalentFace>()->Show(line, star, level);
    head.Get<UI_Description>()->SetTalentDes(line, level, 0, star);
}

}  // namespace MyGame
