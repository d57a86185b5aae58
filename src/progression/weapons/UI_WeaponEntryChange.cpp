/*
 * Lets the player reroll one entry of the weapon open in UI_WeaponEdit. CallMe fills a row for
 * each entry and Select marks one; Btn_Cloud_GetNewEntry asks the backend for an offer, pays once
 * a readable one arrives and shows it beside the old entry. Btn_Cloud_ChangeNewEntry takes the
 * offer and BtnPopCancleNewEntry drops it; a completed change and a confirmed refusal both end in
 * ForgetOffer. The row is kept in selectEntryChild and the offer in newEntryAttName and
 * _newEntruAtt, which have to last until the change is shown.
 */
#include "progression/weapons/UI_WeaponEntryChange.h"

#include <set>

#include "account/player/SaveManager.h"
#include "account/session/BackendManager.h"
#include "engine/core/Class.h"
#include "engine/text/Json.h"
#include "engine/text/Numbers.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "progression/weapons/UI_WeaponEdit.h"
#include "rules/Cells.h"
#include "ui/AudioControl.h"
#include "ui/LG.h"
#include "ui/UIEffectManager.h"
#include "ui/UIManager.h"
#include "ui/lobby/LobbyManager.h"
#include "ui/popups/UI_PopCom.h"
#include "ui/widgets/UI_Toggles.h"

