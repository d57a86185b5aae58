#include "account/login/UI_BackendFacebookLogin.h"

#include "engine/core/Class.h"
#include "engine/services/SignIn.h"

namespace MyGame {

engine::Ref<UI_BackendFacebookLogin> UI_BackendFacebookLogin::me;

const engine::Class<UI_BackendFacebookLogin> UI_BackendFacebookLogin::listed =
    engine::Class<UI_BackendFacebookLogin>("UI_BackendFacebookLogin")
        .Static("me", &UI_BackendFacebookLogin::me)
        .Field("_message", &UI_BackendFacebookLogin::_message);

void UI_BackendFacebookLogin::OnCreated()
{
    me = *this;
    _message = engine::SignIn::WhyUnavailable(engine::SignIn::Provider::facebook);
}

}  // namespace MyGame
