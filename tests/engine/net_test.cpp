#include <doctest/doctest.h>

#include "engine/core/Class.h"
#include "engine/core/World.h"
#include "engine/net/BackendClient.h"

using namespace engine;

namespace {

// Answers a cloud function with its own parameters.
struct Echo : BackendServer {
    void LoginWithCustomId(std::string id, bool, BackendAnswer<LoginResult> answer) override { answer.succeed({id}); }
    void LoginWithEmail(std::string, std::string, BackendAnswer<LoginResult>) override
    {
        throw Error("User not found");
    }
    void Register(EmailAccount, BackendAnswer<LoginResult> answer) override { answer.fail({}); }
    void AddEmailLogin(EmailAccount, BackendAnswer<Done> answer) override { answer.succeed({}); }
    void SendRecoveryEmail(std::string, std::string, BackendAnswer<Done> answer) override { answer.succeed({}); }
    void SetDisplayName(std::string, BackendAnswer<Done> answer) override { answer.succeed({}); }
    void RunCloudFunction(CloudCall call, BackendAnswer<Json> answer) override
    {
        answer.succeed(call.parameters);
        answer.fail({"too late"});
    }
    void GetTitleNews(BackendAnswer<std::vector<TitleNews>> answer) override { answer.succeed({}); }
    void GetCatalog(BackendAnswer<std::vector<std::string>> answer) override { answer.succeed({}); }
    void SetTitleId(std::string) override {}
};

struct Sender : Component {
    int number = 3;
};

struct ConnectedWorld {
    ConnectedWorld()
    {
        World::Reset();
        BackendClient::Connect(&echo);
    }
    ~ConnectedWorld()
    {
        BackendClient::Connect(nullptr);
        BackendClient::SetDelay(0);
    }
    Echo echo;
    std::vector<std::string> answers;
};

}  // namespace

TEST_CASE_FIXTURE(ConnectedWorld, "each backend call ends in one answer, later, whoever asked")
{
    const Ref<Sender> sender = Object::Create("sender").Add<Sender>();
    const auto send = [&](std::string text) {
        BackendClient::RunCloudFunction(
            {.function = "Echo", .parameters = {{"rc_text", text}}},
            [=, this](const Json& result) {
                answers.push_back(TextOf(Member(result, "rc_text")) + (sender ? "" : ", sender gone") +
                                  std::to_string(sender->number));
            },
            [this](const BackendError& error) { answers.push_back(error.message); });
    };

    BackendClient::SetDelay(0.3);
    send("slow");
    BackendClient::FailNext(1, "Failed to receive data");
    BackendClient::SetDelay(0.2);
    send("never arrives");
    BackendClient::SetDelay(0);
    send("quick");
    sender->object->Destroy();
    CHECK(answers.empty());
    World::Frame(0.1);
    CHECK(answers == std::vector<std::string>{"quick3"});
    for (int i = 0; i < 5; ++i) World::Frame(0.1);
    CHECK(answers == std::vector<std::string>{"quick3", "Failed to receive data", "slow, sender gone3"});
}

TEST_CASE_FIXTURE(ConnectedWorld, "an error inside the server, or no server, is the call's error")
{
    const OnError note = [this](const BackendError& error) { answers.push_back(error.message); };
    BackendClient::LoginWithEmail("a@b", "secret", {}, note);
    World::Frame(0.1);
    BackendClient::Connect(nullptr);
    BackendClient::LoginWithCustomId("device", true, {}, note);
    World::Frame(0.1);
    CHECK(answers == std::vector<std::string>{"User not found", "Cannot connect to destination host"});
}
