#include "progression/talents/UI_SetBaoDiTalentBag.h"

#include <utility>

#include "account/player/SaveManager.h"
#include "account/session/BackendManager.h"
#include "engine/core/Class.h"
#include "engine/text/Json.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScrollList.h"
#include "engine/ui/Text.h"
#include "progression/talents/TalentFace.h"
#include "progression/talents/UI_RecomendScroll.h"
#include "progression/talents/UI_Talent.h"
#include "progression/talents/UI_TalentBookItem.h"
#include "progression/talents/UI_TalentGacha.h"
#include "progression/talents/UI_TalentHome.h"
#include "ui/AudioControl.h"
#include "ui/LG.h"
#include "ui/UIEffectManager.h"
#include "ui/UIManager.h"
#include "ui/widgets/UI_Toggles.h"

namespace MyGame {

using namespace engine;

const Class<UI_SetBaoDiTalentBag> UI_SetBaoDiTalentBag::listed =
    Class<UI_SetBaoDiTalentBag>("UI_SetBaoDiTalentBag")
        .Field("pages", &UI_SetBaoDiTalentBag::pages)
        .Field("page_btns", &UI_SetBaoDiTalentBag::page_btns)
        .Field("tx_title", &UI_SetBaoDiTalentBag::tx_title)
        .Field("tx_des", &UI_SetBaoDiTalentBag::tx_des)
        .Field("picked", &UI_SetBaoDiTalentBag::picked)
        .Field("obj_tips", &UI_SetBaoDiTalentBag::obj_tips)
        .Field("im_selectLight", &UI_SetBaoDiTalentBag::im_selectLight)
        .Field("ui_RecomendScroll", &UI_SetBaoDiTalentBag::ui_RecomendScroll)
        .Field("btn_select", &UI_SetBaoDiTalentBag::btn_select)
        .Field("btn_clear", &UI_SetBaoDiTalentBag::btn_clear)
        .Operation("CallBag", &UI_SetBaoDiTalentBag::CallBag)
        .Operation("PageSet", &UI_SetBaoDiTalentBag::PageSet)
        .Operation("SaveTalentBoxPageSelect", &UI_SetBaoDiTalentBag::SaveTalentBoxPageSelect)
        .Operation("BtnClearSelect", &UI_SetBaoDiTalentBag::BtnClearSelect)
        .Operation("BtnCloseSet", &UI_SetBaoDiTalentBag::BtnCloseSet);

void UI_SetBaoDiTalentBag::CallBag(int type)
{
    const bool b_choose = type < 0;
    UIManager::uiManager->SetOpenPannel_LastSibling(*object);
    im_selectLight->SetActive(false);
    tx_des->text.clear();
    picked->object->SetActive(false);
    obj_tips->SetActive(true);
    ui_RecomendScroll->object->SetActive(false);
    ShowGrids(true);

    tx_title->text = LG::St(b_choose ? "L_baodi_set" : "L_yuLan");
    if (const size_t page = b_choose ? _selectTalentBoxPage : type; page < page_btns.size()) page_btns[page]->Press();
    UIManager::SetImageGray(*btn_select->Get<Image>(), true);
    btn_select->pressed.Clear();
    btn_select->object->SetActive(b_choose);
    btn_clear->object->SetActive(b_choose);

    // Copies of one with all stars are only worth experience.
    for (const auto& [line, head] : dic_talentLine_head) head->ShowPlain(line);
    if (!std::exchange(setOver, true)) StartRoutine(CreatHeadsIE());
    const auto target = dic_talentLine_head.find(UI_TalentGacha::_baodiTalentLine);
    if (target != dic_talentLine_head.end() && target->first > 0) target->second->DoPointer();
}

Routine UI_SetBaoDiTalentBag::CreatHeadsIE()
{
    for (int line = 0; line < SaveManager::me->dataTalent.Count(); ++line) {
        if (const size_t page = SaveManager::me->dataTalent[line]._typeID; page < pages.size()) {
            UI_TalentBookItem& head =
                AddRow<UI_TalentBookItem>(*UI_Talent::me->talentHead->object, *pages[page]->Content());
            head.ShowPlain(line);
            head.status = UI_TalentBookItem::Status::inBaoDiBag;
            head.button->pressed.Add(*this, [this, head = Ref(head)] { SelectMe(*head); });
            dic_talentLine_head[line] = head;
        }
        co_await Seconds(0.01f);
    }
}

void UI_SetBaoDiTalentBag::ShowGrids(bool b_shown)
{
    for (const Ref<ScrollList>& page : pages) page->Content()->SetActive(b_shown);
}

void UI_SetBaoDiTalentBag::PageSet(int _typeID)
{
    for (const Ref<ScrollList>& page : pages) UIManager::uiManager->SetChildClosePannel(*page->object);
    if (size_t(_typeID) >= pages.size()) return;

    UIManager::uiManager->SetChildOpenPannel(*pages[_typeID]->object);
    UIManager::RestGrid(*pages[_typeID]->Content());
    const Ref<Object> tab = page_btns[_typeID]->object;
    tab->Parent()->Get<UI_Toggles>()->BtnSwitchChange(tab);
}

void UI_SetBaoDiTalentBag::SelectMe(UI_TalentBookItem& headCom)
{
    const int line = headCom._talentLine;
    tx_des->text = UI_TalentHome::GetTalentDes(SaveManager::me->dataTalent[line], line, 1, 1);
    picked->object->SetActive(true);
    picked->Show(line, SaveManager::me->_TalentStar(line), 0);
    obj_tips->SetActive(false);
    ui_RecomendScroll->object->SetActive(true);
    ui_RecomendScroll->CallRecomendScroll(line);
    im_selectLight->SetActive(true);
    im_selectLight->SetParent(headCom.face->object.Get(), Keep::local);
    UIManager::SetImageGray(*btn_select->Get<Image>(), false);
    btn_select->pressed.Set(*this, [this, line] { Cloud_SetBaoDiTalent(line); });
}

void UI_SetBaoDiTalentBag::BtnClearSelect() { Cloud_SetBaoDiTalent(-1); }

void UI_SetBaoDiTalentBag::BtnCloseSet()
{
    UIManager::uiManager->SetClosePannel(*object);
    ShowGrids(false);
}

constexpr const char* savedTarget = "TXTalentBox_BaoDiGetQ4";

void UI_SetBaoDiTalentBag::Cloud_SetBaoDiTalent(int line)
{
    const auto book = [line](const Json&) {
        auto& saved = SaveManager::me->dic_saveTime_data;
        if (saved.contains(savedTarget)) saved[savedTarget] = std::to_string(line);
    };
    const auto show = [this](const Json&) { Cloud_SetBaoDiTalent_OverSet(); };
    const auto refused = [bag = Ref(*this)] {
        if (bag) bag->BtnCloseSet();
    };
    BackendManager::me->AskWaiting(
        *this, "SetBaoDiTalent", {{"rc_talentLine", std::to_string(line)}},
        {.book = book, .show = show, .refused = refused, .failed = [](const BackendError&) {}});
}

void UI_SetBaoDiTalentBag::Cloud_SetBaoDiTalent_OverSet()
{
    BtnCloseSet();
    if (!SaveManager::me->dic_saveTime_data.contains(savedTarget)) return;
    UI_TalentGacha::me->ResetBaoDiShow();
    AudioControl::me->GoGUIAudioFormChild(GuiSound::target);
    UIEffectManager::me->CallUIEffectFrmChild(UIEffect::talentRaised,
                                              UI_TalentGacha::me->im_baodiGetItem->object->Position(), 3);
}

}  // namespace MyGame
