/*
 * Carries the game's calls to a server and brings the answers back on the game's side. Send wraps
 * a call in a Travelling, puts it in the outgoing list and lets LookAfter return to it each frame.
 * HandOver passes the listed calls to the server, whose answer ends the call, perhaps on another
 * thread. Only LookAfter runs the handlers, once the call has ended and its delay is over.
 */
#include "engine/net/BackendClient.h"

#include <atomic>
#include <memory>
#include <optional>

#include "engine/core/Clock.h"
#include "engine/core/World.h"

namespace engine {

// Not owned: it has to live until another server, or null, is connected.
static BackendServer* server = nullptr;
static int failures = 0;
static std::string failure;
static double delay = 0;
static bool b_waits = false;

namespace {

struct Outgoing {
    std::function<void()> handOver;
    bool b_cloud = false;
};

// They belong to their answers, and go with those when the world is reset.
std::vector<std::weak_ptr<Outgoing>> outgoing;

// One call on its way. It looks after itself once a frame until it can be answered.
template <class Result>
struct Travelling : Outgoing {
    std::string name;  // for the log
    OnSuccess<Result> onSuccess;
    OnError onError;
    // Set when the call is made. Calls failed by FailNext wait for it, too.
    double due = RealTime() + delay;

    std::atomic_flag b_ended = ATOMIC_FLAG_INIT;  // only the first ending counts
    // Separate from b_ended, which is set before the result is written. Whoever sees this one as
    // true can read the result or the error.
    std::atomic<bool> b_answered = false;
    std::optional<Result> result;
    BackendError error;

