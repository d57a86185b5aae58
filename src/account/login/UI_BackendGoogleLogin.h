#pragma once
#include <string>

#include "engine/core/Component.h"

namespace MyGame {

// The login through Google. It stands in the login scene, but no button leads to it.
class UI_BackendGoogleLogin : public engine::Component {
public:
    static engine::Ref<UI_BackendGoogleLogin> me;

    bool b_initOver = false;     // the provider can be asked
    std::string serverAuthCode;  // its proof of who the player is; empty without one

    void GoGoogleLogin();

private:
    void OnCreated() override;

    static const engine::Class<UI_BackendGoogleLogin> listed;
};

}  // namespace MyGame
