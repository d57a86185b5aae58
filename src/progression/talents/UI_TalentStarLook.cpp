#include "progression/talents/UI_TalentStarLook.h"

#include <algorithm>

#include "account/player/SaveManager.h"
#include "engine/core/Class.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "progression/talents/TalentFace.h"
#include "progression/talents/TalentTexts.h"
#include "progression/talents/UI_RecomendScroll.h"
#include "rules/Talents.h"
#include "ui/LG.h"
#include "ui/UIManager.h"

namespace MyGame {

using namespace engine;

Ref<UI_TalentStarLook> UI_TalentStarLook::me;

const Class<UI_TalentStarLook> UI_TalentStarLook::listed =
    Class<UI_TalentStarLook>("UI_TalentStarLook")
        .Static("me", &UI_TalentStarLook::me)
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

void UI_TalentStarLook::CallMe(int _talentLine)
{
    _nowLevel = ValueOr(SaveManager::me->dic_TalentLine_Level, _talentLine, 1);
    Open(_talentLine, false);
}

void UI_TalentStarLook::CallOnlyDesAndRecomend(int _talentLine)
{
    _nowLevel = 1;
    Open(_talentLine, true);
    uI_Recomend->CallRecomendScroll(_talentLine);
}

void UI_TalentStarLook::CallMeTalentDes(const std::string& des, int _talentLine)
{
    CallOnlyDesAndRecomend(_talentLine);
    tx_des->text = des;
}

void UI_TalentStarLook::Open(int _talentLine, bool b_recommend)
{
    const SaveManager& player = *SaveManager::me;
    const TalentDataClass& talent = player.dataTalent[_talentLine];
    _selectTalent = _talentLine;
    _nowStar = player._TalentStar(_talentLine);
    tx_title->text = LG::St(talent.name);
    tx_title->colour = UIManager::GetQualityTextColor32(int(talent.quality));
    Box_look->SetActive(!b_recommend);
    Box_recommend->SetActive(b_recommend);
    SetShow();
    UIManager::uiManager->SetOpenPannel_LastSibling(*object);
}

void UI_TalentStarLook::BtnClose() { UIManager::uiManager->SetClosePannel(*object); }

void UI_TalentStarLook::BtnPage(bool b_left)
{
    _nowStar = std::clamp(_nowStar + (b_left ? -1 : 1), 1, Rules::topTalentStar);
    SetShow();
}

void UI_TalentStarLook::BtnPageLevel(bool b_left)
{
    _nowLevel = std::clamp(_nowLevel + (b_left ? -1 : 1), 1, Rules::topTalentLevel);
    SetShow();
}

static void Switch(Button& button, bool b_on)
{
    button.SetEnabled(b_on);
    UIManager::SetImageGray(*button.Get<Image>(), !b_on);
}

void UI_TalentStarLook::SetShow()
{
    face->Show(_selectTalent, _nowStar, _nowLevel);
    tx_des->text = GetTargetStarTalentDes(_selectTalent, _nowStar, _nowLevel);
    tx_star->text = "⭐ " + std::to_string(_nowStar);
    tx_level->text = LG::St("L_CT_01") + std::to_string(_nowLevel);
    Switch(*btn_left, _nowStar > 1);
    Switch(*btn_right, _nowStar < Rules::topTalentStar);
    Switch(*btn_leftLevel, _nowLevel > 1);
    Switch(*btn_rightLevel, _nowLevel < Rules::topTalentLevel);
}

}  // namespace MyGame
