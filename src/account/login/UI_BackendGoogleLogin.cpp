#include "account/login/UI_BackendGoogleLogin.h"

#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "engine/services/SignIn.h"

namespace MyGame {

engine::Ref<UI_BackendGoogleLogin> UI_BackendGoogleLogin::me;

const engine::Class<UI_BackendGoogleLogin> UI_BackendGoogleLogin::listed =
    engine::Class<UI_BackendGoogleLogin>("UI_BackendGoogleLogin")
        .Static("me", &UI_BackendGoogleLogin::me)
        .Field("b_initOver", &UI_BackendGoogleLogin::b_initOver)
        .Operation("GoGoogleLogin", &UI_BackendGoogleLogin::GoGoogleLogin);

void UI_BackendGoogleLogin::OnCreated()
{
    me = *this;
    b_initOver = engine::SignIn::WhyUnavailable(engine::SignIn::Provider::google).empty();
}

void UI_BackendGoogleLogin::GoGoogleLogin()
{
    engine::SignIn::Ask(engine::SignIn::Provider::google,
                        [login = engine::Ref(*this)](const engine::SignIn::Result& result) {
                            if (!result.error.empty()) return engine::Log(result.error);
                            if (login) login->serverAuthCode = result.code;
                        });
}

}  // namespace MyGame
