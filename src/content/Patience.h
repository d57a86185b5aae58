#pragma once
#include <utility>

#include "engine/core/Clock.h"
#include "engine/net/Http.h"

namespace MyGame {

// How long a download may be silent. Requests have no time-out, and the watchdogs mind only the first answer of an
// attempt; this notices every other silence, a little later than they would.
class Patience {
public:
    bool IsOver(const engine::HttpRequest& request)
    {
        if (std::exchange(received, request.Body().size()) != request.Body().size()) lastHeard = engine::GameTime();
        return engine::GameTime() - lastHeard > 10;
    }

private:
    size_t received = 0;
    double lastHeard = engine::GameTime();
};

}  // namespace MyGame
