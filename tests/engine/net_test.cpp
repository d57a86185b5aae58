/*
 * Runs the backend client and the HTTP client against servers inside the test process: a
 * BackendServer that answers at once, and a WebServer that follows a small script. Calls are sent
 * first, then World::Frame is run until their answers have come in, and the collected strings or
 * the request's state are compared. Delays of the backend count in game time, while the web
 * requests need real time, so their tests also sleep between frames. Files go through the same
 * request class as web pages.
 */
#include <doctest/doctest.h>

#include <atomic>

#include "engine/WebServer.h"
#include "engine/core/Class.h"
#include "engine/core/World.h"
#include "engine/net/BackendClient.h"
#include "engine/net/Http.h"
#include "engine/storage/Files.h"

using namespace engine;

namespace {

// Answers a cloud function with its own parameters.
struct Echo : BackendServer {
    void LoginWithCustomId(std::string id, bool, BackendAnswer<LoginResult> answer) override { answer.succeed({id}); }
    void LoginWithEmail(std::string, std::string, BackendAnswer<LoginResult>) override
    {
        // Throws instead of answering; the client has to turn this into the call's error.
        throw Error("User not found");
    }
    void Register(EmailAccount, BackendAnswer<LoginResult> answer) override { answer.fail({}); }
    void AddEmailLogin(EmailAccount, BackendAnswer<Done> answer) override { answer.succeed({}); }
    void SendRecoveryEmail(std::string, std::string, BackendAnswer<Done> answer) override { answer.succeed({}); }
    void SetDisplayName(std::string, BackendAnswer<Done> answer) override { answer.succeed({}); }
    void RunCloudFunction(CloudCall call, BackendAnswer<Json> answer) override
    {
        answer.succeed(call.parameters);
        // A second answer to the same call. It must be dropped, or "too late" would turn up among
        // the answers.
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
    // The client holds a pointer to echo, so it is disconnected here, before the members are
    // destroyed. The delay is set back because it would outlast this test.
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
                // The callback holds a reference to a sender that may be destroyed by now. The
                // reference then tests false, yet the number can still be read, which gives "slow,
                // sender gone3".
                answers.push_back(TextOf(Member(result, "rc_text")) + (sender ? "" : ", sender gone") +
                                  std::to_string(sender->number));
            },
            [this](const BackendError& error) { answers.push_back(error.message); });
    };

    // A delay holds for the calls sent after it, so the answers arrive in the order of their
    // delays, 0, 0.2 and 0.3, and not in the order of sending.
    BackendClient::SetDelay(0.3);
    send("slow");
    BackendClient::FailNext(1, "Failed to receive data");
    BackendClient::SetDelay(0.2);
    send("never arrives");
    BackendClient::SetDelay(0);
    send("quick");
    sender->object->Destroy();
    // Even without a delay no callback runs inside the call itself.
    CHECK(answers.empty());
    World::Frame(0.1);
    CHECK(answers == std::vector<std::string>{"quick3"});
    // Runs well past the longest delay, so that a second answer to any call would show up too.
    for (int i = 0; i < 5; ++i) World::Frame(0.1);
    CHECK(answers == std::vector<std::string>{"quick3", "Failed to receive data", "slow, sender gone3"});
}

TEST_CASE_FIXTURE(ConnectedWorld, "an error inside the server, or no server, is the call's error")
{
    const OnError note = [this](const BackendError& error) { answers.push_back(error.message); };
    BackendClient::LoginWithEmail("a@b", "secret", {}, note);
    // The first answer is fetched before the server is taken away, so each error belongs to its
    // own cause.
    World::Frame(0.1);
    BackendClient::Connect(nullptr);
    BackendClient::LoginWithCustomId("device", true, {}, note);
    World::Frame(0.1);
    CHECK(answers == std::vector<std::string>{"User not found", "Cannot connect to destination host"});
}

