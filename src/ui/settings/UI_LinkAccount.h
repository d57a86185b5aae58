#pragma once
#include "engine/core/Component.h"

namespace MyGame {

// Lets guests save their progress under an e-mail address.
class UI_LinkAccount : public engine::Component {
public:
    static engine::Ref<UI_LinkAccount> me;

    void SetLinkButtonShow();  // after an address was linked, or refused

    static bool B_IsOnlyOneLink();  // fewer than two ways to log in are linked

    void BtnCallForm();
    void BtnCloseForm();

private:
    engine::Ref<engine::Object> btn_linkEmail;
    engine::Ref<engine::Object> im_light;  // linked
    engine::Ref<engine::Object> form;
    ObjectRef btn_linkGoogle;  // this build offers no provider's login
    ObjectRef im_facebookLight, im_googleLight;

    void OnCreated() override { me = *this; }
    void OnStarted() override;

    static const engine::Class<UI_LinkAccount> listed;
};

}  // namespace MyGame
