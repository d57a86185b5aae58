/*
 * Shows a guest the button for linking an email and anyone else the light, one of the two at a
 * time.
 */
#include "ui/UI_LinkAccount.h"

#include "account/BackendManager.h"
#include "engine/core/Class.h"

namespace MyGame {

engine::Ref<UI_LinkAccount> UI_LinkAccount::me;

const engine::Class<UI_LinkAccount> UI_LinkAccount::listed = engine::Class<UI_LinkAccount>("UI_LinkAccount")
                                                                 .Static("me", &UI_LinkAccount::me)
                                                                 .Field("btn_linkEmail", &UI_LinkAccount::btn_linkEmail)
                                                                 .Field("im_light", &UI_LinkAccount::im_light);

void UI_LinkAccount::SetLinkButtonShow()
{
    // Read just at the call: after the mode has changed, the method must be called again to switch
    // the two.
    const bool b_guest = BackendManager::me->anonymousMode;
    btn_linkEmail->SetActive(b_guest);
    im_light->SetActive(!b_guest);
}

}  // namespace MyGame
