#include "battle/events/WayWarEvent.h"

#include "battle/field/GetWaypointManager.h"
#include "engine/core/Class.h"

namespace MyGame {

const engine::Class<WayWarEvent> WayWarEvent::listed = engine::Class<WayWarEvent>("WayWarEvent")
                                                           .Field("openWay", &WayWarEvent::openWay)
                                                           .Optional("trueObject", &WayWarEvent::trueObject)
                                                           .Optional("blockObject", &WayWarEvent::blockObject)
                                                           .Field("_delayTime", &WayWarEvent::_delayTime)
                                                           .Field("_trueObjLifeTime", &WayWarEvent::_trueObjLifeTime)
                                                           .Field("_blockDelay", &WayWarEvent::_blockDelay)
                                                           .Operation("GoWayWarEvent", &WayWarEvent::GoWayWarEvent);

void WayWarEvent::OnStarted()
{
    openWay->b_lock = true;
    if (trueObject) trueObject->SetActive(false);
}

engine::Routine WayWarEvent::WayWarEventIE()
{
    co_await engine::Seconds(_delayTime);
    if (trueObject) {
        trueObject->SetActive(true);
        Delay(_trueObjLifeTime, [this] { trueObject->SetActive(false); });
    }
    co_await engine::Seconds(_blockDelay);
    if (blockObject) blockObject->SetActive(false);
    openWay->b_lock = false;
}

}  // namespace MyGame
