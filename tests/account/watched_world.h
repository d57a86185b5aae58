#pragma once
#include "account/account_fixture.h"

namespace MyGame {

// The real backend, but the test sees each call and may answer it in its place.
struct WatchedBackend : Backend::LocalBackend {
    using LocalBackend::LocalBackend;

    std::vector<engine::CloudCall> calls;
    std::map<std::string, engine::Json> replies;  // by function
    std::map<std::string, int> failures;          // so many of its calls are lost

    void RunCloudFunction(engine::CloudCall call, engine::BackendAnswer<engine::Json> answer) override
    {
        calls.push_back(call);
        if (failures[call.function]-- > 0) return answer.fail({"Failed to receive data"});
        if (replies.contains(call.function)) return answer.succeed(replies[call.function]);
        LocalBackend::RunCloudFunction(std::move(call), std::move(answer));
    }

    // The values of one parameter in the calls of this function so far.
    std::vector<std::string> Sent(std::string_view function, std::string_view parameter) const
    {
        std::vector<std::string> values;
        for (const engine::CloudCall& call : calls)
            if (call.function == function) values.push_back(engine::LenientText(call.parameters, parameter));
        return values;
    }
};

// In place of the world's backend, while nobody is logged in.
inline WatchedBackend& Watch(AccountWorld& world)
{
    world.backend.reset();
    world.backend = std::make_unique<WatchedBackend>(
        Backend::LocalBackend::Settings{world.folder / "accounts", ServerDataText(), 7});
    engine::BackendClient::Connect(world.backend.get());
    return static_cast<WatchedBackend&>(*world.backend);
}

struct WatchedWorld : AccountWorld {
    using Texts = std::vector<std::string>;
    WatchedBackend& server = Watch(*this);

    static SaveManager& Player() { return *SaveManager::me; }
    static BackendManager& Session() { return *BackendManager::me; }
    static engine::Json Parsed(std::string_view text) { return *engine::ReadJson(text); }
};

}  // namespace MyGame
