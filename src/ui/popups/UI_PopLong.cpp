/*
 * Shows long texts in a scrolling panel: help pages, the odds of summoning and odds announced by
 * the server. CallMeID takes a line of the help table, while CallMe takes a finished text, and
 * both end in ShowText and Open. For the summon odds, _gachaLevel holds the level on show: the
 * page buttons change it and SetShow prints the text again. Open may hold a running battle, so the
 * panel has to be closed through BtnCloseSet, which releases it.
 */
#include "ui/popups/UI_PopLong.h"

#include <algorithm>

#include "account/player/SaveManager.h"
#include "account/session/BackendManager.h"
#include "battle/GameManager.h"
#include "battle/IdleModeManager.h"
#include "content/BundleManager.h"
#include "data/DataTable.h"
#include "data/Texts.h"
#include "engine/core/Class.h"
#include "engine/text/Numbers.h"
#include "engine/text/Unicode.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScrollList.h"
#include "engine/ui/Text.h"
#include "progression/summon/NormalModeGaChaRole.h"
#include "rules/Summon.h"
#include "ui/LG.h"
#include "ui/UIManager.h"

namespace MyGame {

using namespace engine;

Ref<UI_PopLong> UI_PopLong::me;

const Class<UI_PopLong> UI_PopLong::listed = Class<UI_PopLong>("UI_PopLong")
                                                 .Static("me", &UI_PopLong::me)
                                                 .Field("tx_title", &UI_PopLong::tx_title)
                                                 .Field("tx_des", &UI_PopLong::tx_des)
                                                 .Field("subjects", &UI_PopLong::subjects)
                                                 .Field("list", &UI_PopLong::list)
                                                 .Field("tx_level", &UI_PopLong::tx_level)
                                                 .Field("box_btnPage", &UI_PopLong::box_btnPage)
                                                 .Field("btn_leftLevel", &UI_PopLong::btn_leftLevel)
                                                 .Field("btn_rightLevel", &UI_PopLong::btn_rightLevel)
                                                 .Operation("BtnPageLevel", &UI_PopLong::BtnPageLevel)
                                                 .Operation("ShowGongShi", &UI_PopLong::ShowGongShi)
                                                 .Operation("BtnCloseSet", &UI_PopLong::BtnCloseSet);

// Lines of the help table that are more than a text.
constexpr int summonOdds = 2, betterOdds = 9;

// The third entry of the point list counts here. If the list is shorter, the level is worked out
// from 0 points.
static int MySummonLevel()
{
    const std::vector<int>& points = SaveManager::me->list_GachaPointDetail;
    return Rules::SummonLevel(SaveManager::me->dataGachaRole, points.size() > 2 ? points[2] : 0);
}

// Its text, and the picture that stands beside the title.
static StringStringDataClass HelpPage(int _dataLine)
{
    const TableRef<StringStringDataClass> help = BundleManager::me->GetStringStringData("DataHelp");
    // A line past the end of the table gives an empty record instead of reading outside it.
    return _dataLine < help.Count() ? help[_dataLine] : StringStringDataClass{};
}

// The help record's string1 names the picture and its string0 is the key of the text. The page
// buttons appear for the summon odds alone, which start at the player's own level.
void UI_PopLong::CallMeID(int _dataLine)
{
    tx_title->text = LG::St(_dataLine == summonOdds ? "L_ui_chances" : "L_ui_help");
    box_btnPage->SetActive(_dataLine == summonOdds);
    ShowSubject(HelpPage(_dataLine).string1);
    if (_dataLine == summonOdds) {
        _gachaLevel = MySummonLevel();
        SetShow();
    } else if (_dataLine == betterOdds) {
        // This text has two places for names, which are filled one after the other with the two
        // roles of the pool.
        const std::string des =
            UIManager::ReplaceF1(GetDataDes(_dataLine), LG::St(NormalModeGaChaRole::upPoolRoleA_LG));
        ShowText(UIManager::ReplaceF2(des, LG::St(NormalModeGaChaRole::upPoolRoleB_LG)));
    } else {
        ShowText(GetDataDes(_dataLine));
    }
    Open();
}

void UI_PopLong::ShowGongShi()
{
    const auto& announced = BackendManager::me->dic_postType_content;
    const auto odds = announced.find("pub_talentBoxPer");
    // Nothing opens if the server has announced no such odds.
    if (odds != announced.end()) CallMe(odds->second, "L_ui_chances", "clover");
}

void UI_PopLong::CallMe(const std::string& des, const char* titleTerm, const char* subject)
{
    tx_title->text = LG::St(titleTerm);
    ShowSubject(subject);
    box_btnPage->SetActive(false);
    ShowText(des);
    Open();
}

// Nobody should lose the base while reading its rules.
void UI_PopLong::Open()
{
    if (IdleModeManager::b_inBattle) GameManager::HoldBattle(*this);
    UIManager::uiManager->SetOpenPannel_LastSibling(*object);
}

void UI_PopLong::BtnCloseSet()
{
    // Runs at every close, also when Open held nothing because no battle was on.
    GameManager::ReleaseBattle(*this);
    UIManager::uiManager->SetClosePannel(*object);
}

std::string UI_PopLong::GetDataDes(int _dataLine) { return LG::St(HelpPage(_dataLine).string0); }

void UI_PopLong::ShowText(const std::string& des)
{
    // The texts write a line break as "__". The list goes back to its start, or a new text would
    // appear scrolled as far as the last one.
    tx_des->text = ReplaceAll(des, "__", "<br>");
    list->SetPosition(0);
}

void UI_PopLong::ShowSubject(std::string_view name)
{
    // Shows the picture with this name and hides the others; a name that matches none hides them
    // all.
    for (const Ref<Object>& subject : subjects) subject->SetActive(subject->GetName() == name);
}

// ---- the odds of each summon level

void UI_PopLong::BtnPageLevel(bool b_left)
{
    // The clamp keeps the level within the table: going left from level 1 gives 0, which becomes 1
    // again.
    _gachaLevel = std::clamp(_gachaLevel + (b_left ? -1 : 1), 1, Rules::topSummonLevel);
    SetShow();
}

void UI_PopLong::SetShow()
{
    tx_level->text = LG::St("L_CT_01") + std::to_string(_gachaLevel);
    ShowBtn_Level();
    ShowText(GetGachaLevelMachDes());
}

static void SwitchButton(Button& button, bool b_on)
{
    UIManager::SetImageGray(*button.Get<Image>(), !b_on);
    button.SetEnabled(b_on);
}

void UI_PopLong::ShowBtn_Level()
{
    // At the first and the last level the button that leads further is grey and disabled.
    SwitchButton(*btn_leftLevel, _gachaLevel > 1);
    SwitchButton(*btn_rightLevel, _gachaLevel < Rules::topSummonLevel);
}

// Puts the shares of the level on show into the help text. Levels count from 1 and table lines
// from 0, hence the - 1. A first share of 0.125 turns "[q1]" into "12.5%". The closing bracket is
// part of the search, so "[q1]" does not match inside "[q10]".
std::string UI_PopLong::GetGachaLevelMachDes() const
{
    const std::vector<float> shares =
        UIManager::StringToFloatList(SaveManager::me->dataGachaRole[_gachaLevel - 1].rankItem1);
    std::string des = GetDataDes(summonOdds);
    for (size_t i = 0; i < shares.size(); ++i)
        des = ReplaceAll(des, "[q" + std::to_string(i + 1) + "]", PrintFixed(shares[i] * 100, 1) + "%");
    return des;
}

}  // namespace MyGame
