#include "progression/talents/UI_TalentGacha.h"

#include "account/player/SaveManager.h"
#include "engine/core/Class.h"
#include "engine/ui/Image.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "ui/LG.h"
#include "ui/UIManager.h"

namespace MyGame {

using namespace engine;

Ref<UI_TalentGacha> UI_TalentGacha::me;

const Class<UI_TalentGacha> UI_TalentGacha::listed = Class<UI_TalentGacha>("UI_TalentGacha")
                                                         .Static("me", &UI_TalentGacha::me)
                                                         .Field("b_iAmOpen", &UI_TalentGacha::b_iAmOpen)
                                                         .Field("tx_baodiGetName", &UI_TalentGacha::tx_baodiGetName)
                                                         .Field("tx_baodiCountQ4", &UI_TalentGacha::tx_baodiCountQ4)
                                                         .Field("tx_baodiCountQ3", &UI_TalentGacha::tx_baodiCountQ3)
                                                         .Field("im_baodiGetItem", &UI_TalentGacha::im_baodiGetItem)
                                                         .Field("slider_baodiQ4", &UI_TalentGacha::slider_baodiQ4)
                                                         .Field("slider_baodiQ3", &UI_TalentGacha::slider_baodiQ3)
                                                         .Field("obj_noTarget", &UI_TalentGacha::obj_noTarget)
                                                         .Operation("BtnOpenSet", &UI_TalentGacha::BtnOpenSet)
                                                         .Operation("BtnCloseSet", &UI_TalentGacha::BtnCloseSet);

void UI_TalentGacha::BtnOpenSet()
{
    b_iAmOpen = true;
    ResetBaoDiShow();
    UIManager::uiManager->SetOpenPannel_LastSibling(*object);
}

static int SavedNumber(const char* name, const char* without)
{
    return std::atoi(ValueOr(SaveManager::me->dic_saveTime_data, name, std::string(without)).c_str());
}

int UI_TalentGacha::_BaodiTalentLine() { return SavedNumber("TXTalentBox_BaoDiGetQ4", "-1"); }

void UI_TalentGacha::ResetBaoDiShow()
{
    const auto showCount = [](const char* saved, int sureAt, Slider& bar, Text& text) {
        const int count = SavedNumber(saved, "0");
        bar.maximum = float(sureAt - 1);  // the next one is sure
        bar.SetValue(float(count));
        text.text = std::to_string(count) + "/" + std::to_string(sureAt);
    };
    showCount("TXTalentBox_BaoDiCountQ4", 50, *slider_baodiQ4, *tx_baodiCountQ4);
    showCount("TXTalentBox_BaoDiCountQ3", 15, *slider_baodiQ3, *tx_baodiCountQ3);

    const int target = _BaodiTalentLine();
    im_baodiGetItem->object->SetActive(target >= 0);
    obj_noTarget->SetActive(target < 0);
    tx_baodiGetName->text = target < 0 ? "" : LG::St(SaveManager::me->dataTalent[target].name);
    if (target >= 0) im_baodiGetItem->sprite = SaveManager::me->dataTalent[target].icon;
}

void UI_TalentGacha::BtnCloseSet()
{
    b_iAmOpen = false;
    UIManager::uiManager->SetClosePannel(*object);
    closed.Call();
}

}  // namespace MyGame
