#pragma once
#include <functional>
#include <stdexcept>
#include <string>
#include <string_view>

namespace engine {

enum class LogKind { information, warning, error };

void Log(std::string_view text);
void LogWarning(std::string_view text);
void LogError(std::string_view text);

// Every line goes to the listeners too, in order. What they log themselves does not come back to them.
int ListenToLog(std::function<void(LogKind, const std::string&)> listener);
void StopListeningToLog(int listener);

// What game code may run into: a missing thing, an index outside a list, a wrong JSON type.
struct Error : std::runtime_error {
    using std::runtime_error::runtime_error;
};

class Thing;
void LogCaught(const Thing* owner, const char* operation, const char* error);

// Runs one hook, handler or callback. An error ends only this call, and is logged with its owner, if there is one:
// "UI_Mail.OnFrame of mail: ...".
template <class Call>
void Guarded(const Thing* owner, const char* operation, Call&& call)
{
    try {
        call();
    } catch (const std::exception& error) {
        LogCaught(owner, operation, error.what());
    }
}

template <class Call>
void Guarded(const char* operation, Call&& call)
{
    Guarded(nullptr, operation, call);
}

}  // namespace engine
