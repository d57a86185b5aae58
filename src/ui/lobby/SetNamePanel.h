#pragma once
#include <string>

#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

// Asks the player for a name. The first one of their own is free, later ones cost gold. Opened by LobbyManager.
class SetNamePanel : public engine::Component {
public:
    void CallMe();
    void CloseMe();
    void BtnSetUserName(bool b_free);

    // Tell the player what is wrong with the name.
    static bool B_InputNameNot(const std::string& inputName);
    static bool B_LengthNot(const std::string& inputName);

private:
    engine::Ref<engine::InputField> inputUserName;
    engine::Ref<engine::Button> btn_setOver;
    ObjectRef price;

    static const engine::Class<SetNamePanel> listed;
};

}  // namespace MyGame
