#include "progression/talents/UI_ShowGetTalent.h"

#include <algorithm>

#include "account/player/SaveManager.h"
#include "engine/core/Class.h"
#include "engine/ui/Button.h"
#include "progression/talents/ui_ShowGetTalentChild.h"
#include "rules/Talents.h"
#include "ui/AudioControl.h"
#include "ui/UIManager.h"

namespace MyGame {

using namespace engine;

Ref<UI_ShowGetTalent> UI_ShowGetTalent::me;

const Class<UI_ShowGetTalent> UI_ShowGetTalent::listed =
    Class<UI_ShowGetTalent>("UI_ShowGetTalent")
        .Static("me", &UI_ShowGetTalent::me)
        .Field("iAmOpen", &UI_ShowGetTalent::iAmOpen)
        .Field("ui_showChilds_Ls", &UI_ShowGetTalent::ui_showChilds_Ls)
        .Field("btn_openAll", &UI_ShowGetTalent::btn_openAll)
        .Field("btn_close", &UI_ShowGetTalent::btn_close)
        .Field("btn_bigClose", &UI_ShowGetTalent::btn_bigClose)
        .Operation("BtnOpenAll", &UI_ShowGetTalent::BtnOpenAll)
        .Operation("BtnCloseSet", &UI_ShowGetTalent::BtnCloseSet);

void UI_ShowGetTalent::OnCreated()
{
    me = *this;
    UIManager::uiManager->leavingPages.Add(*this, [this] {
        if (iAmOpen) BtnCloseSet();
    });
}

void UI_ShowGetTalent::CallShowMe(int count)
{
    iAmOpen = true;
    UIManager::uiManager->SetOpenPannel_LastSibling(*object);
    const int first = (int(ui_showChilds_Ls.size()) - count) / 2;
    ui_showChilds_select.assign(ui_showChilds_Ls.begin() + first, ui_showChilds_Ls.begin() + first + count);
    for (const Ref<ui_ShowGetTalentChild>& card : ui_showChilds_Ls) {
        const bool b_used = std::ranges::count(ui_showChilds_select, card) > 0;
        card->object->SetActive(b_used);
        if (b_used) card->ShowClosed();
    }
    StartRoutine(ShowButtonsIE());
    AudioControl::me->GoGUIAudioFormChild(GuiSound::talent);
}

// "Open all" until the last card has been opened, then the ways out.
Routine UI_ShowGetTalent::ShowButtonsIE()
{
    btn_openAll->object->SetActive(true);
    btn_close->object->SetActive(false);
    btn_bigClose->SetActive(false);
    co_await Until(
        [this] { return std::ranges::all_of(ui_showChilds_select, [](auto& card) { return card->B_IsOpen(); }); });
    btn_openAll->object->SetActive(false);
    btn_close->object->SetActive(true);
    btn_bigClose->SetActive(true);
}

static DrawnTalent Grant(int line)
{
    SaveManager& player = *SaveManager::me;
    const bool b_owned = player.dic_TalentLine_Level.contains(line);
    const int star = player._TalentStar(line);
    player.AddTalent(line);

    DrawnTalent drawn{.talentLine = line, .chips = player._HaveTalentChip(line)};
    if (!b_owned)
        drawn.gain = DrawnTalent::newTalent;
    else if (star == Rules::topTalentStar)
        drawn.gain = DrawnTalent::experience;
    else
        drawn.gain = player._TalentStar(line) > star ? DrawnTalent::newStar : DrawnTalent::chip;
    return drawn;
}

void UI_ShowGetTalent::ShowGetOver(const std::vector<int>& talentLines)
{
    for (size_t i = 0; i < talentLines.size(); ++i) {
        const DrawnTalent drawn = Grant(talentLines[i]);
        if (i < ui_showChilds_select.size()) ui_showChilds_select[i]->SetToMe(drawn);
    }
}

void UI_ShowGetTalent::BtnOpenAll()
{
    btn_openAll->object->SetActive(false);
    StartRoutine(OpenAllIE());
}

Routine UI_ShowGetTalent::OpenAllIE()
{
    for (const Ref<ui_ShowGetTalentChild> card : ui_showChilds_select) {
        card->Open();
        co_await Until([card] { return card->B_IsOpen(); });
    }
}

void UI_ShowGetTalent::BtnCloseSet()
{
    iAmOpen = false;
    StopAllRoutines();
    UIManager::uiManager->SetClosePannel(*object);
}

}  // namespace MyGame
