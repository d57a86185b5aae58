#pragma once
#include "engine/core/Component.h"

namespace MyGame {

// One icon of a reward on its way: it grows while it scatters from the middle, then flies to its counter.
class GoldAction : public engine::Component {
public:
    // Times are real seconds.
    struct Flight {
        float _moveTime, _scaleTime, _startScale;
        engine::Vec3 v3_middle;
        ObjectRef target;  // a position of a ring; the higher the number that names it, the later the icon is there
        engine::Vec3 v3_end;
        float _addWaitTime, flyTime;
    };
    void ActionMe(const Flight& flight);  // in place of the one it is on
    void EndSet() { object->SetActive(false); }

private:
    engine::RoutineHandle co_flight;
    engine::Routine FlightIE(Flight flight);

    static const engine::Class<GoldAction> listed;
};

}  // namespace MyGame
