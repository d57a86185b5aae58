#pragma once
#include "engine/core/Component.h"

namespace MyGame {

class GetWaypoint;

// Opens a route when it is asked to: something shows for a while, and what blocked the way goes. No map asks so far.
class WayWarEvent : public engine::Component {
public:
    void GoWayWarEvent() { StartRoutine(WayWarEventIE()); }

private:
    engine::Ref<GetWaypoint> openWay;
    ObjectRef trueObject, blockObject;  // either may be missing

    // Game seconds: until the one shows, for how long, and from then until the other goes.
    int _delayTime = 0;
    float _trueObjLifeTime = 0;
    float _blockDelay = 0;

    void OnStarted() override;
    engine::Routine WayWarEventIE();

    static const engine::Class<WayWarEvent> listed;
};

}  // namespace MyGame
