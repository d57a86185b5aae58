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
#include "ui/AudioControl.h"
#include "ui/LG.h"
#include "ui/UIEffectManager.h"
#include "ui/UIManager.h"
#include "ui/popups/UI_PopCom.h"
#include "ui/widgets/UI_Toggles.h"

namespace MyGame {

using namespace engine;

const Class<UI_WeaponEntryChange> UI_WeaponEntryChange::listed =
    Class<UI_WeaponEntryChange>("UI_WeaponEntryChange")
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
    const UI_WeaponEdit& weapon = *UI_WeaponEdit::me;
    const std::vector<std::string> entries = weapon.Entries();
    if (entries.empty()) return UIManager::uiManager->CallPrompt(LG::St("L_entry_nocanuse"), Prompt::brief);

    for (size_t row = 0; row < grid.size(); ++row) {
        grid[row]->object->SetActive(row < entries.size());
        if (row < entries.size())
            grid[row]->ShowEntry(entries[row], SaveManager::me->dic_WeaKey_Att[weapon.selectWeaKey][entries[row]],
                                 int(row));
    }
    im_head->sprite = weapon.weaponIcon->sprite;
    im_Quality->sprite = weapon.weaponQuatyBG->sprite;
    Select(*grid[0]);
    UIManager::uiManager->SetOpenPannel_LastSibling(*object);
    AudioControl::me->GoGUIAudioFormChild(GuiSound::open);
}

void UI_WeaponEntryChange::BtnCleseMe()
{
    if (!newEntryAttName.empty()) return BtnPopCancleNewEntry();  // the player has paid for it
    BtnCloseCanGetShowSet();
    UIManager::uiManager->SetClosePannel(*object);
}

void UI_WeaponEntryChange::Select(UI_WeaponEntryChangeChild& row)
{
    if (!newEntryAttName.empty()) return;  // the offer is for the selected one

    BtnCloseCanGetShowSet();
    selectEntryChild = row;
    row.object->Parent()->Get<UI_Toggles>()->BtnSwitchChange(row.object);
    const auto showPrice = [](Text& text, int item, int count) {
        text.text = std::to_string(count);
        text.colour = SaveManager::me->Stock(item) < count ? UIManager::color_red : UIManager::color_white;
    };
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
    for (const auto& [key, value] : player.dic_WeaKey_Att.at(UI_WeaponEdit::me->selectWeaKey))
        if (UI_WeaponEdit::KindOf(key) == "skill") skills.insert(Whole(value));

    std::string numbers, descriptions;
    for (const auto& [kind, range] :
         UI_WeaponEdit::me->Choices(selectEntryChild->_myID, selectEntryChild->myAttNameKey)) {
        if (kind == WeaponEntry::skill) {
            for (int line : UIManager::StringToIntList(std::string(range)))
                if (skills.insert(line).second) descriptions += UI_WeaponEdit::GetSkillDes(line) + "\n";
            continue;
        }
        const std::string_view name = Rules::KindName(kind);
        const auto shown = [&](float value) {
            return "<#578fc7>" +
                   (UI_WeaponEdit::B_IsPercent(name) ? PrintNumber(value * 100) + "%" : PrintNumber(value)) +
                   "</color>";
        };
        const std::vector<float> ends = UIManager::StringToFloatList(std::string(range));
        if (ends.size() == 2)
            numbers +=
                "+ " + shown(ends[0]) + " - " + shown(ends[1]) + " " + UI_WeaponEdit::ReturnAttCNName(name) + "\n";
    }
    return numbers + descriptions;
}

void UI_WeaponEntryChange::BtnCloseCanGetShowSet() { UIManager::uiManager->SetChildClosePannel(*canGetShowPannel); }

// ---- an offer

void UI_WeaponEntryChange::Btn_Cloud_GetNewEntry()
{
    const SaveManager& player = *SaveManager::me;
    if (player.Stock(Item::gold) < Rules::rerollGold || player.Stock(Item::entryCrystal) < Rules::rerollCrystals)
        return UIManager::uiManager->CallPrompt(LG::St("L_needitemno"), Prompt::brief);

    BtnCloseCanGetShowSet();
    AudioControl::me->GoGUIAudioFormChild(GuiSound::rolling);
    UIManager::uiManager->ShowCanvasFreezeMask();
    ef_doing->SetParent(selectEntryChild->object.Get(), Keep::local);
    ef_doing->SetActive(true);
    BackendManager::me->Ask("WeaponEntryChange_GetOne",
                            {{"rc_weaKey", UI_WeaponEdit::me->selectWeaKey},
                             {"rc_selectAttName", selectEntryChild->myAttNameKey},
                             {"rc_selectID", std::to_string(selectEntryChild->_myID)}},
                            [panel = Ref(*this)](const Json& answer) {
                                if (panel) panel->ShowOffer(answer);
                            });
}

