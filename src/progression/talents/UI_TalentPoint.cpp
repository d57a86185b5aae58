#include "progression/talents/UI_TalentPoint.h"

#include "account/player/SaveManager.h"
#include "battle/IdleModeManager.h"
#include "engine/core/Class.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "progression/talents/TalentFace.h"
#include "progression/talents/TalentTexts.h"
#include "progression/talents/UI_Talent.h"
#include "progression/talents/UI_TalentHome.h"
#include "progression/talents/UI_TalentWash.h"
#include "ui/LG.h"
#include "ui/UIManager.h"
#include "ui/popups/UI_Description.h"

namespace MyGame {

using namespace engine;

const Class<UI_TalentPoint> UI_TalentPoint::listed = Class<UI_TalentPoint>("UI_TalentPoint")
                                                         .Field("_thisSlotID", &UI_TalentPoint::_thisSlotID)
                                                         .Field("_talentLine", &UI_TalentPoint::_talentLine)
                                                         .Field("face", &UI_TalentPoint::face)
                                                         .Field("tx_level", &UI_TalentPoint::tx_level)
                                                         .Field("obj_empty", &UI_TalentPoint::obj_empty)
                                                         .Field("obj_lock", &UI_TalentPoint::obj_lock);

constexpr int slotOpensAtLevel[] = {0, 0, 20};

void UI_TalentPoint::OnStarted() { Get<Button>()->pressed.Add(*this, &UI_TalentPoint::DoPointerUpTalent); }

// ---- the look

void UI_TalentPoint::ResetMy(int newChKey)
{
    const SaveManager& player = *SaveManager::me;
    chKey = newChKey;
    const auto worn = player.dic_ChKey_TalentIDs.find(chKey);
    _talentLine = worn == player.dic_ChKey_TalentIDs.end() ? -1 : worn->second[_thisSlotID];
    const int opensAt = slotOpensAtLevel[_thisSlotID];
    b_lock = _talentLine < 0 && player.Get_ChKey_Level(chKey) < opensAt;

    obj_lock->SetActive(b_lock);
    obj_lock->GetBelow<Text>(true)->text = LG::St("L_dengjie") + std::to_string(opensAt);
    obj_empty->SetActive(_talentLine < 0 && !b_lock);
    face->object->SetActive(_talentLine >= 0);
    Get<UI_Description>()->b_lock = true;
    if (_talentLine < 0) return;

    const auto more = player.dic_ChKey_TraitsAddTalentSlotID.find(chKey);
    const int added = more == player.dic_ChKey_TraitsAddTalentSlotID.end() ? 0 : std::max(more->second[_thisSlotID], 0);
    _talentLevel = ValueOr(player.dic_TalentLine_Level, _talentLine, 1) + added;
    const int star = player._TalentStar(_talentLine);
    face->Show(_talentLine, star, _talentLevel);
    tx_level->colour = added > 0 ? UIManager::color_green : UIManager::color_white;
    Get<UI_Description>()->b_lock = false;
    Get<UI_Description>()->SetTalentDes(_talentLine, _talentLevel, 0, star, "", this);
}

// ---- taps

void UI_TalentPoint::DoPointerUpTalent()
{
    UIManager::TweenActive(*object, true);
    if (b_lock) return UIManager::uiManager->CallPrompt(LG::St("L_tip_weidatiaojian"), Prompt::brief);

    UI_Talent::me->selectTalent = *this;
    if (_talentLine >= 0) return;  // its tooltip opens

    if (IdleModeManager::b_inBattle)
        UIManager::uiManager->CallPrompt(LG::St("L_tip_wufacaozuo"), Prompt::brief);
    else
        UI_TalentWash::me->CallWashPannel();
}

}  // namespace MyGame
