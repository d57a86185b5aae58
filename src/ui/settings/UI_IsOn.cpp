/*
 * Puts the switches of the settings into effect and keeps their states. The number of a
 * SettingType is both its place in applySetting and its key in the saved map "IsOn", so the order
 * of the two must agree. ShowSaved goes from the saved state to the toggle and its effect, SetIsOn
 * from the toggle to the effect and the file. The rotation lock differs: its state is read from
 * SaveManager::b_autoFlipOFF, not from the file.
 */
#include "ui/settings/UI_IsOn.h"

#include "account/player/SaveManager.h"
#include "content/BundleManager.h"
#include "engine/assets/Resources.h"
#include "engine/audio/Mixer.h"
#include "engine/core/Class.h"
#include "engine/storage/Preferences.h"
#include "engine/storage/SaveFile.h"
#include "engine/ui/Toggle.h"
#include "ui/AudioControl.h"
#include "ui/UIManager.h"
#include "ui/lobby/LobbyManager.h"

namespace MyGame {

using namespace engine;

const Class<UI_IsOn> UI_IsOn::listed = Class<UI_IsOn>("UI_IsOn")
                                           .Field("_typeID", &UI_IsOn::_typeID)
                                           .Optional("toggle", &UI_IsOn::toggle)
                                           .Operation("SetIsOn", &UI_IsOn::SetIsOn);

static void SetVolume(const char* name, bool b_silent)
{
    // Both mixers are set, so that they agree; one that is not there is passed over.
    for (const AssetRef<Mixer>& mixer : {BundleManager::me->LoadAudioMixer(), Resources::Get<Mixer>("LoginAudioMixer")})
        if (mixer) mixer->SetVolume(name, b_silent ? -80 : 0);
}

static void ShowDamageNumbers(bool on)
{
    SaveManager::openBtext = on;
    Preferences::SetText("Btext", on ? "ON" : "OFF");
}

static void LockRotation(bool on)
{
    SaveManager::b_autoFlipOFF = on;
    on ? UIManager::OFF_DeviceAutoFlip() : UIManager::ON_DeviceAutoFlip();
}

// What each SettingType does.
static void (*const applySetting[])(bool on) = {
    [](bool on) { AudioControl::me->BtnSetAudio(on); },
    ShowDamageNumbers,
    LockRotation,
    [](bool on) { SaveManager::b_buyHeroNotShowDetail = on; },
    [](bool on) { SetVolume("MasterVolume", on); },
    [](bool on) { SetVolume("MusicVolume", on); },
};

using Saved = std::map<int, bool>;

// A kind that was never saved counts as off.
static bool SavedState(SettingType type) { return ValueOr(SaveFile::Load<Saved>("IsOn"), int(type), false); }

void UI_IsOn::OnStarted()
{
    b_started = true;
    if (!LobbyManager::me) {  // the login has a switch for sound and one for music, which nobody sees
        const char* volume = _typeID == SettingType::musicOff ? "MusicVolume" : "MasterVolume";
        // Only a saved silence is applied here; otherwise the mixer stays as it is.
        if (SavedState(_typeID)) Resources::Get<Mixer>("LoginAudioMixer")->SetVolume(volume, -80);
        return;
    }
    // Must come before ShowSaved, which reads the flag that this resets.
    if (_typeID == SettingType::flipLocked) LockRotation(false);  // each lobby begins free
    ShowSaved();
}

void UI_IsOn::OnSwitchedOn()
{
    // Nothing happens until OnStarted has run, so the reset of the rotation lock precedes the
    // first showing. Later the state is read again each time, as another switch of this kind may
    // have changed it.
    if (b_started) ShowSaved();
}

void UI_IsOn::ShowSaved()
{
    if (!toggle) return;

    const bool on = _typeID == SettingType::flipLocked ? SaveManager::b_autoFlipOFF : SavedState(_typeID);
    toggle->SetOn(on);
    applySetting[int(_typeID)](on);
}

void UI_IsOn::SetIsOn()
{
    if (!toggle) return;

    applySetting[int(_typeID)](toggle->IsOn());

    Saved saved = SaveFile::Load<Saved>("IsOn");  // other switches may have changed meanwhile
    saved[int(_typeID)] = toggle->IsOn();
    SaveFile::Save("IsOn", saved);
}

}  // namespace MyGame
