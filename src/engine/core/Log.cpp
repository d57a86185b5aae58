/*
 * Sends each log line to spdlog and then to the listeners. Write() is where the three public calls
 * and LogCaught() all end. The listener table, the last id and the flag for calls under way are
 * shared by everything here.
 */
#include "engine/core/Log.h"

#include <spdlog/spdlog.h>
#include <map>

#include "engine/core/Component.h"

namespace engine {

static std::map<int, std::function<void(LogKind, const std::string&)>> listeners;
static int lastListener = 0;
static bool b_telling = false;

static void Write(LogKind kind, std::string_view text)
{
    constexpr spdlog::level::level_enum levels[] = {spdlog::level::info, spdlog::level::warn, spdlog::level::err};
    spdlog::log(levels[int(kind)], "{}", text);
    // A line logged by a listener gets as far as spdlog; going on would call that listener again
    // without end.
    if (b_telling) return;

    b_telling = true;
    const std::string line(text);
    // Walks a copy, so a listener may add or remove listeners meanwhile; one removed before its
    // turn still gets this line.
    for (const auto& [id, listener] : std::map(listeners)) {
        try {
            listener(kind, line);
        } catch (const std::exception& error) {
            spdlog::error("log listener: {}", error.what());
        }
    }
    b_telling = false;
}

void Log(std::string_view text) { Write(LogKind::information, text); }
void LogWarning(std::string_view text) { Write(LogKind::warning, text); }
void LogError(std::string_view text) { Write(LogKind::error, text); }

int ListenToLog(std::function<void(LogKind, const std::string&)> listener)
{
    // Ids rise from 1 and the map sorts by them, hence the order of adding.
    listeners[++lastListener] = std::move(listener);
    return lastListener;
}

void StopListeningToLog(int listener) { listeners.erase(listener); }

void LogCaught(const Thing* owner, const char* operation, const char* error)
{
    std::string where = operation;
    const auto* object = dynamic_cast<const Object*>(owner);
    if (const auto* component = dynamic_cast<const Component*>(owner)) {
        where = TypeName(typeid(*component)) + "." + where;
        object = component->object.Get();
    }
    if (object) where += " of " + object->GetName();
    Write(LogKind::error, where + ": " + error);
}

}  // namespace engine
