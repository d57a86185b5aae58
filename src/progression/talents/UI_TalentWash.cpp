/*
 * Changes which talent sits in which slot of a role. Opening the panel clears the choice, tapping
 * a book stores it in readyWashTalent, and both wearing and taking off then run through Ready_Wash
 * into Cloud_TalentWash_OverSet. There a set readyWashTalent means putting on and an empty one
 * means taking off. The slot comes from UI_Talent and the role from UI_TeamEdit, so both must be
 * selected beforehand.
 */
#include "progression/talents/UI_TalentWash.h"

#include <algorithm>

#include "account/player/SaveManager.h"
#include "account/session/BackendManager.h"
#include "data/Roles.h"
#include "engine/animation/Animator.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "engine/text/Unicode.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "progression/roles/UI_TeamEdit.h"
#include "progression/talents/TalentFace.h"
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
        .Field("bagPoint", &UI_TalentWash::bagPoint)
        .Field("tx_des", &UI_TalentWash::tx_des)
        .Field("tx_nullTip", &UI_TalentWash::tx_nullTip)
        .Field("picked", &UI_TalentWash::picked)
        .Field("btn_goWash", &UI_TalentWash::btn_goWash)
        .Field("ts_selectLight", &UI_TalentWash::ts_selectLight)
        .Operation("BtnGoWash", &UI_TalentWash::BtnGoWash)
        .Operation("BtnReadyTalentBackBag", &UI_TalentWash::BtnReadyTalentBackBag);

// ---- choosing

void UI_TalentWash::CallWashPannel()
{
    b_Opening = true;
    UI_TalentBookBag::me->OpenMeAndActiveAllBooks();
    UIManager::uiManager->SetOpenPannel_LastSibling_ShowBlur(*object);
    // Starts without a choice: the button stays off and grey until SelectOneTalentBook sets one,
    // so a book from an earlier opening cannot be worn by accident.
    readyWashTalent = nullptr;
    tx_nullTip->object->SetActive(true);
    tx_des->text.clear();
    picked->object->SetActive(false);
    btn_goWash->SetEnabled(false);
    UIManager::SetImageGray(*btn_goWash->Get<Image>(), true);
    UI_TalentBookBag::me->ShowTuiJianPageBtn();
    UIManager::uiManager->CloseDescription();
}

// Swaps two colour codes of the description for others. Neither result contains what the other
// replacement looks for, so their order does not matter.
static std::string SetDesColor(const std::string& des)
{
    return ReplaceAll(ReplaceAll(des, "B5D1FF", "3ad25d"), "8A9D96", "757c8a");
}

// Reverses the empty state that CallWashPannel set up. It may run again for another book: the new
// one replaces the choice and the light moves over to it.
void UI_TalentWash::SelectOneTalentBook(UI_TalentBookItem& uI_TalentBookItem, const std::string& des)
{
    readyWashTalent = uI_TalentBookItem;
    tx_nullTip->object->SetActive(false);
    tx_des->text = SetDesColor(des);
    picked->object->SetActive(true);
    picked->Show(uI_TalentBookItem._talentLine);
    btn_goWash->SetEnabled(true);
    UIManager::SetImageGray(*btn_goWash->Get<Image>(), false);
    SelectLightIn(*uI_TalentBookItem.object);
    UIManager::TweenActive(*btn_goWash->object, true);
    Animator::Fire(*tx_des->object, "Awake");
}

void UI_TalentWash::SelectLightIn(Object& parent)
{
    // A single light serves whichever book is chosen. Place and scale are set after the new parent
    // because they are relative to it.
    ts_selectLight->SetParent(&parent, Keep::local);
    ts_selectLight->SetFirst();
    ts_selectLight->SetAnchored({0, 0});
    ts_selectLight->SetLocalScale(Vec3(1));
    UIManager::TweenActive(*ts_selectLight, true);
}

