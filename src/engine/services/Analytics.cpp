/*
 * Turns what the game reports into single lines of text and keeps them in one queue in memory. The
 * public calls differ in how they build a line; Report alone appends it and holds the queue to its
 * length. At the end of the file, Attribution takes its settings without storing them.
 */
#include "engine/services/Analytics.h"

#include "engine/core/Log.h"
#include "engine/core/World.h"
#include "engine/text/Numbers.h"

namespace engine::Analytics {

static std::deque<std::string> reports;

static void Report(std::string line)
{
    reports.push_back(std::move(line));
    // One line comes in per call, so dropping one is enough: the 1001st pushes out the first.
    if (reports.size() > 1000) reports.pop_front();
}

void Initialise() {}

void Design(const std::string& id, std::optional<float> value)
{
    // The test asks whether a value was given, not whether it is zero, so 0 is printed too.
    Report("design " + id + (value ? " " + PrintNumber(*value) : ""));
}

void Message(Severity severity, const std::string& text)
{
    // Indexed by the enum's number, so the order must follow Severity.
    constexpr const char* names[] = {"info", "warning", "critical"};
    Report(std::string(names[int(severity)]) + " " + text);
}

void Resource(Flow flow, const std::string& currency, float amount, const std::string& itemType,
              const std::string& itemId)
{
    Report((flow == Flow::gain ? "gain " : "spend ") + currency + " " + PrintNumber(amount) + " " + itemType + " " +
           itemId);
}

void Ad(AdAction action, AdType type, const std::string& network, const std::string& placement)
{
    // Both tables follow the order of their enums; a new enumerator needs its word at the same
    // place. The words need not match the names: `failedShow` is written as "failed".
    constexpr const char* actions[] = {"clicked", "shown", "failed", "rewarded", "requested"};
    constexpr const char* types[] = {"undefined", "video", "rewarded_video", "interstitial", "banner"};
    Report(std::string("ad ") + actions[int(action)] + " " + types[int(type)] + " " + network + " " + placement);
}

void Named(const std::string& name, const std::vector<std::pair<std::string, std::string>>& parameters)
{
    std::string line = "event " + name;
    // Keeps the caller's order: "login" with day 2 becomes "event login day=2".
    for (const auto& [key, value] : parameters) line += " " + key + "=" + value;
    Report(std::move(line));
}

void CheckReadiness(std::function<void(const std::string&)> answer)
{
    World::Answer([answer = std::move(answer)] { answer("Available"); });
}

// This is the live queue, not a copy; later reports and ClearReports change what the caller sees.
const std::deque<std::string>& Reports() { return reports; }
void ClearReports() { reports.clear(); }

}  // namespace engine::Analytics

namespace engine {

Attribution::Attribution(std::string) {}
void Attribution::SetStore(const std::string&) {}
void Attribution::Connect() { Log("attribution is not part of this build"); }
void Attribution::FollowAdRevenue() {}

}  // namespace engine
