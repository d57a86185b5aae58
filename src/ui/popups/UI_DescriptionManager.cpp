#include "ui/popups/UI_DescriptionManager.h"

#include "account/player/SaveManager.h"
#include "account/session/BackendManager.h"
#include "engine/core/Class.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "ui/AudioControl.h"
#include "ui/LG.h"
#include "ui/UIManager.h"
#include "ui/popups/UI_Description.h"
#include "ui/popups/UI_GetWay.h"
#include "ui/popups/UI_PopCom.h"

namespace MyGame {

using namespace engine;

Ref<UI_DescriptionManager> UI_DescriptionManager::me;

const Class<UI_DescriptionManager> UI_DescriptionManager::listed =
    Class<UI_DescriptionManager>("UI_DescriptionManager")
        .Static("me", &UI_DescriptionManager::me)
        .Field("tx_title", &UI_DescriptionManager::tx_title)
        .Field("tx_des", &UI_DescriptionManager::tx_des)
        .Field("detailGroup", &UI_DescriptionManager::detailGroup)
        .Field("tx_haveCount", &UI_DescriptionManager::tx_haveCount)
        .Field("btn_getWay", &UI_DescriptionManager::btn_getWay)
        .Field("btn_go", &UI_DescriptionManager::btn_go)
        .Field("btn_go2", &UI_DescriptionManager::btn_go2);

void UI_DescriptionManager::OpenDescription(UI_Description& desCom)
{
    if (desCom.b_isBox) return SetBoxPop(desCom._setItemline);
    if (desCom.des.empty()) return;

    SetTxDes(desCom.des);
    ShowItem(desCom._setItemline);
    const std::vector<DescriptionAction> actions = desCom.actions ? desCom.actions() : std::vector<DescriptionAction>();
    ShowBtn(*btn_go, actions.empty() ? nullptr : &actions[0]);
    ShowBtn(*btn_go2, actions.size() < 2 ? nullptr : &actions[1]);

    UIManager::uiManager->selectDescription = desCom;
    UIManager::b_descpriOpen = true;
    UIManager::uiManager->SetOpenPannel_LastSibling(*object);
    AudioControl::me->GoGUIAudioFormChild(GuiSound::page);
}

void UI_DescriptionManager::CloseDescription() { UIManager::uiManager->SetClosePannel(*object); }

void UI_DescriptionManager::SetTxDes(const std::string& des)
{
    const size_t separator = des.find(UIManager::titleSeparator);
    const bool b_titled = separator != des.npos;
    tx_title->object->SetActive(b_titled);
    tx_title->text = b_titled ? des.substr(0, separator) : "";
    tx_des->text = b_titled ? des.substr(separator + UIManager::titleSeparator.size()) : des;
}

void UI_DescriptionManager::ShowItem(int itemLine)
{
    detailGroup->SetActive(itemLine != 0);
    if (!itemLine) return;

    tx_haveCount->text = std::to_string(SaveManager::me->Stock(itemLine));
    const Ref<Button> getWay = btn_getWay->Get<Button>();
    getWay->pressed.Set(*this, [itemLine] { UI_GetWay::me->CallSetMe(itemLine); });
}

void UI_DescriptionManager::ShowBtn(Object& button, const DescriptionAction* action)
{
    button.SetActive(action);
    if (!action) return;

    button.Find("text")->Get<Text>()->text = action->label;
    const Ref<Object> need = button.Find("Need");
    need->SetActive(action->needItem != 0);
    if (action->needItem) {
        const Ref<Text> count = need->GetBelow<Text>();
        const bool b_enough = SaveManager::me->Stock(action->needItem) >= action->needCount;
        count->text = UIManager::ToThousand(action->needCount);
        count->colour = b_enough ? UIManager::color_white : UIManager::color_red;
    }
    const Ref<Button> pressed = button.Get<Button>();
    pressed->pressed.Set(*this, [press = action->press] {
        UIManager::uiManager->CloseDescription();
        press();
    });
}

void UI_DescriptionManager::SetBoxPop(int boxLine)
{
    const ItemDataClass& box = SaveManager::me->dataItemM[boxLine];
    UI_PopCom::me->CallPopCom(LG::St(box.des) + " " + LG::St("L_tip_lijiopen"), LG::St("L_openall"));
    UI_PopCom::me->OnOK(*this, [boxLine] { BackendManager::me->SaveToServer_OpenBox(boxLine); });
}

}  // namespace MyGame