    void Succeed(Result given)
    {
        if (b_ended.test_and_set()) return;
        result = std::move(given);
        End();
    }
    void Fail(BackendError given)
    {
        if (b_ended.test_and_set()) return;
        error = std::move(given);
        End();
    }
    void End()
    {
        b_answered = true;
        b_answered.notify_all();
    }
};

// The two functions share ownership of the call, so a late answer still finds it. If the server
// answers and then throws, the exception is ignored, as the call has already ended.
template <class Result>
void Deliver(const std::shared_ptr<Travelling<Result>>& call, const std::function<void(BackendAnswer<Result>)>& ask)
{
    try {
        ask({[call](Result result) { call->Succeed(std::move(result)); },
             [call](BackendError error) { call->Fail(std::move(error)); }});
    } catch (const std::exception& error) {
        call->Fail({error.what()});
    }
}

// Registers itself again until the call is answered and due. With b_waits it blocks here, so
// HandOver must have run before, or a call still in the list would hold up the frame for good.
template <class Result>
void LookAfter(const std::shared_ptr<Travelling<Result>>& call)
{
    World::Answer(
        [call] {
            if (b_waits) call->b_answered.wait(false);
            if (!call->b_answered || !IsDue(call->due, RealTime())) return LookAfter(call);

            if (call->result) {
                if (call->onSuccess) call->onSuccess(*call->result);
            } else if (call->onError) {
                call->onError(call->error);
            }
        },
        call->name);
}

template <class Result, class Operation, class... Arguments>
void Send(std::string_view name, OnSuccess<Result> onSuccess, OnError onError, Operation operation,
          Arguments... arguments)
{
    const auto call = std::make_shared<Travelling<Result>>();
    call->name = "answer to " + std::string(name);
    call->onSuccess = std::move(onSuccess);
    call->onError = std::move(onError);
    // The failure is already known here, but the handler still hears of it through LookAfter,
    // never from inside Send.
    if (failures > 0) {
        --failures;
        call->Fail({failure});
    } else {
        call->b_cloud = std::same_as<Result, Json>;
        // The call owns this function, so a shared pointer to the call in here would keep both
        // alive forever. The arguments are copies.
        call->handOver = [=, sent = std::weak_ptr(call)] {
            Deliver<Result>(sent.lock(), [&](BackendAnswer<Result> answer) {
                // The server is looked up at hand-over, so one connected after the call was made
                // still gets it.
                if (!server) return answer.fail({"Cannot connect to destination host"});
                (server->*operation)(arguments..., std::move(answer));
            });
        };
        outgoing.push_back(call);
    }
    LookAfter(call);
}

}  // namespace

std::string BackendError::Report() const
{
    std::string report = message;
    for (const auto& [about, texts] : details) {
        report += "\n" + about + ":";
        for (const std::string& text : texts) report += " " + text;
    }
    return report;
}

namespace BackendClient {

void LoginWithCustomId(std::string customId, bool b_create, OnSuccess<LoginResult> onSuccess, OnError onError)
{
    Send("LoginWithCustomId", onSuccess, onError, &BackendServer::LoginWithCustomId, customId, b_create);
}

void LoginWithEmail(std::string email, std::string password, OnSuccess<LoginResult> onSuccess, OnError onError)
{
    Send("LoginWithEmail", onSuccess, onError, &BackendServer::LoginWithEmail, email, password);
}

void Register(EmailAccount account, OnSuccess<LoginResult> onSuccess, OnError onError)
{
    Send("Register", onSuccess, onError, &BackendServer::Register, account);
}

void AddEmailLogin(EmailAccount account, OnSuccess<Done> onSuccess, OnError onError)
{
    Send("AddEmailLogin", onSuccess, onError, &BackendServer::AddEmailLogin, account);
}

void SendRecoveryEmail(std::string email, std::string titleId, OnSuccess<Done> onSuccess, OnError onError)
{
    Send("SendRecoveryEmail", onSuccess, onError, &BackendServer::SendRecoveryEmail, email, titleId);
}

void SetDisplayName(std::string name, OnSuccess<Done> onSuccess, OnError onError)
{
    Send("SetDisplayName", onSuccess, onError, &BackendServer::SetDisplayName, name);
}

void RunCloudFunction(CloudCall call, OnSuccess<Json> onSuccess, OnError onError)
{
    Send(call.function, onSuccess, onError, &BackendServer::RunCloudFunction, call);
}

void GetTitleNews(OnSuccess<std::vector<TitleNews>> onSuccess, OnError onError)
{
    Send("GetTitleNews", onSuccess, onError, &BackendServer::GetTitleNews);
}

void GetCatalog(OnSuccess<std::vector<std::string>> onSuccess, OnError onError)
{
    Send("GetCatalog", onSuccess, onError, &BackendServer::GetCatalog);
}

// Goes to the server at once, ahead of calls that still wait for HandOver. Without a server it has
// no effect.
void SetTitleId(std::string titleId)
{
    if (server) server->SetTitleId(std::move(titleId));
}

void Connect(BackendServer* newServer) { server = newServer; }

void HandOver()
{
    // The list is emptied first, so calls made during the hand-over wait for the next one. The
    // shared pointers keep the calls alive until then.
    std::vector<std::shared_ptr<Outgoing>> calls;
    for (const std::weak_ptr<Outgoing>& call : std::exchange(outgoing, {}))
        if (!call.expired()) calls.push_back(call.lock());

    for (size_t next = 0; next < calls.size();) {
        if (!server || !calls[next]->b_cloud) {
            calls[next++]->handOver();
            continue;
        }
        // For cloud, cloud, login, cloud there is one group of two, the login alone, and a group
        // of one. Together has to run what it is given, as only that moves next on.
        server->Together([&] {
            while (next < calls.size() && calls[next]->b_cloud) calls[next++]->handOver();
        });
    }
}

void WaitForAnswers(bool b_wait) { b_waits = b_wait; }

// Replaces the earlier count instead of adding to it, and 0 ends the failures.
void FailNext(int count, std::string message)
{
    failures = count;
    failure = std::move(message);
}

void SetDelay(double realSeconds) { delay = realSeconds; }

}  // namespace BackendClient
}  // namespace engine
