#pragma once
#include <string>

#include "engine/core/Component.h"
#include "engine/services/LocalisedString.h"

namespace MyGame {

// What a login through Facebook would tell the player. It stands in the login scene, but no button leads to it.
class UI_BackendFacebookLogin : public engine::Component {
public:
    static engine::Ref<UI_BackendFacebookLogin> me;

    engine::LocalisedString L_queding{"L_queding"};
    engine::LocalisedString L_link_yiyou{"L_link_yiyou"};  // "already linked"
    std::string _message;                                  // why the provider cannot be asked

private:
    void OnCreated() override;

    static const engine::Class<UI_BackendFacebookLogin> listed;
};

}  // namespace MyGame
