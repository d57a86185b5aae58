/*
 * Shows one talent at a star and level held here, apart from what the player has saved. The entry
 * calls go through Open, which stores talent, star and level, picks the box to show and has
 * SetShow redraw from those three fields. Paging changes one number and calls SetShow again, so
 * nothing is written back to the player's data.
 */
#include "progression/talents/UI_TalentStarLook.h"

#include <algorithm>

#include "account/player/SaveManager.h"
#include "engine/core/Class.h"
#include "engine/text/Unicode.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "progression/talents/TalentFace.h"
#include "progression/talents/UI_RecomendScroll.h"
#include "progression/talents/UI_TalentHome.h"
#include "rules/Talents.h"
#include "ui/LG.h"
#include "ui/UIManager.h"

namespace MyGame {

using namespace engine;

const Class<UI_TalentStarLook> UI_TalentStarLook::listed =
    Class<UI_TalentStarLook>("UI_TalentStarLook")
        .Field("face", &UI_TalentStarLook::face)
        .Field("tx_title", &UI_TalentStarLook::tx_title)
        .Field("tx_des", &UI_TalentStarLook::tx_des)
        .Field("tx_star", &UI_TalentStarLook::tx_star)
        .Field("tx_level", &UI_TalentStarLook::tx_level)
        .Field("btn_left", &UI_TalentStarLook::btn_left)
        .Field("btn_right", &UI_TalentStarLook::btn_right)
        .Field("btn_leftLevel", &UI_TalentStarLook::btn_leftLevel)
        .Field("btn_rightLevel", &UI_TalentStarLook::btn_rightLevel)
        .Field("Box_look", &UI_TalentStarLook::Box_look)
        .Field("Box_recommend", &UI_TalentStarLook::Box_recommend)
        .Field("uI_Recomend", &UI_TalentStarLook::uI_Recomend)
        .Operation("BtnPage", &UI_TalentStarLook::BtnPage)
        .Operation("BtnPageLevel", &UI_TalentStarLook::BtnPageLevel)
        .Operation("BtnClose", &UI_TalentStarLook::BtnClose);

void UI_TalentStarLook::CallMe(int _talentLine) { Open(_talentLine, UI_TalentHome::LevelOf(_talentLine), false); }
void UI_TalentStarLook::CallOnlyDesAndRecomend(int _talentLine) { Open(_talentLine, 1, true); }

// Open has to come first: its SetShow draws the talent at the player's star and writes the usual
// description. The face is then drawn again at star 1 and level 0 and the given text replaces the
// description. A later SetShow would undo both.
void UI_TalentStarLook::CallMeTalentDes(const std::string& des, int _talentLine)
{
    Open(_talentLine, 1, true);
    face->Show(_talentLine, 1, 0);
    tx_des->text = des;
}

void UI_TalentStarLook::Open(int _talentLine, int level, bool b_recommend)
{
    UIManager::uiManager->SetOpenPannel_LastSibling(*object);
    _selectTalent = _talentLine;
    _nowStar = SaveManager::me->_TalentStar(_talentLine);
    _nowLevel = level;
    // One flag drives both boxes, so one is active whenever the other is not.
    Box_look->SetActive(!b_recommend);
    Box_recommend->SetActive(b_recommend);
    if (b_recommend) uI_Recomend->CallRecomendScroll(_talentLine);
    SetShow();
}

void UI_TalentStarLook::BtnPage(bool b_left)
{
    // At star 1 a step to the left gives 0 and the clamp brings back 1, so the range holds even if
    // this is called while the arrow is off.
    _nowStar = std::clamp(_nowStar + (b_left ? -1 : 1), 1, Rules::_maxTalentStar);
    SetShow();
}

void UI_TalentStarLook::BtnPageLevel(bool b_left)
{
    _nowLevel = std::clamp(_nowLevel + (b_left ? -1 : 1), 1, Rules::_maxTalentLevel);
    SetShow();
}

void UI_TalentStarLook::BtnClose()
{
    UIManager::uiManager->SetClosePannel(*object);
    object->SetActive(false);
}

// The view has no look ahead: its arrows show the next level.
void UI_TalentStarLook::SetShow()
{
    const std::string des = UI_TalentHome::GetTargetStarTalentDes(_selectTalent, _nowStar, _nowLevel);
    tx_des->text =
        ReplaceAll(UI_TalentHome::RemoveBetweenTags(des, "<color=#3ad25d>", "</color>"), "<color=#FFFFFF>", "");
    ShowIcon();
    ShowBtn();
    ShowBtn_Level();
}

void UI_TalentStarLook::ShowIcon()
{
    const TalentDataClass& talent = SaveManager::me->dataTalent[_selectTalent];
    face->Show(_selectTalent, _nowStar, _nowLevel);
    tx_title->text = LG::St(talent.name);
    tx_title->colour = UIManager::GetQualityTextColor32(int(talent.quality));
}

static void SwitchArrow(Button& button, bool b_on)
{
    // Grey goes together with disabled, so the look of an arrow tells whether it answers a tap.
    button.SetEnabled(b_on);
    UIManager::SetImageGray(*button.Get<Image>(), !b_on);
}

// Star 1 reads as 0 with the left arrow off, star 3 reads as 2. The arrows stop at the same limits
// as the clamp in BtnPage.
void UI_TalentStarLook::ShowBtn()
{
    tx_star->text = std::to_string(_nowStar - 1);  // as many as are drawn: the first one is not
    SwitchArrow(*btn_left, _nowStar > 1);
    SwitchArrow(*btn_right, _nowStar < Rules::_maxTalentStar);
}

void UI_TalentStarLook::ShowBtn_Level()
{
    // Unlike the star, the level is printed without taking one off.
    tx_level->text = LG::St("L_CT_01") + std::to_string(_nowLevel);
    SwitchArrow(*btn_leftLevel, _nowLevel > 1);
    SwitchArrow(*btn_rightLevel, _nowLevel < Rules::_maxTalentLevel);
}

}  // namespace MyGame
