#pragma once
#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "engine/text/Json.h"

// The way to the game's backend. Every call ends in exactly one answer, success or error, in the next
// frame at the earliest and whether or not the caller still exists: handlers keep handles and test them.
namespace engine {

struct BackendError {
    std::string message;  // compared exactly by those who handle it
    std::vector<std::pair<std::string, std::vector<std::string>>> details;
    std::string Report() const;  // for the log
};

// How the backend calls itself in its messages.
constexpr std::string_view backendProduct = "LocalBackend";
// The message of a backend that cannot read or write its files on this device. It tells the player why by itself.
constexpr std::string_view storageFailure = "The accounts cannot be read or written";

struct LoginResult {
    std::string accountId;
    bool b_newlyCreated = false;
};

struct EmailAccount {
    std::string email;
    std::string password;
    std::string userName;
};

struct CloudCall {
    std::string function;
    Json parameters = Json::object();
    bool b_event = false;  // asks the backend to note the call as something the player did
};

struct TitleNews {
    std::string newsId;
    int64_t published = 0;  // Unix seconds
    std::string body;
};

struct Done {};  // the result of a call that only succeeds

template <class Result>
using OnSuccess = std::function<void(const Result&)>;
using OnError = std::function<void(const BackendError&)>;

// What the game calls. Either handler may be empty.
namespace BackendClient {

void LoginWithCustomId(std::string customId, bool b_create, OnSuccess<LoginResult>, OnError);
void LoginWithEmail(std::string email, std::string password, OnSuccess<LoginResult>, OnError);
void Register(EmailAccount account, OnSuccess<LoginResult>, OnError);  // and logs in
void AddEmailLogin(EmailAccount account, OnSuccess<Done>, OnError);    // to the account that is logged in
void SendRecoveryEmail(std::string email, std::string titleId, OnSuccess<Done>, OnError);
void SetDisplayName(std::string name, OnSuccess<Done>, OnError);
void RunCloudFunction(CloudCall call, OnSuccess<Json> = {}, OnError = {});  // the result may be null
void GetTitleNews(OnSuccess<std::vector<TitleNews>>, OnError);
void GetCatalog(OnSuccess<std::vector<std::string>>, OnError);  // ids of what is for sale

// The title whose accounts the next login means.
void SetTitleId(std::string titleId);

}  // namespace BackendClient

// How a server ends a call: by one of the two, once, now or later, from any thread.
template <class Result>
struct BackendAnswer {
    std::function<void(Result)> succeed;
    std::function<void(BackendError)> fail;
};

// What stands behind the client. Calls arrive one at a time, in the order they were made, never while
// game code is running. An error raised in here becomes the call's error.
class BackendServer {
public:
    virtual ~BackendServer() = default;
    virtual void LoginWithCustomId(std::string customId, bool b_create, BackendAnswer<LoginResult>) = 0;
    virtual void LoginWithEmail(std::string email, std::string password, BackendAnswer<LoginResult>) = 0;
    virtual void Register(EmailAccount account, BackendAnswer<LoginResult>) = 0;
    virtual void AddEmailLogin(EmailAccount account, BackendAnswer<Done>) = 0;
    virtual void SendRecoveryEmail(std::string email, std::string titleId, BackendAnswer<Done>) = 0;
    virtual void SetDisplayName(std::string name, BackendAnswer<Done>) = 0;
    virtual void RunCloudFunction(CloudCall call, BackendAnswer<Json>) = 0;
    virtual void GetTitleNews(BackendAnswer<std::vector<TitleNews>>) = 0;
    virtual void GetCatalog(BackendAnswer<std::vector<std::string>>) = 0;
    virtual void SetTitleId(std::string titleId) = 0;

    // The cloud calls that the game made one after another in the same frame arrive inside one of these. They
    // belong together, such as a claim and the coins that it earned.
    virtual void Together(const std::function<void()>& calls) { calls(); }
};

namespace BackendClient {

// Null: nobody answers, every call ends in "Cannot connect to destination host".
void Connect(BackendServer* server);

// Gives the server all calls that were made since the last time. Each frame begins with it; call it yourself when
// there may be no next frame.
void HandOver();

// For a run that must repeat: frames stand still until the server has worked out its answers.
void WaitForAnswers(bool b_wait);

// For tests: a bad connection. Failing calls never reach the server.
void FailNext(int count, std::string message);
void SetDelay(double realSeconds);  // of the answers to all calls made from now on

}  // namespace BackendClient
}  // namespace engine
