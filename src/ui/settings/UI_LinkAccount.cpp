/*
 * Shows by a button and lights how the account is linked, and opens and closes the form for
 * linking. The state comes from flags of BackendManager that are read only when SetLinkButtonShow
 * is called, so it has to be called again after they change.
 */
#include "ui/settings/UI_LinkAccount.h"

#include "account/session/BackendManager.h"
#include "engine/core/Class.h"
#include "ui/UIManager.h"

namespace MyGame {

using namespace engine;

Ref<UI_LinkAccount> UI_LinkAccount::me;

const Class<UI_LinkAccount> UI_LinkAccount::listed = Class<UI_LinkAccount>("UI_LinkAccount")
                                                         .Static("me", &UI_LinkAccount::me)
                                                         .Field("btn_linkEmail", &UI_LinkAccount::btn_linkEmail)
                                                         .Field("im_light", &UI_LinkAccount::im_light)
                                                         .Field("form", &UI_LinkAccount::form)
                                                         .Field("btn_linkGoogle", &UI_LinkAccount::btn_linkGoogle)
                                                         .Field("im_facebookLight", &UI_LinkAccount::im_facebookLight)
                                                         .Field("im_googleLight", &UI_LinkAccount::im_googleLight)
                                                         .Operation("BtnCallForm", &UI_LinkAccount::BtnCallForm)
                                                         .Operation("BtnCloseForm", &UI_LinkAccount::BtnCloseForm);

void UI_LinkAccount::SetLinkButtonShow()
{
    // Button and light exclude each other: a guest sees the button, anybody else the light. The
    // other two lights follow their own flags and do not depend on this one.
    const bool b_guest = BackendManager::me->anonymousMode;
    btn_linkEmail->SetActive(b_guest);
    im_light->SetActive(!b_guest);
    im_facebookLight->SetActive(BackendManager::me->b_facebookLinkOver);
    im_googleLight->SetActive(BackendManager::me->b_googleLinkOver);
}

bool UI_LinkAccount::B_IsOnlyOneLink()
{
    const BackendManager& account = *BackendManager::me;
    // The flags are added as 0 or 1. An account with one link or none gives true; Google and
    // e-mail together make 2 and give false.
    return account.b_googleLinkOver + account.b_facebookLinkOver + account.b_emailLinkOver < 2;
}

void UI_LinkAccount::OnStarted()
{
    // Hidden once at the start and it stays so, because SetLinkButtonShow does not touch this
    // button.
    btn_linkGoogle->SetActive(false);
    SetLinkButtonShow();
}

void UI_LinkAccount::BtnCallForm() { UIManager::uiManager->SetOpenPannel_LastSibling(*form); }
void UI_LinkAccount::BtnCloseForm() { UIManager::uiManager->SetClosePannel(*form); }

}  // namespace MyGame
