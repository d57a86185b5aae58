#pragma once
#include <string>

#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

class UI_Toggles;

// The settings: sound and the like (UI_IsOn), the language, the account.
class UI_Setting : public engine::Component {
public:
    void BtnCallMe();
    void BtnCloseSetServer();  // sends what was changed

    void BtnPageSetMe(std::string inputLanguage);  // its tab was tapped
    void BtnGoChangeLanguage();                    // the game starts over in the chosen language

private:
    engine::Ref<UI_Toggles> languages;  // a tab for each, by the name of the language
    engine::Ref<engine::Button> btn_goChangeLanguage;
    ObjectRef btn_link0;   // to the community, if the release has one
    ObjectRef endsBattle;  // says that all ways back to the login end the battle behind the lobby
    std::string selectLanguage;

    void OnStarted() override { SetLinkButton(); }
    void OnFrame() override;
    void SetLinkButton();
    void GoCommunity();

    static const engine::Class<UI_Setting> listed;
};

}  // namespace MyGame
