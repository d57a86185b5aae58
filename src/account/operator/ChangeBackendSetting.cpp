#include "account/operator/ChangeBackendSetting.h"

#include "engine/core/Class.h"
#include "engine/storage/SaveFile.h"
#include "engine/text/Unicode.h"
#include "engine/ui/InputField.h"
#include "ui/UIManager.h"

namespace MyGame {

using namespace engine;

const Class<ChangeBackendSetting> ChangeBackendSetting::listed =
    Class<ChangeBackendSetting>("ChangeBackendSetting")
        .Field("form", &ChangeBackendSetting::form)
        .Field("inputField", &ChangeBackendSetting::inputField)
        .Operation("BtnShowHide", &ChangeBackendSetting::BtnShowHide)
        .Operation("ChangeBackendServerID", &ChangeBackendSetting::ChangeBackendServerID);

void ChangeBackendSetting::BtnShowHide() { form->SetActive(!form->IsActiveSelf()); }

void ChangeBackendSetting::ChangeBackendServerID()
{
    constexpr const char *title = "BackendSettings_TitleId", *china = "pickWestGateX";
    const std::string& text = inputField->GetText();
    if (text == "clear") {
        SaveFile::Delete(title);
        SaveFile::Delete(china);
        UIManager::uiManager->CallPrompt("clear!", Prompt::brief);
    } else if (text == "CN" || text == "cn") {
        SaveFile::Save(china, 1);
        UIManager::uiManager->CallPrompt("OK Restart!", Prompt::brief);
    } else if (Length16(text) == 5) {
        SaveFile::Save(title, text);
        UIManager::uiManager->CallPrompt("Server Change!  Restart!", Prompt::brief);
    }
}

}  // namespace MyGame
