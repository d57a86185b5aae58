/*
 * Takes a name from the input field, checks it and sends it to the backend. CallMe decides on
 * opening whether the name is free, and the button carries that answer to BtnSetUserName. From
 * there a click ends in a prompt, in closing the panel or in a request. Gold is only compared with
 * the price here, and b_free goes along with the request.
 */
#include "ui/lobby/SetNamePanel.h"

#include "account/player/SaveManager.h"
#include "account/session/BackendManager.h"
#include "engine/core/Class.h"
#include "engine/text/Unicode.h"
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "rules/Names.h"
#include "ui/AudioControl.h"
#include "ui/LG.h"
#include "ui/UIManager.h"
#include "ui/lobby/UI_Lord.h"

namespace MyGame {

using namespace engine;

const Class<SetNamePanel> SetNamePanel::listed = Class<SetNamePanel>("SetNamePanel")
                                                     .Field("inputUserName", &SetNamePanel::inputUserName)
                                                     .Field("btn_setOver", &SetNamePanel::btn_setOver)
                                                     .Field("price", &SetNamePanel::price)
                                                     .Operation("CloseMe", &SetNamePanel::CloseMe);

void SetNamePanel::CallMe()
{
    // Caught by value in the button's lambda, so the price on show and the later click agree even
    // if userName changes while the panel is open.
    const bool b_free = Rules::IsDefaultName(UI_Lord::userName);
    inputUserName->SetText("");
    price->SetActive(!b_free);
    btn_setOver->pressed.Set(*this, [this, b_free] { BtnSetUserName(b_free); });
    UIManager::uiManager->SetOpenPannel_LastSibling(*object);
}

void SetNamePanel::CloseMe()
{
    AudioControl::me->GoGUIAudio("close");
    UIManager::uiManager->CloseOnce(*object);
}

void SetNamePanel::BtnSetUserName(bool b_free)
{
    if (UIManager::openWait) return;  // the one before is on its way
    const std::string name(Trimmed(inputUserName->GetText()));
    // The signs are checked first and the length only if they pass, so a bad name brings one
    // prompt, not two. Both see the trimmed name.
    if (B_InputNameNot(name) || B_LengthNot(name)) return;
    // Stands before the look at the gold, so a player without enough can still confirm the old
    // name.
    if (name == Trimmed(UI_Lord::userName)) return CloseMe();  // nobody pays for the name they have

    if (b_free || SaveManager::me->CanPay({Item::gold, Rules::goldOfNewName}))
        BackendManager::me->SetUserName(name, b_free);
    else
        UIManager::uiManager->CallPrompt(LG::St("L_tip_no1"), Prompt::brief);
}

bool SetNamePanel::B_InputNameNot(const std::string& inputName)
{
    const bool b_not = Rules::HasForbiddenSign(inputName, BackendManager::language);
    if (b_not) UIManager::uiManager->CallPrompt(LG::St("L_tip_haveerst"), Prompt::lasting);
    return b_not;
}

bool SetNamePanel::B_LengthNot(const std::string& inputName)
{
    // Both ends are allowed: with 2 and 8, lengths 2 and 8 pass and 9 brings the prompt.
    const auto [shortest, longest] = Rules::NameLengths(BackendManager::language);
    const int length = Rules::NameLength(inputName);
    if (length >= shortest && length <= longest) return false;

    UIManager::uiManager->CallPrompt(LG::St("L_tip_shortneedst") + std::to_string(shortest) + " " +
                                         LG::St("L_tip_longneedst") + std::to_string(longest),
                                     Prompt::lasting);
    return true;
}

}  // namespace MyGame
