#include "progression/talents/UI_TalentPoint.h"

#include <algorithm>

#include "account/player/SaveManager.h"
#include "battle/IdleModeManager.h"
#include "engine/core/Class.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "progression/talents/TalentFace.h"
#include "progression/talents/UI_Talent.h"
#include "progression/talents/UI_TalentHome.h"
#include "progression/talents/UI_TalentWash.h"
#include "ui/LG.h"
#include "ui/UIManager.h"
#include "ui/popups/UI_Description.h"

namespace MyGame {

using namespace engine;

const Class<UI_TalentPoint> UI_TalentPoint::listed =
    Class<UI_TalentPoint>("UI_TalentPoint")
        .Field("_thisSlotID", &UI_TalentPoint::_thisSlotID)
        .Field("_talentLine", &UI_TalentPoint::_talentLine)
        .Field("face", &UI_TalentPoint::face)
        .Field("im_qualityBG", &UI_TalentPoint::im_qualityBG)
        .Field("obj_empty", &UI_TalentPoint::obj_empty)
        .Field("obj_lock", &UI_TalentPoint::obj_lock)
        .Field("tx_unlockLevel", &UI_TalentPoint::tx_unlockLevel)
        .Operation("DoPointerUpTalent", &UI_TalentPoint::DoPointerUpTalent);

// ---- the look

void UI_TalentPoint::ResetMy(int newChKey)
{
    chKey = newChKey;
    if (_talentLine < 0) return;

    SetShowOther();
    SetIconQuality();
    SetShowLevel();
    SetDes();
}

void UI_TalentPoint::SetShowOther() { ShowState(true, false); }

void UI_TalentPoint::SetIconQuality()
{
    face->Show(_talentLine);
    im_qualityBG->colour = UI_Talent::TalentBGColor(int(SaveManager::me->dataTalent[_talentLine].quality));
}

void UI_TalentPoint::SetShowLevel()
{
    const int added = _LevelAddBuff();
    _talentLevel = UI_TalentHome::LevelOf(_talentLine);
    face->ShowLevel(_talentLevel + added);
    face->tx_level->colour = added > 0 ? UIManager::color_green : UIManager::color_white;
}

void UI_TalentPoint::SetDes()
{
    const SaveManager& player = *SaveManager::me;
    Get<UI_Description>()->SetTalentDes(_talentLine, _talentLevel + _LevelAddBuff(),
                                        int(player.dataTalent[_talentLine].quality), player._TalentStar(_talentLine),
                                        "", this);
}

void UI_TalentPoint::SetMeToLock()
{
    ShowState(false, true);
    tx_unlockLevel->text = LG::St("L_dengjie") + std::to_string(UI_Talent::_UnLockLevel(_thisSlotID));
}

void UI_TalentPoint::SetMeToEmpty() { ShowState(false, false); }

void UI_TalentPoint::ShowState(bool b_filled, bool b_locked)
{
    b_lock = b_locked;
    _talentLevel = 0;
    obj_lock->SetActive(b_locked);
    obj_empty->SetActive(!b_filled && !b_locked);
    face->object->SetActive(b_filled);
    im_qualityBG->object->SetActive(b_filled);
    Get<UI_Description>()->b_lock = !b_filled;
}

int UI_TalentPoint::_LevelAddBuff() const
{
    return std::max(SaveManager::me->TraitsAddTalentSlotID(chKey)[_thisSlotID], 0);
}

// ---- taps

void UI_TalentPoint::DoPointerUpTalent()
{
    UIManager::TweenActive(*object->Parent(), true);
    if (b_lock) return UIManager::uiManager->CallPrompt(LG::St("L_tip_weidatiaojian"), Prompt::brief);

    UI_Talent::me->selectTalent = *this;
    if (_talentLine >= 0) return;  // its tooltip opens

    UIManager::uiManager->CloseDescription();
    if (IdleModeManager::b_inBattle)
        UIManager::uiManager->CallPrompt(LG::St("L_tip_wufacaozuo"), Prompt::brief);
    else
        UI_TalentWash::me->CallWashPannel();
}

}  // namespace MyGame
