#include "progression/talents/UI_SetBaoDiTalentBag.h"

#include "account/player/SaveManager.h"
#include "account/session/BackendManager.h"
#include "engine/core/Class.h"
#include "engine/text/Json.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScrollList.h"
#include "engine/ui/Text.h"
#include "progression/talents/TalentTexts.h"
#include "progression/talents/UI_RecomendScroll.h"
#include "progression/talents/UI_TalentBookItem.h"
#include "progression/talents/UI_TalentGacha.h"
#include "ui/AudioControl.h"
#include "ui/LG.h"
#include "ui/UIManager.h"
#include "ui/widgets/UI_Toggles.h"

namespace MyGame {

using namespace engine;

const Class<UI_SetBaoDiTalentBag> UI_SetBaoDiTalentBag::listed =
    Class<UI_SetBaoDiTalentBag>("UI_SetBaoDiTalentBag")
        .Field("grid", &UI_SetBaoDiTalentBag::grid)
        .Field("list", &UI_SetBaoDiTalentBag::list)
        .Field("talentHead", &UI_SetBaoDiTalentBag::talentHead)
        .Field("page_btns", &UI_SetBaoDiTalentBag::page_btns)
        .Field("tx_title", &UI_SetBaoDiTalentBag::tx_title)
        .Field("tx_des", &UI_SetBaoDiTalentBag::tx_des)
        .Field("obj_tips", &UI_SetBaoDiTalentBag::obj_tips)
        .Field("im_selectLight", &UI_SetBaoDiTalentBag::im_selectLight)
        .Field("ui_RecomendScroll", &UI_SetBaoDiTalentBag::ui_RecomendScroll)
        .Field("btn_select", &UI_SetBaoDiTalentBag::btn_select)
        .Field("btn_clear", &UI_SetBaoDiTalentBag::btn_clear)
        .Operation("CallBag", &UI_SetBaoDiTalentBag::CallBag)
        .Operation("PageSet", &UI_SetBaoDiTalentBag::PageSet)
        .Operation("BtnSelect", &UI_SetBaoDiTalentBag::BtnSelect)
        .Operation("BtnClearSelect", &UI_SetBaoDiTalentBag::BtnClearSelect)
        .Operation("BtnCloseSet", &UI_SetBaoDiTalentBag::BtnCloseSet);

void UI_SetBaoDiTalentBag::CallBag(int type)
{
    const bool b_choose = type < 0;
    if (dic_talentLine_head.empty()) CreatHeads();
    tx_title->text = LG::St(b_choose ? "L_baodi_set" : "L_yuLan");
    tx_des->text.clear();
    obj_tips->SetActive(true);
    ui_RecomendScroll->object->SetActive(false);
    im_selectLight->SetActive(false);
    btn_select->object->SetActive(b_choose);
    btn_select->SetEnabled(false);
    UIManager::SetImageGray(*btn_select->Get<Image>(), true);
    btn_clear->object->SetActive(b_choose);
    UIManager::uiManager->SetOpenPannel_LastSibling(*object);

    const int target = UI_TalentGacha::_BaodiTalentLine();
    PageSet(!b_choose ? type : target >= 0 ? SaveManager::me->dataTalent[target]._typeID : _selectTalentBoxPage);
    if (b_choose && target >= 0) SelectMe(*dic_talentLine_head.at(target));
}

void UI_SetBaoDiTalentBag::CreatHeads()
{
    for (int line = 0; line < SaveManager::me->dataTalent.Count(); ++line) {
        const Ref<UI_TalentBookItem> head = talentHead->object->Copy(grid.Get()).Get<UI_TalentBookItem>();
        head->ShowPlain(line);
        head->button->pressed.Add(*this, [this, head] { SelectMe(*head); });
        dic_talentLine_head[line] = head;
    }
}

void UI_SetBaoDiTalentBag::PageSet(int _typeID)
{
    _selectTalentBoxPage = _typeID;
    for (const auto& [line, head] : dic_talentLine_head)
        head->object->SetActive(SaveManager::me->dataTalent[line]._typeID == _typeID);
    page_btns->BtnSwitchChange(page_btns->object->Child(_typeID));
    list->SetPosition(0);
}

void UI_SetBaoDiTalentBag::SelectMe(UI_TalentBookItem& head)
{
    _selectLine = head._talentLine;
    tx_des->text = GetTalentDes(_selectLine, 1, 1);
    obj_tips->SetActive(false);
    ui_RecomendScroll->object->SetActive(true);
    ui_RecomendScroll->CallRecomendScroll(_selectLine);
    im_selectLight->SetActive(true);
    im_selectLight->SetParent(head.object.Get(), Keep::local);
    btn_select->SetEnabled(true);
    UIManager::SetImageGray(*btn_select->Get<Image>(), false);
    AudioControl::me->GoGUIAudioFormChild(GuiSound::book);
}

void UI_SetBaoDiTalentBag::BtnSelect() { Cloud_SetBaoDiTalent(_selectLine); }
void UI_SetBaoDiTalentBag::BtnClearSelect() { Cloud_SetBaoDiTalent(-1); }
void UI_SetBaoDiTalentBag::BtnCloseSet() { UIManager::uiManager->SetClosePannel(*object); }

void UI_SetBaoDiTalentBag::Cloud_SetBaoDiTalent(int line)
{
    UIManager::openWait = true;
    const auto onAnswer = [bag = Ref(*this), line](const Json& answer) {
        UIManager::openWait = false;
        bag->BtnCloseSet();
        if (answer.is_null()) return;
        SaveManager::me->dic_saveTime_data["TXTalentBox_BaoDiGetQ4"] = std::to_string(line);
        UI_TalentGacha::me->ResetBaoDiShow();
        AudioControl::me->GoGUIAudioFormChild(GuiSound::target);
    };
    const auto onFailure = [](const BackendError&) { UIManager::openWait = false; };
    BackendManager::me->AskOnce("SetBaoDiTalent", {{"rc_talentLine", std::to_string(line)}}, onAnswer, onFailure);
}

}  // namespace MyGame
