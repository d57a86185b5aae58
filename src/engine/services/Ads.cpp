/*
 * Plays a rewarded ad as a countdown panel over the game. A loaded unit waits in
 * `behaviour.loaded` until Show takes it out; the answer then reports a failure or builds the
 * panel, whose routine ends with the reward and the hiding. The counters in `behaviour` are shared
 * with whoever sets them and are used up by the answers, one failure at a time.
 */
#include "engine/services/Ads.h"

#include <cmath>

#include "engine/core/Clock.h"
#include "engine/core/World.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace engine {

namespace Ads {

Events events;
Behaviour behaviour;

}  // namespace Ads

namespace {
// Covers the game until the time is over.
class AdPanel : public Component {
public:
    Ref<Text> countdown;

private:
    void OnStarted() override { StartRoutine(Show()); }

    Routine Show()
    {
        const double end = RealTime() + Ads::behaviour.seconds;
        while (!IsDue(end, RealTime())) {
            // Rounded up, so 3 seconds begin as "3", 2.4 left still reads "3", and the last second
            // reads "1".
            countdown->text = std::to_string(int(std::ceil(end - RealTime())));
            co_await NextFrame();
        }
        // One early closing is used up per panel. It drops the reward only; `hidden` comes either
        // way.
        if (Ads::behaviour.closedEarly > 0)
            --Ads::behaviour.closedEarly;
        else
            Ads::events.rewarded.Call("reward", 1);
        Ads::events.hidden.Call();
        object->Destroy();
    }
};
}  // namespace

static void CoverGame()
{
    Object& panel = Object::CreateUI("AdPanel");
    panel.KeepOverScenes();
    panel.layer = Layers::UI;
    panel.Add<Canvas>().order = 1000;

    Object& dark = Object::CreateUI("dark", &panel);
    dark.SetRect({.anchorMin = {0, 0}, .anchorMax = {1, 1}, .sizeDelta = {0, 0}});
    dark.Add<Image>().colour = {0.05f, 0.06f, 0.09f, 1};

    Object& number = Object::CreateUI("countdown", &dark);
    Text& countdown = number.Add<Text>();
    countdown.size = 96;

    // Show writes to `countdown` from its first step, so the field has to be set before OnStarted
    // runs.
    panel.Add<AdPanel>().countdown = countdown;
}

namespace Ads {

void Initialise(const std::string&)
{
    World::Answer([] { events.initialised.Call(); });
}

void Load(const std::string& unit)
{
    World::Answer([unit] {
        if (behaviour.failingLoads > 0) {
            --behaviour.failingLoads;
            events.loadFailed.Call(behaviour.reason);
            return;
        }
        behaviour.loaded.insert(unit);
        events.loaded.Call();
    });
}

bool IsReady(const std::string& unit) { return behaviour.loaded.contains(unit); }

void Show(const std::string& unit)
{
    // Taken out during the call, not in the answer: IsReady is false at once, and a second Show
    // before the answer finds nothing loaded.
    const bool b_loaded = behaviour.loaded.erase(unit) > 0;
    World::Answer([unit, b_loaded] {
        if (!b_loaded || behaviour.failingShows > 0) {
            // Subtracts 1 only when a unit was loaded. With `failingShows` at 2, a Show without a
            // loaded unit leaves it at 2. A planned failure still costs the loaded unit.
            behaviour.failingShows -= b_loaded;
            events.displayFailed.Call(b_loaded ? behaviour.reason : "nothing is loaded");
            return;
        }
        CoverGame();
        events.displayed.Call();
        events.earned.Call({.dollars = 0, .network = "none", .format = "REWARDED", .unit = unit});
    });
}

}  // namespace Ads
}  // namespace engine
