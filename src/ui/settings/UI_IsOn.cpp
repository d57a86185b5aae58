#include "ui/settings/UI_IsOn.h"

#include "account/player/SaveManager.h"
#include "content/BundleManager.h"
#include "engine/assets/Resources.h"
#include "engine/audio/Mixer.h"
#include "engine/core/Class.h"
#include "engine/storage/SaveFile.h"
#include "engine/ui/Toggle.h"
#include "ui/AudioControl.h"
#include "ui/UIManager.h"

namespace MyGame {

using namespace engine;

const Class<UI_IsOn> UI_IsOn::listed = Class<UI_IsOn>("UI_IsOn")
                                           .Field("_typeID", &UI_IsOn::_typeID)
                                           .Field("toggle", &UI_IsOn::toggle)
                                           .Operation("SetIsOn", &UI_IsOn::SetIsOn);

static void SetVolume(const char* name, bool b_silent)
{
    for (const AssetRef<Mixer>& mixer : {BundleManager::me->LoadAudioMixer(), Resources::Get<Mixer>("LoginAudioMixer")})
        if (mixer) mixer->SetVolume(name, b_silent ? -80 : 0);
}

struct Setting {
    void (*apply)(bool on);
    bool b_saved = true;
};

// By SettingType.
static const Setting settings[] = {
    {[](bool on) { AudioControl::me->BtnSetAudio(on); }, false},
    {[](bool on) { SaveManager::openBtext = on; }},
    {[](bool on) { on ? UIManager::OFF_DeviceAutoFlip() : UIManager::ON_DeviceAutoFlip(); }, false},
    {[](bool) {}},
    {[](bool on) { SetVolume("MasterVolume", on); }},
    {[](bool on) { SetVolume("MusicVolume", on); }},
};

using Saved = std::map<int, bool>;

void UI_IsOn::ShowSaved()
{
    const Saved saved = SaveFile::Load<Saved>("IsOn");
    const auto mine = saved.find(int(_typeID));
    const bool on = settings[int(_typeID)].b_saved && mine != saved.end() && mine->second;
    toggle->SetOn(on);
    settings[int(_typeID)].apply(on);
}

void UI_IsOn::SetIsOn()
{
    const Setting& setting = settings[int(_typeID)];
    setting.apply(toggle->IsOn());
    if (!setting.b_saved) return;

    Saved saved = SaveFile::Load<Saved>("IsOn");  // other switches may have changed meanwhile
    saved[int(_typeID)] = toggle->IsOn();
    SaveFile::Save("IsOn", saved);
}

}  // namespace MyGame
