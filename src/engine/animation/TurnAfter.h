#pragma once
#include "engine/core/Component.h"
#include "engine/core/Math.h"

namespace engine {

// Turns its object after the one above it instead of with it: tracks under a turret, a heavy head. Clips may move
// and scale the object, but not turn it.
class TurnAfter : public Component {
public:
    float pace = 4;  // share of the rest that it turns in a game second, at first

private:
    void OnSwitchedOn() override;
    void OnLate() override;

    Quat shown = noTurn;

    static const Class<TurnAfter> listed;
};

}  // namespace engine