void UI_TalentWash::SelectLightOut()
{
    // The light is not switched off but moved far aside, and it returns to this panel so that it
    // no longer hangs on a book's object.
    ts_selectLight->SetParent(object.Get(), Keep::local);
    ts_selectLight->SetAnchored({4000, 0});
}

void UI_TalentWash::BtnReadyTalentBackBag()
{
    SelectLightOut();
    UI_Talent::me->CloseWashPannel();
}

// ---- putting on and taking off

void UI_TalentWash::BtnGoWash()
{
    if (!readyWashTalent) return LogError("readyWashTalent == null");
    if (UI_TeamEdit::me->selectChKey < 0) return;

    // The holder may be another role, the selected role itself, or nobody when the key is below 0.
    const int holder = UI_Talent::_TalentIsEquipChkey(readyWashTalent->_talentLine);
    if (holder >= 0) Log("该技能已被" + SaveManager::me->dataTankM[holder].tip + "装备");  // that role wears it
    Ready_Wash(holder);
}

void UI_TalentWash::BtnDown()
{
    if (readyWashTalent) return LogError("准备镶嵌但执行的操作是摘除");  // asked to take off while one is chosen
    // With -1 no other role loses anything: the talent leaves the selected slot itself.
    if (UI_TeamEdit::me->selectChKey >= 0) Ready_Wash(-1);
}

void UI_TalentWash::Ready_Wash(int _unEquipChKey)
{
    // The change comes before the closing because it still needs readyWashTalent, which is empty
    // while the panel is closed.
    Cloud_TalentWash_OverSet(UI_TeamEdit::me->selectChKey, *UI_Talent::me->selectTalent, _unEquipChKey);
    UI_Talent::me->CloseWashPannel();
}

void UI_TalentWash::Cloud_TalentWash_OverSet(int selectChKey, UI_TalentPoint& slot, int _unEquipChKey)
{
    // Read before the slot changes, since the talent that sat there has to go back to the bag
    // further down.
    const int old = slot._talentLine;
    if (readyWashTalent) {
        PutOn(slot, selectChKey, _unEquipChKey);
    } else {
        // The saved list and the slot on screen are emptied together, so they keep agreeing.
        SaveManager::me->dic_ChKey_TalentIDs[selectChKey][slot._thisSlotID] = slot._talentLine = -1;
        slot.SetMeToEmpty();
        AudioControl::me->GoGUIAudioFormChild(GuiSound::putBack);
    }

    UI_TeamEdit::me->ResetAtt(selectChKey);
    if (old >= 0) UI_Talent::me->TalentBookAddMinus(old, false);
    BackendManager::me->AddTalentLocationToReadyDic(selectChKey);
    BackendManager::me->AddTalentLocationToReadyDic(_unEquipChKey);
}

void UI_TalentWash::PutOn(UI_TalentPoint& slot, int selectChKey, int _unEquipChKey)
{
    SaveManager& player = *SaveManager::me;
    const int line = readyWashTalent->_talentLine;
    SelectLightOut();
    if (_unEquipChKey >= 0) {
        // The old place is emptied before the new one is filled, which matters when a role moves a
        // talent between its own slots. With talent 12 going from slot 0 to slot 2, slot 0 becomes
        // -1 and then slot 2 becomes 12. The other way round, the replacement would wipe slot 2 as
        // well.
        std::ranges::replace(player.dic_ChKey_TalentIDs[_unEquipChKey], line, -1);
        Log("该技能已从" + player.dataTankM[_unEquipChKey].tip + "卸载~~");  // taken from that role
    }
    player.dic_ChKey_TalentIDs[selectChKey][slot._thisSlotID] = line;
    UI_Talent::me->TalentBookAddMinus(line, true);
    UI_Talent::me->ResetTalentPannle(selectChKey);  // it may have come from another of its slots
    UIEffectManager::me->CallUIEffectFrmChild(UIEffect::talentWorn, *slot.object, 2);
    AudioControl::me->GoGUIAudioFormChild(GuiSound::awaken);
}

}  // namespace MyGame
