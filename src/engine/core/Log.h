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

// Runs one hook, handler or answer. An error ends only this call; it is logged.
template <class Call>
void Guarded(const char* what, Call&& call);

void LogCaught(const char* what, const char* error);

template <class Call>
void Guarded(const char* what, Call&& call)
{
    try {
        call();
    } catch (const std::exception& error) {
        LogCaught(what, error.what());
    }
}

}  // namespace engine
