#include "progression/talents/UI_TalentWash.h"

#include <algorithm>

#include "account/player/SaveManager.h"
#include "account/session/BackendManager.h"
#include "engine/core/Class.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "progression/roles/UI_TeamEdit.h"
#include "progression/talents/TalentTexts.h"
#include "progression/talents/UI_Talent.h"
#include "progression/talents/UI_TalentBookBag.h"
#include "progression/talents/UI_TalentBookItem.h"
#include "progression/talents/UI_TalentPoint.h"
#include "ui/AudioControl.h"
#include "ui/UIEffectManager.h"
#include "ui/UIManager.h"

namespace MyGame {

using namespace engine;

Ref<UI_TalentWash> UI_TalentWash::me;

const Class<UI_TalentWash> UI_TalentWash::listed =
    Class<UI_TalentWash>("UI_TalentWash")
        .Static("me", &UI_TalentWash::me)
        .Field("b_Opening", &UI_TalentWash::b_Opening)
        .Field("bag", &UI_TalentWash::bag)
        .Field("tx_des", &UI_TalentWash::tx_des)
        .Field("tx_nullTip", &UI_TalentWash::tx_nullTip)
        .Field("btn_goWash", &UI_TalentWash::btn_goWash)
        .Field("ts_selectLight", &UI_TalentWash::ts_selectLight)
        .Operation("BtnGoWash", &UI_TalentWash::BtnGoWash)
        .Operation("BtnReadyTalentBackBag", &UI_TalentWash::BtnReadyTalentBackBag);

void UI_TalentWash::CallWashPannel()
{
    b_Opening = true;
    readyWashTalent = nullptr;
    ts_selectLight->SetActive(false);
    tx_nullTip->object->SetActive(true);
    tx_des->text.clear();
    btn_goWash->SetEnabled(false);
    UIManager::SetImageGray(*btn_goWash->Get<Image>(), true);
    bag->OpenMeAndActiveAllBooks(UI_Talent::me->selectTalent->chKey);
    UIManager::uiManager->SetOpenPannel_LastSibling_ShowBlur(*object);
}

void UI_TalentWash::SelectOneTalentBook(UI_TalentBookItem& book)
{
    readyWashTalent = book;
    const int line = book._talentLine;
    const SaveManager& player = *SaveManager::me;
    tx_des->text = GetTalentDes(line, ValueOr(player.dic_TalentLine_Level, line, 1), player._TalentStar(line),
                                UI_Talent::me->selectTalent->chKey);
    tx_nullTip->object->SetActive(false);
    btn_goWash->SetEnabled(true);
    UIManager::SetImageGray(*btn_goWash->Get<Image>(), false);
    ts_selectLight->SetActive(true);
    ts_selectLight->SetParent(book.object.Get(), Keep::local);
    ts_selectLight->SetFirst();
    AudioControl::me->GoGUIAudioFormChild(GuiSound::book);
}

void UI_TalentWash::BtnGoWash()
{
    Cloud_TalentWash_OverSet(readyWashTalent->_talentLine);
    BtnReadyTalentBackBag();
    UIEffectManager::me->CallUIEffectFrmChild(UIEffect::talentWorn, *UI_Talent::me->selectTalent->object, 2);
    AudioControl::me->GoGUIAudioFormChild(GuiSound::awaken);
}

void UI_TalentWash::BtnDown()
{
    Cloud_TalentWash_OverSet(-1);
    AudioControl::me->GoGUIAudioFormChild(GuiSound::putBack);
}

void UI_TalentWash::BtnReadyTalentBackBag()
{
    b_Opening = false;
    UIManager::uiManager->SetClosePannel(*object);
    UIManager::uiManager->ClearBlur();
}

void UI_TalentWash::Cloud_TalentWash_OverSet(int _talentLine)
{
    const UI_TalentPoint& slot = *UI_Talent::me->selectTalent;
    auto& worn = SaveManager::me->dic_ChKey_TalentIDs;
    const int holder = _talentLine < 0 ? -1 : UI_Talent::_TalentIsEquipChkey(_talentLine);
    if (holder >= 0) {
        std::ranges::replace(worn[holder], _talentLine, -1);
        BackendManager::me->AddTalentLocationToReadyDic(holder);
    }
    worn[slot.chKey][slot._thisSlotID] = _talentLine;
    BackendManager::me->AddTalentLocationToReadyDic(slot.chKey);
    UI_TeamEdit::me->UpdateUI(slot.chKey);
}

}  // namespace MyGame
