#pragma once
#include <deque>
#include <functional>
#include <optional>
#include <string>
#include <utility>
#include <vector>

// What the game reports about how it is played, and where players came from. No service takes the
// reports here; they stay on this device, the latest thousand of them, as one line each.
namespace engine::Analytics {

enum class Severity { info, warning, critical };
enum class Flow { gain, spend };
enum class AdAction { clicked, shown, failedShow, rewardReceived, request };
enum class AdType { undefined, video, rewardedVideo, interstitial, banner };

void Initialise();  // may be called again

void Design(const std::string& id, std::optional<float> value = {});  // "design ui:gacha:start 5"
void Message(Severity severity, const std::string& text);             // "critical text"
// "gain gold 5 box 7"
void Resource(Flow flow, const std::string& currency, float amount, const std::string& itemType,
              const std::string& itemId);
void Ad(AdAction action, AdType type, const std::string& network, const std::string& placement);
void Named(const std::string& name, const std::vector<std::pair<std::string, std::string>>& parameters);

// Whether the service could start: "Available", or what is missing.
void CheckReadiness(std::function<void(const std::string& status)> answer);

const std::deque<std::string>& Reports();
void ClearReports();

}  // namespace engine::Analytics

namespace engine {

// Tells the advertisers which installation came from whom. Accepts everything and sends nothing.
class Attribution {
public:
    explicit Attribution(std::string key);
    void SetStore(const std::string& name);
    void Connect();
    void FollowAdRevenue();
};

}  // namespace engine
