#pragma once
#include <map>

#include "ui/lobby_world.h"

namespace MyGame {

// The real backend, but for the answers that a test lays ready: those that it would never give.
struct CannedBackend : Backend::LocalBackend {
    using LocalBackend::LocalBackend;

    std::map<std::string, engine::Json> next;    // by function; each is given once
    std::map<std::string, engine::Json> latest;  // the parameters of each function's latest call

    void RunCloudFunction(engine::CloudCall call, engine::BackendAnswer<engine::Json> answer) override
    {
        latest[call.function] = call.parameters;
        if (const auto canned = next.extract(call.function)) return answer.succeed(canned.mapped());
        LocalBackend::RunCloudFunction(std::move(call), std::move(answer));
    }
};

// Logged in there, and not yet in the lobby.
struct CannedWorld : LobbyWorld {
    CannedBackend* server = nullptr;

    CannedWorld()
    {
        LogOut();
        engine::BackendClient::Connect(nullptr);
        backend.reset();
        backend.reset(server = new CannedBackend({folder / "accounts", ServerDataText(), 7}));
        engine::BackendClient::Connect(server);
        LogIn();
    }
};

}  // namespace MyGame
