/*
 * Runs the settings window: opening and closing it, choosing a language and following the
 * community link. A tap on a language tab only marks a choice in selectLanguage.
 * BtnGoChangeLanguage makes it count, and the return to the login waits for the player's OK.
 * Closing the window without that step leaves the language as it was.
 */
#include "ui/settings/UI_Setting.h"

#include "account/session/BackendManager.h"
#include "battle/IdleModeManager.h"
#include "content/Settings.h"
#include "engine/core/Class.h"
#include "engine/services/Device.h"
#include "engine/storage/SaveFile.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "ui/AudioControl.h"
#include "ui/LG.h"
#include "ui/UIManager.h"
#include "ui/popups/UI_PopCom.h"
#include "ui/settings/UI_IsOn.h"
#include "ui/widgets/UI_Toggles.h"

namespace MyGame {

using namespace engine;

const Class<UI_Setting> UI_Setting::listed = Class<UI_Setting>("UI_Setting")
                                                 .Field("languages", &UI_Setting::languages)
                                                 .Field("btn_goChangeLanguage", &UI_Setting::btn_goChangeLanguage)
                                                 .Field("btn_link0", &UI_Setting::btn_link0)
                                                 .Field("endsBattle", &UI_Setting::endsBattle)
                                                 .Operation("GoCommunity", &UI_Setting::GoCommunity)
                                                 .Operation("BtnCallMe", &UI_Setting::BtnCallMe)
                                                 .Operation("BtnCloseSetServer", &UI_Setting::BtnCloseSetServer)
                                                 .Operation("BtnPageSetMe", &UI_Setting::BtnPageSetMe)
                                                 .Operation("BtnGoChangeLanguage", &UI_Setting::BtnGoChangeLanguage);

// Opening passes the current language to BtnPageSetMe, which drops a choice left over from last
// time and greys the change button.
void UI_Setting::BtnCallMe()
{
    for (const Ref<UI_IsOn>& setting : object->GetAllBelow<UI_IsOn>()) setting->ShowSaved();
    BtnPageSetMe(BackendManager::language);
    UIManager::uiManager->SetOpenPannel_LastSibling_ShowBlur(*object);
}

// The battle may end while the player reads.
void UI_Setting::OnFrame() { endsBattle->SetActive(IdleModeManager::B_BattleRuns()); }

// Undoes what BtnCallMe opened, the blur included, after handing the changes to the server.
void UI_Setting::BtnCloseSetServer()
{
    BackendManager::me->SaveToServer_LordHeadID();
    AudioControl::me->GoGUIAudio("close");
    UIManager::uiManager->SetClosePannel(*object);
    UIManager::uiManager->ClearBlur();
}

void UI_Setting::BtnPageSetMe(std::string inputLanguage)
{
    const bool b_other = inputLanguage != BackendManager::language;
    selectLanguage = inputLanguage;
    // The tab is found by its object name, so each tab must be named exactly like the language
    // value it stands for.
    languages->BtnSwitchChange(languages->object->FindChild(inputLanguage));
    // Choosing the language already in use leaves nothing to change, so the button is off and
    // grey.
    btn_goChangeLanguage->SetEnabled(b_other);
    UIManager::SetImageGray(*btn_goChangeLanguage->Get<Image>(), !b_other);
}

void UI_Setting::BtnGoChangeLanguage()
{
    // Switched before the popup is built, since its two texts are looked up through LG afterwards.
    LG::SetLanguage(selectLanguage);
    SaveFile::Save("Language_MyGame", selectLanguage);
    // From here on BtnPageSetMe takes the new language for the current one.
    BackendManager::language = selectLanguage;

    UI_PopCom::me->CallForcePopCom(LG::St("L_qiehuanyuycg"), LG::St("L_queding"));
    UI_PopCom::me->OnOK(*this, [] {
        UIManager::uiManager->ClearBlur();
        BackendManager::me->ErrorToRetrun(false);
    });
}

// Read once at the start. Without a page the button is hidden, so no tap on it asks the device for
// an empty link.
void UI_Setting::SetLinkButton() { btn_link0->SetActive(!Settings::Text("communityPage").empty()); }

void UI_Setting::GoCommunity() { Device::OpenLink(Settings::Text("communityPage")); }

}  // namespace MyGame
