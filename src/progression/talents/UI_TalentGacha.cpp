#include "progression/talents/UI_TalentGacha.h"

#include "account/player/SaveManager.h"
#include "engine/core/Class.h"
#include "engine/ui/Image.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "progression/talents/UI_TalentHome.h"
#include "rules/Talents.h"
#include "ui/LG.h"
#include "ui/UIManager.h"

namespace MyGame {

using namespace engine;

Ref<UI_TalentGacha> UI_TalentGacha::me;
int UI_TalentGacha::_baodiTalentLine = -1;

const Class<UI_TalentGacha> UI_TalentGacha::listed =
    Class<UI_TalentGacha>("UI_TalentGacha")
        .Static("me", &UI_TalentGacha::me)
        .Static("_baodiTalentLine", &UI_TalentGacha::_baodiTalentLine)
        .Field("b_iAmOpen", &UI_TalentGacha::b_iAmOpen)
        .Field("baodiPannel", &UI_TalentGacha::baodiPannel)
        .Field("tx_baodiGetName", &UI_TalentGacha::tx_baodiGetName)
        .Field("tx_baodiCountQ4", &UI_TalentGacha::tx_baodiCountQ4)
        .Field("tx_baodiCountQ3", &UI_TalentGacha::tx_baodiCountQ3)
        .Field("im_baodiGetItem", &UI_TalentGacha::im_baodiGetItem)
        .Field("obj_noTarget", &UI_TalentGacha::obj_noTarget)
        .Field("slider_baodiQ4", &UI_TalentGacha::slider_baodiQ4)
        .Field("slider_baodiQ3", &UI_TalentGacha::slider_baodiQ3)
        .Operation("BtnOpenSet", &UI_TalentGacha::BtnOpenSet)
        .Operation("BtnCloseSet", &UI_TalentGacha::BtnCloseSet)
        .Operation("ShowBaoDiPannle", &UI_TalentGacha::ShowBaoDiPannle)
        .Operation("HideBaoDiPannle", &UI_TalentGacha::HideBaoDiPannle);

void UI_TalentGacha::BtnOpenSet()
{
    b_iAmOpen = true;
    ResetBaoDiShow();
    UIManager::uiManager->SetOpenPannel_LastSibling(*object);
}

void UI_TalentGacha::BtnCloseSet()
{
    b_iAmOpen = false;
    UIManager::uiManager->SetClosePannel(*object);
    if (UI_TalentHome::me->b_iAmOpen) UI_TalentHome::me->BtnOpenSet();  // there may be new talents
}

void UI_TalentGacha::ResetBaoDiShow()
{
    const SaveManager& player = *SaveManager::me;
    const auto showCount = [&](const char* saved, int sureAt, Slider& bar, Text& text) {
        const int count = player.SavedInt(saved);
        bar.maximum = float(sureAt - 1);  // the next one is sure
        bar.SetValue(float(count));
        text.text = std::to_string(count) + "/" + std::to_string(sureAt);
    };
    showCount("TXTalentBox_BaoDiCountQ4", Rules::talentsForSureTarget, *slider_baodiQ4, *tx_baodiCountQ4);
    showCount("TXTalentBox_BaoDiCountQ3", Rules::talentsForSureGrade3, *slider_baodiQ3, *tx_baodiCountQ3);

    _baodiTalentLine = player.SavedInt("TXTalentBox_BaoDiGetQ4", -1);
    const bool b_target = _baodiTalentLine >= 0 && _baodiTalentLine < player.dataTalent.Count();
    Object& frame = *im_baodiGetItem->object->Parent();
    frame.SetLocalScale(Vec3(b_target));
    obj_noTarget->SetActive(!b_target);
    tx_baodiGetName->text.clear();
    im_baodiGetItem->sprite = nullptr;
    if (!b_target) return;

    const TalentDataClass& talent = player.dataTalent[_baodiTalentLine];
    tx_baodiGetName->text = LG::St(talent.name);
    im_baodiGetItem->sprite = talent.icon;
    frame.Get<Image>()->sprite = UIManager::GetTalentQualityBigBG(int(talent.quality));
}

void UI_TalentGacha::ShowBaoDiPannle() { UIManager::uiManager->SetChildOpenPannel(*baodiPannel); }
void UI_TalentGacha::HideBaoDiPannle() { UIManager::uiManager->SetChildClosePannel(*baodiPannel); }

}  // namespace MyGame