void UI_WeaponEntryChange::ShowOffer(const Json& answer)
{
    AudioControl::me->GoGUIAudioFormChild(GuiSound::cleared);
    UIManager::uiManager->HideCanvasFreezeMask();
    ef_doing->SetActive(false);
    const std::string offer = TextOf(answer);  // "critP+|0.12"
    const size_t bar = offer.find('|');
    if (bar == offer.npos || !ReadNumber(std::string_view(offer).substr(bar + 1), _newEntruAtt))
        return LogError("no offer for a weapon entry: " + offer);

    SaveManager::me->SetItemToLocal(Item::gold, Rules::rerollGold, false);
    SaveManager::me->SetItemToLocal(Item::entryCrystal, Rules::rerollCrystals, false);
    newEntryAttName = offer.substr(0, bar);
    const UI_WeaponEntryChangeChild& old = *selectEntryChild;
    checkedEntryChild->ShowEntry(newEntryAttName, _newEntruAtt, old._myID);
    oldEntryChild->ShowEntry(old.myAttNameKey, old._myAtt, old._myID);
    UIManager::uiManager->SetChildOpenPannel(*checkPannel);
    StartRoutine(CountDownIE());
}

// Nobody should pay for the next offer by tapping on.
Routine UI_WeaponEntryChange::CountDownIE()
{
    const std::string label = tx_goChange->text;
    btn_goChange->SetEnabled(false);
    for (int left = 4; left > 0; --left) {
        tx_goChange->text = std::to_string(left);
        co_await Seconds(1);
    }
    tx_goChange->text = label;
    btn_goChange->SetEnabled(true);
}

void UI_WeaponEntryChange::BtnPopCancleNewEntry()
{
    UI_PopCom::me->CallPopCom(LG::St("L_entry_fangqi"), LG::St("L_queding"));
    UI_PopCom::me->OnOK(*this, [this] { ForgetOffer(); });
}

void UI_WeaponEntryChange::ForgetOffer()
{
    newEntryAttName.clear();
    UIManager::uiManager->SetChildClosePannel(*checkPannel);
    Select(*selectEntryChild);
}

void UI_WeaponEntryChange::Btn_Cloud_ChangeNewEntry()
{
    if (newEntryAttName.empty()) return;

    UIManager::openWait = true;
    BackendManager::me->Ask(
        "WeaponEntryChange_SetNewEntry",
        {{"rc_weaKey", UI_WeaponEdit::me->selectWeaKey}, {"rc_selectAttName", selectEntryChild->myAttNameKey}},
        [panel = Ref(*this)](const Json& answer) {
            UIManager::openWait = false;
            if (answer.is_null()) return LogError("the new weapon entry was refused");
            if (panel) panel->TakeOffer();
        });
}

void UI_WeaponEntryChange::TakeOffer()
{
    UI_WeaponEntryChangeChild& row = *selectEntryChild;
    SaveManager::Attributes& attributes = SaveManager::me->dic_WeaKey_Att[UI_WeaponEdit::me->selectWeaKey];
    attributes.erase(row.myAttNameKey);
    attributes[newEntryAttName] = _newEntruAtt;
    row.ShowEntry(newEntryAttName, _newEntruAtt, row._myID);
    UI_WeaponEdit::me->ShowEntries();
    UIEffectManager::me->CallUIEffectFrmChild(UIEffect::weaponEntry, *row.object, 1);
    AudioControl::me->GoGUIAudioFormChild(GuiSound::breakthrough);
    ForgetOffer();
}

// ---- a row

void UI_WeaponEntryChangeChild::ShowEntry(const std::string& key, float value, int row)
{
    myAttNameKey = key;
    _myAtt = value;
    _myID = row;
    tx_att->text = (UI_WeaponEdit::KindOf(key) == "skill" ? "" : "+") + UI_WeaponEdit::GetEntryAttDes(key, value);
    ShowProGress();
}

void UI_WeaponEntryChangeChild::ShowProGress()
{
    for (const auto& [kind, range] : UI_WeaponEdit::me->Choices(_myID)) {
        if (Rules::KindName(kind) != UI_WeaponEdit::KindOf(myAttNameKey)) continue;
        const std::vector<float> ends = UIManager::StringToFloatList(std::string(range));
        const bool b_number = kind != WeaponEntry::skill && ends.size() == 2;
        sc_progress->SetValue(b_number ? (_myAtt - ends[0]) / (ends[1] - ends[0]) : 1);
        return;
    }
}

void UI_WeaponEntryChangeChild::SelectMe() { object->GetInParents<UI_WeaponEntryChange>()->Select(*this); }

void UI_WeaponEntryChangeChild::BtnShowCanGet()
{
    SelectMe();
    object->GetInParents<UI_WeaponEntryChange>()->ShowCanGetEntrys();
}

}  // namespace MyGame
