#pragma once
#include <string>

#include "engine/core/Component.h"

namespace engine {
class Button;
template <class T>
class Class;
}  // namespace engine

namespace MyGame {

// The settings panel: the language, and what is sent when it closes. Its switches are UI_IsOn.
class UI_Setting : public engine::Component {
public:
    void BtnCallMe();
    void BtnPageSetMe(std::string inputLanguage);  // a tab was tapped
    void BtnGoChangeLanguage();                    // the game starts over in the chosen language
    void BtnCloseSetServer();

private:
    engine::Ref<engine::Object> languages;  // a tab for each, named as the language
    engine::Ref<engine::Button> btn_goChangeLanguage;
    std::string selectLanguage;

    static const engine::Class<UI_Setting> listed;
};

}  // namespace MyGame