namespace {

// Gives up after 2000 frames, which take at least two real seconds because of the sleep. The
// condition is asked once more at the end, so asking must not change anything.
void RunFramesUntil(const std::function<bool()>& condition)
{
    for (int i = 0; i < 2000 && !condition(); ++i) {
        World::Frame(1 / 60.0);
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    REQUIRE(condition());
}

struct Loader : Component {
    std::string answer;
    // The address is taken by value, as the routine still needs it after it has been suspended.
    // The request lives in the routine too and ends with it.
    Routine Measure(std::string address)
    {
        const HttpRequest head = HttpRequest::Head(address);
        co_await Until([&] { return head.HasEnded(); });
        answer = head.HasFailed() ? head.Error() : head.Header("content-length");
    }
};

}  // namespace

TEST_CASE("a slow file grows, a request ends with its routine, an error status is a failure")
{
    // The server's handler waits for these while the test goes on in its own thread, hence atomic.
    std::atomic<bool> b_goOn = false, b_hungUp = false;
    const WebServer server([&](const std::string& request, const WebServer::Send& send) {
        if (request.starts_with("GET /slow ")) {
            // Promises six bytes and sends three, so the request has a body but cannot end until
            // b_goOn is set.
            send("HTTP/1.1 200 OK\r\nContent-Length: 6\r\n\r\nabc");
            while (!b_goOn) std::this_thread::yield();
            send("def");
        } else if (request.starts_with("HEAD /silent ")) {
            while (!b_hungUp) std::this_thread::yield();
        } else if (request.find("Range: bytes=2-6") != request.npos) {
            // The range names bytes 2 to 6, but the content has six bytes, numbered 0 to 5, so
            // four are left to send.
            send("HTTP/1.1 206 Partial Content\r\nContent-Length: 4\r\n\r\ncdef");
        } else {
            send("HTTP/1.1 404 Not Found\r\nContent-Length: 0\r\n\r\n");
        }
    });

    World::Reset();
    const HttpRequest slow = HttpRequest::Get(server.Address() + "slow");
    CHECK(slow.Body().empty());
    RunFramesUntil([&] { return slow.Body() == "abc"; });
    CHECK_FALSE(slow.HasEnded());
    b_goOn = true;
    RunFramesUntil([&] { return slow.HasEnded(); });
    CHECK(slow.Body() == "abcdef");
    CHECK(slow.Header("Content-Length") == "6");
    CHECK_FALSE(slow.HasFailed());

    Loader& loader = Object::Create("loader").Add<Loader>();
    loader.StartRoutine(loader.Measure(server.Address() + "silent"));
    for (int i = 0; i < 20; ++i) World::Frame(1);
    // The routine is stopped before the server lets go. In the other order the request could end
    // first and the routine would write an answer.
    loader.StopAllRoutines();
    b_hungUp = true;
    World::Frame(1);
    CHECK(loader.answer.empty());

    const HttpRequest missing = HttpRequest::Get(server.Address() + "missing");
    const HttpRequest rest = HttpRequest::Get(server.Address(), {{"Range", "bytes=2-6"}});
    const HttpRequest nowhere = HttpRequest::Get("http://127.0.0.1:1/");
    // The three requests run side by side; each has its own outcome.
    RunFramesUntil([&] { return missing.HasEnded() && rest.HasEnded() && nowhere.HasEnded(); });
    CHECK(missing.HasFailed());
    CHECK(missing.Status() == 404);
    CHECK(rest.Body() == "cdef");
    CHECK(nowhere.HasFailed());
}

TEST_CASE("files are read like pages")
{
    World::Reset();
    // The space and the # would have a meaning in a web address, but in a path they must be taken
    // as they are.
    const std::string path = Files::Where().packaged + "/a file #1.txt";
    Files::Write(path, "abcdef");
    CHECK(HttpRequest::GetNow(path).Body() == "abcdef");
    CHECK(HttpRequest::GetNow(path, {{"Range", "bytes=2-6"}}).Body() == "cdef");
    CHECK(HttpRequest::GetNow(path + "x").HasFailed());
    CHECK(HttpRequest::GetNow("ftp://127.0.0.1/").HasFailed());

    Loader& loader = Object::Create("loader").Add<Loader>();
    loader.StartRoutine(loader.Measure(path));
    RunFramesUntil([&] { return !loader.answer.empty(); });
    // A file has no headers of its own, so its size is given as the content length.
    CHECK(loader.answer == "6");
}