namespace MyGame {

using namespace engine;

const Class<UI_WeaponEntryChange> UI_WeaponEntryChange::listed =
    Class<UI_WeaponEntryChange>("UI_WeaponEntryChange")
        .Field("entryCagChilds", &UI_WeaponEntryChange::entryCagChilds)
        .Field("grid", &UI_WeaponEntryChange::grid)
        .Field("im_Quality", &UI_WeaponEntryChange::im_Quality)
        .Field("im_head", &UI_WeaponEntryChange::im_head)
        .Field("btn_goChange", &UI_WeaponEntryChange::btn_goChange)
        .Field("tx_goChange", &UI_WeaponEntryChange::tx_goChange)
        .Field("tx_needItem1", &UI_WeaponEntryChange::tx_needItem1)
        .Field("tx_needItem2", &UI_WeaponEntryChange::tx_needItem2)
        .Field("ef_doing", &UI_WeaponEntryChange::ef_doing)
        .Field("canGetShowPannel", &UI_WeaponEntryChange::canGetShowPannel)
        .Field("checkPannel", &UI_WeaponEntryChange::checkPannel)
        .Field("tx_canGetAtts", &UI_WeaponEntryChange::tx_canGetAtts)
        .Field("checkedEntryChild", &UI_WeaponEntryChange::checkedEntryChild)
        .Field("oldEntryChild", &UI_WeaponEntryChange::oldEntryChild)
        .Operation("BtnCleseMe", &UI_WeaponEntryChange::BtnCleseMe)
        .Operation("BtnCloseCanGetShowSet", &UI_WeaponEntryChange::BtnCloseCanGetShowSet)
        .Operation("Btn_Cloud_GetNewEntry", &UI_WeaponEntryChange::Btn_Cloud_GetNewEntry)
        .Operation("Btn_Cloud_ChangeNewEntry", &UI_WeaponEntryChange::Btn_Cloud_ChangeNewEntry)
        .Operation("BtnPopCancleNewEntry", &UI_WeaponEntryChange::BtnPopCancleNewEntry);

const Class<UI_WeaponEntryChangeChild> UI_WeaponEntryChangeChild::listed =
    Class<UI_WeaponEntryChangeChild>("UI_WeaponEntryChangeChild")
        .Field("tx_att", &UI_WeaponEntryChangeChild::tx_att)
        .Field("sc_progress", &UI_WeaponEntryChangeChild::sc_progress)
        .Operation("SelectMe", &UI_WeaponEntryChangeChild::SelectMe)
        .Operation("BtnShowCanGet", &UI_WeaponEntryChangeChild::BtnShowCanGet);

// ---- choosing an entry

void UI_WeaponEntryChange::CallMe()
{
    const UI_WeaponEdit& weapon = *LobbyManager::me->ui_WeaponEdit;
    if (weapon.selectWeaKey.empty()) return;
    const std::vector<std::string> entries = weapon.Entries();
    if (entries.empty()) return UIManager::uiManager->CallPrompt(LG::St("L_entry_nocanuse"), Prompt::brief);

    // The rows are a fixed set of children: entries beyond them are left out, and spare rows are
    // hidden.
    const int rows = int(std::min(entries.size(), entryCagChilds.size()));
    for (int row = 0; row < int(entryCagChilds.size()); ++row) {
        entryCagChilds[row]->object->SetActive(row < rows);
        if (row >= rows) continue;
        const float value = SaveManager::me->dic_WeaKey_Att[weapon.selectWeaKey][entries[row]];
        entryCagChilds[row]->tx_att->text = UI_WeaponEdit::GetEntryAttDes(entries[row], value);
        // SetEntry stores key, value and row and moves the bar, but leaves the text to the caller.
        // The row is the position in Entries.
        entryCagChilds[row]->SetEntry(entries[row], value, row);
    }
    im_head->sprite = weapon.weaponIcon->sprite;
    im_Quality->sprite = weapon.weaponQuatyBG->sprite;
    Select(*entryCagChilds[0]);

    // Up to four rows keep the height of 450; five need 130 * 5 - 70 = 580.
    const float height = rows < 5 ? 450.f : float(130 * rows - 70);
    grid->SetSize({grid->Size().x, height});
    grid->SetAnchored({0, -height});
    UIManager::uiManager->SetOpenPannel_LastSibling(*object);
    AudioControl::me->GoGUIAudioFormChild(GuiSound::open);
}

void UI_WeaponEntryChange::BtnCleseMe()
{
    BtnCloseCanGetShowSet();
    UIManager::uiManager->SetClosePannel(*object);
}

void UI_WeaponEntryChange::Select(UI_WeaponEntryChangeChild& row)
{
    // The list of possible entries was made for the row selected before.
    BtnCloseCanGetShowSet();
    selectEntryChild = row;
    row.object->Parent()->Get<UI_Toggles>()->BtnSwitchChange(row.object);
    const auto showPrice = [](Text& text, int item, int count) {
        text.text = std::to_string(count);
        text.colour = SaveManager::me->CanPay({item, count}) ? UIManager::color_white : UIManager::color_red;
    };
    // Each price is coloured by itself, so one can be red while the other is white. ForgetOffer
    // calls Select again, which brings the colours up to date after a payment.
    showPrice(*tx_needItem1, Item::gold, Rules::rerollGold);
    showPrice(*tx_needItem2, Item::entryCrystal, Rules::rerollCrystals);
}

void UI_WeaponEntryChange::ShowCanGetEntrys()
{
    tx_canGetAtts->text = CanGetText();
    UIManager::uiManager->SetChildOpenPannel(*canGetShowPannel);
}

std::string UI_WeaponEntryChange::CanGetText() const
{
    const SaveManager& player = *SaveManager::me;
    std::set<int> skills;  // no skill twice
    // Starts with the skills that the weapon has, the one to be replaced among them, so none of
    // these is listed as something to get.
    for (const auto& [key, value] : player.dic_WeaKey_Att.at(LobbyManager::me->ui_WeaponEdit->selectWeaKey))
        if (UI_WeaponEdit::KindOf(key) == "skill") skills.insert(Whole(value));

    std::string numbers, descriptions;
    for (const auto& [kind, range] :
         LobbyManager::me->ui_WeaponEdit->Choices(selectEntryChild->_myID, selectEntryChild->myAttNameKey)) {
        // Leaves out a kind with fewer than two pieces in its range, and so also a skill kind that
        // offers a single skill.
        if (Rules::Pieces(range).size() < 2) continue;
        if (kind == WeaponEntry::skill) {
            // For skills the range is a list of rows, not a pair of ends; insert reports in second
            // whether the row is new.
            for (int line : UIManager::StringToIntList(std::string(range)))
                if (skills.insert(line).second) descriptions += UI_WeaponEdit::GetSkillDes(line) + "\n";
            continue;
        }
        const std::string_view name = Rules::KindName(kind);
        // Ends of 0.05 and 0.12 for critP appear as 5% and 12%. Rounding to four places removes
        // the float error that the multiplication can leave.
        const auto shown = [&](float value) {
            return UI_WeaponEdit::AttTypeID(name) == 1 ? PrintNumber(value)
                                                       : PrintNumber(Rounded(value * 100, 4)) + "%";
        };
        const std::vector<float> ends = Rules::Decimals(range);
        numbers += "+ <#578fc7>" + shown(ends[0]) + "<#CBBC9A> - <#578fc7>" + shown(ends[1]) + "<#CBBC9A> " +
                   UI_WeaponEdit::ReturnAttCNName(name) + "\n";
    }
    return numbers + descriptions;
}

void UI_WeaponEntryChange::BtnCloseCanGetShowSet() { UIManager::uiManager->SetChildClosePannel(*canGetShowPannel); }

// ---- an offer

void UI_WeaponEntryChange::Btn_Cloud_GetNewEntry()
{
    const SaveManager& player = *SaveManager::me;
    // Both prices are tested before asking but paid only when an offer is back, so an answer that
    // is null or unreadable costs nothing.
    if (!player.CanPay({Item::gold, Rules::rerollGold}) || !player.CanPay({Item::entryCrystal, Rules::rerollCrystals}))
        return UIManager::uiManager->CallPrompt(LG::St("L_needitemno"), Prompt::brief);

    BtnCloseCanGetShowSet();
    AudioControl::me->GoGUIAudioFormChild(GuiSound::rolling);
    // ShowOffer reads selectEntryChild when the answer arrives, so the selection must not change
    // while the backend is working.
    UIManager::uiManager->ShowCanvasFreezeMask();
    ef_doing->SetParent(selectEntryChild->object.Get(), Keep::local);
    ef_doing->SetActive(true);
    // The panel may be gone when the answer arrives, so it is held through a Ref and tested before
    // each use; the payment is booked either way. EndRolling comes before the checks so that a
    // failed answer ends the rolling too.
    const auto onAnswer = [panel = Ref(*this)](const Json& answer) {
        if (panel) panel->EndRolling();
        if (answer.is_null()) return LogError("reObj == null");
        const std::string offer = TextOf(answer);  // "critP+|0.12"
        // "critP+|0.12" splits at index 6 into the key "critP+" and the value 0.12.
        const size_t bar = offer.find('|');
        float value = 0;
        if (bar == offer.npos || !ReadNumber(std::string_view(offer).substr(bar + 1), value))
            return LogError("WeaponEntryChange_GetOne: no offer in " + offer);

        SaveManager::me->Pay({Item::gold, Rules::rerollGold});
        SaveManager::me->Pay({Item::entryCrystal, Rules::rerollCrystals});
        if (panel) panel->ShowOffer(offer.substr(0, bar), value);
    };
    BackendManager::me->Ask("WeaponEntryChange_GetOne",
                            {{"rc_weaKey", LobbyManager::me->ui_WeaponEdit->selectWeaKey},
                             {"rc_selectAttName", selectEntryChild->myAttNameKey},
                             {"rc_selectID", std::to_string(selectEntryChild->_myID)}},
                            onAnswer);
}

void UI_WeaponEntryChange::EndRolling()
{
    AudioControl::me->GoGUIAudioFormChild(GuiSound::cleared);
    UIManager::uiManager->HideCanvasFreezeMask();
    ef_doing->SetActive(false);
}

void UI_WeaponEntryChange::ShowOffer(const std::string& key, float value)
{
    newEntryAttName = key;
    _newEntruAtt = value;
    const UI_WeaponEntryChangeChild& old = *selectEntryChild;
    checkedEntryChild->tx_att->text =
        (UI_WeaponEdit::KindOf(key) == "skill" ? "" : "+") + UI_WeaponEdit::GetEntryAttDes(key, value);
    // The offer takes the row number of the old entry, since its bar is measured against the
    // choices of that row.
    checkedEntryChild->SetEntry(key, value, old._myID);
    oldEntryChild->tx_att->text = old.tx_att->text;
    oldEntryChild->sc_progress->SetValue(old.sc_progress->Value());
    UIManager::uiManager->SetChildOpenPannel(*checkPannel);
    StartRoutine(CountDownIE());
}

// Nobody should pay for the next offer by tapping on.
Routine UI_WeaponEntryChange::CountDownIE()
{
    // The button shows 4, 3, 2 and 1 for a second each, then gets back the label read here.
    const std::string label = tx_goChange->text;
    btn_goChange->SetEnabled(false);
    for (int left = 4; left > 0; --left) {
        tx_goChange->text = std::to_string(left);
        co_await Seconds(1);
    }
    tx_goChange->text = label;
    btn_goChange->SetEnabled(true);
}

// The offer is dropped only once the player confirms; what it cost is not given back.
void UI_WeaponEntryChange::BtnPopCancleNewEntry()
{
    UI_PopCom::me->CallPopCom(LG::St("L_entry_fangqi"), LG::St("L_queding"));
    UI_PopCom::me->OnOK(*this, [this] { ForgetOffer(); });
}

// Also runs after an offer has been taken. The emptied text of checkedEntryChild is what
// Btn_Cloud_ChangeNewEntry recognises as having no offer.
void UI_WeaponEntryChange::ForgetOffer()
{
    newEntryAttName.clear();
    checkedEntryChild->tx_att->text.clear();
    oldEntryChild->tx_att->text.clear();
    UIManager::uiManager->SetChildClosePannel(*checkPannel);
    Select(*selectEntryChild);
}

void UI_WeaponEntryChange::Btn_Cloud_ChangeNewEntry()
{
    if (!selectEntryChild) return UIManager::uiManager->CallPrompt("selectEntryChild == null", Prompt::brief);
    if (checkedEntryChild->tx_att->text.empty())
        return UIManager::uiManager->CallPrompt("checkedEntryChild.tx_att.text == string.Empty", Prompt::brief);

    const std::string weaKey = LobbyManager::me->ui_WeaponEdit->selectWeaKey, oldKey = selectEntryChild->myAttNameKey;
    const auto& before = SaveManager::me->dic_WeaKey_Att[weaKey];
    // Worked out before the request because book changes the attributes: afterwards the old key
    // could no longer be looked up. An offer with the key of the old entry counts as added, since
    // that entry is erased first.
    const bool b_oldFound = before.contains(oldKey);
    const bool b_added = newEntryAttName == oldKey || !before.contains(newEntryAttName);
    // Holds copies and does not touch the panel, so it changes the save data alone; what the
    // player sees is left to show.
    const auto book = [=, newKey = newEntryAttName, value = _newEntruAtt](const Json&) {
        if (!b_oldFound) return LogError("找不到该词条");  // the weapon has no such entry
        SaveManager::Attributes& attributes = SaveManager::me->dic_WeaKey_Att[weaKey];
        // Erasing has to come first: when "critP+" is offered again with another value, the
        // opposite order would delete the new value.
        attributes.erase(oldKey);
        if (b_added) attributes[newKey] = value;
    };
    BackendManager::me->AskWaiting(*this, "WeaponEntryChange_SetNewEntry",
                                   {{"rc_weaKey", weaKey}, {"rc_selectAttName", oldKey}},
                                   {.book = book,
                                    .show = [=, this](const Json&) { ShowTaken(b_oldFound, b_added); },
                                    .refused = [] { LogError("reObj == null"); }});
}

void UI_WeaponEntryChange::ShowTaken(bool b_oldFound, bool b_added)
{
    UI_WeaponEntryChangeChild& row = *selectEntryChild;
    row.tx_att->text = checkedEntryChild->tx_att->text;
    if (!b_oldFound) return;

    if (b_added) row.SetEntry(newEntryAttName, _newEntruAtt, row._myID);
    // Reads the attributes from SaveManager again, so it needs the change that book makes.
    LobbyManager::me->ui_WeaponEdit->ShowEntries();
    UIEffectManager::me->CallUIEffectFrmChild(UIEffect::weaponEntry, *row.object, 1);
    AudioControl::me->GoGUIAudioFormChild(GuiSound::breakthrough);
    // Comes last because it clears newEntryAttName and the offer's text, which the steps above
    // still use.
    ForgetOffer();
}

// ---- a row

void UI_WeaponEntryChangeChild::SetEntry(const std::string& key, float value, int row)
{
    myAttNameKey = key;
    _myAtt = value;
    _myID = row;
    ShowProGress();
}

// Asks for the choices without a key, so that kinds the weapon already holds are not ruled out. A
// value of 0.12 between 0.05 and 0.15 gives 0.07 / 0.10 = 0.7. Skills and ranges without two
// different ends fill the bar, which also avoids dividing by zero. If no kind matches, the bar
// stays as it was.
void UI_WeaponEntryChangeChild::ShowProGress()
{
    for (const auto& [kind, range] : LobbyManager::me->ui_WeaponEdit->Choices(_myID)) {
        if (Rules::KindName(kind) != UI_WeaponEdit::KindOf(myAttNameKey)) continue;
        const std::vector<float> ends = UIManager::StringToFloatList(std::string(range));
        const bool b_number = kind != WeaponEntry::skill && ends.size() == 2 && ends[0] != ends[1];
        sc_progress->SetValue(b_number ? Rounded((_myAtt - ends[0]) / (ends[1] - ends[0]), 3) : 1);
        return;
    }
}

void UI_WeaponEntryChangeChild::SelectMe() { object->GetInParents<UI_WeaponEntryChange>()->Select(*this); }

void UI_WeaponEntryChangeChild::BtnShowCanGet()
{
    // Has to come first: Select sets the row that the list is made for, and it closes the very
    // panel that ShowCanGetEntrys opens.
    SelectMe();
    object->GetInParents<UI_WeaponEntryChange>()->ShowCanGetEntrys();
}

}  // namespace MyGame
