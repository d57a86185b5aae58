#pragma once
#include <set>
#include <string>

#include "engine/core/Event.h"

// Rewarded video ads. There is no ad service here: a panel with a countdown stands in for the video.
// Nothing is called back inside a call.
namespace engine {

struct AdRevenue {
    double dollars = 0;
    std::string network;
    std::string format;
    std::string unit;
};

namespace Ads {

struct Events {
    Event<> initialised;
    Event<> loaded;
    Event<std::string> loadFailed;  // why
    Event<> displayed;
    Event<std::string> displayFailed;
    Event<> clicked;
    Event<> hidden;
    Event<std::string, int> rewarded;  // label and amount; comes before `hidden`
    Event<AdRevenue> earned;
};
extern Events events;

void Initialise(const std::string& appKey = {});
void Load(const std::string& unit);
bool IsReady(const std::string& unit);
void Show(const std::string& unit);

// How the stand-in behaves, and what it has ready.
struct Behaviour {
    float seconds = 3;     // real ones that the panel stays
    int failingLoads = 0;  // the next ones, with `reason`
    int failingShows = 0;
    int closedEarly = 0;  // hidden without a reward
    std::string reason = "no fill";
    std::set<std::string> loaded;  // units
};
extern Behaviour behaviour;

}  // namespace Ads
}  // namespace engine
