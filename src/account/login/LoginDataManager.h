#pragma once
#include <optional>

#include "engine/core/Component.h"
#include "engine/net/BackendClient.h"

namespace MyGame {

// What the login scene leaves for the next one. It stays as long as the program runs.
class LoginDataManager : public engine::Component {
public:
    static engine::Ref<LoginDataManager> me;

    std::optional<engine::LoginResult> loginResult;  // with one, the login scene asks nobody

private:
    void OnCreated() override;

    static const engine::Class<LoginDataManager> listed;
};

}  // namespace MyGame
