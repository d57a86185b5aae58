#include "progression/roles/UI_ChildRankRole.h"

#include "account/player/SaveManager.h"
#include "engine/core/Class.h"
#include "engine/text/Json.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "progression/roles/UI_Tansfer.h"
#include "progression/talents/TalentFace.h"
#include "progression/talents/TalentTexts.h"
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
                                                             .Field("tx_roleLv", &UI_ChildRankRole::tx_roleLv)
                                                             .Field("im_tansfer", &UI_ChildRankRole::im_tansfer)
                                                             .Field("tx_tansfer", &UI_ChildRankRole::tx_tansfer)
                                                             .Field("talentHeads", &UI_ChildRankRole::talentHeads);

void UI_ChildRankRole::SetOneRole(const Json& chHas)
{
    const int chKey = int(LenientInt(chHas, "tankLine"));
    im_roleIcon->sprite = UIManager::GetRoleSmallSprite(SaveManager::me->dataTankM[chKey].headCath);
    UIManager::HeroHeadScriptsCanClickDes(*im_roleIcon, chKey);
    headBG->sprite = UIManager::GetRoleQualityBGSprite(SaveManager::me->GetTankQuality(chKey));
    tx_roleLv->text = LG::St("L_ui_lv") + " " + LenientText(chHas, "level");
    ShowTransfer(LenientText(chHas, "tansferID"), chKey);

    const Json talents = chHas.value("talent", Json::array());
    for (size_t i = 0; i < talentHeads.size(); ++i) {
        const bool b_worn = i < talents.size();
        talentHeads[i]->SetActive(b_worn);
        if (b_worn) ShowTalent(*talentHeads[i], TextOf(talents[i]));
    }
}

void UI_ChildRankRole::ShowTransfer(const std::string& tansferID, int chKey)
{
    im_tansfer->object->SetActive(!tansferID.empty());
    if (tansferID.empty()) return;

    const int line = UI_Tansfer::_GetTankTransferDataLine(tansferID, chKey);
    im_tansfer->sprite = UIManager::GetTansferSprite(SaveManager::me->dataSkillTriggerTansfer[line].icon);
    tx_tansfer->text = tansferID.ends_with('1') ? "I" : tansferID.ends_with('2') ? "II" : "III";
}

void UI_ChildRankRole::ShowTalent(const Object& head, const std::string& entry)
{
    const int line = Rules::NumberAt(entry, 0), level = Rules::NumberAt(entry, 1), chips = Rules::NumberAt(entry, 2);
    const int star = Rules::TalentStar(chips, int(SaveManager::me->dataTalent[line].quality));
    head.GetBelow<TalentFace>()->Show(line, star, level);
    head.Get<UI_Description>()->SetTalentDes(line, level, 0, star);
}

}  // namespace MyGame
