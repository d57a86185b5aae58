#pragma once
#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

// A field for operators: the backend's title (5 characters), "CN" for the servers in China, "clear" for neither.
// It counts from the next start on.
class ChangeBackendSetting : public engine::Component {
public:
    void BtnShowHide();
    void ChangeBackendServerID();

private:
    engine::Ref<engine::Object> form;
    engine::Ref<engine::InputField> inputField;

    static const engine::Class<ChangeBackendSetting> listed;
};

}  // namespace MyGame
