#pragma once
#include <string>
#include <vector>

#include "engine/core/Component.h"

namespace MyGame {

class MapCube;
class MapLayout;

// All slots of the field, in three groups.
class MapCubeParent : public engine::Component {
public:
    static engine::Ref<MapCubeParent> me;

    engine::Ref<engine::Object> tableMapCubeParent;   // the bench
    engine::Ref<engine::Object> groundMapCubeParent;  // the battlefield
    engine::Ref<engine::Object> npcMapCubeParent;     // on the road: mines may lie there

    static std::vector<engine::Ref<MapCube>> SlotsOf(const engine::Object& group);  // those of the present map
    std::vector<engine::Ref<MapCube>> AllSlots() const;  // also those of other maps and of parked roles
    void MoveToNewLevelPos();                            // where the present level has them, and in the scene's order
    void RebackHidedPoint();                             // switches the slots on that the season mode opens one by one

    MapCube& NewParking();  // an empty slot far off the map
    static constexpr const char* parkingName = "firstUse";

private:
    engine::Ref<MapCube> mapcube_firstUse;      // the template of those
    std::vector<std::string> modeSeason_Queue;  // names of slots
    std::vector<engine::Ref<MapLayout>> layouts;
    std::vector<engine::Ref<MapCube>> sceneOrder;

    void OnCreated() override;
    void TakeLayout(const engine::Object& group, int map, const std::vector<engine::Vec2>& places);
    static const engine::Class<MapCubeParent> listed;
};

}  // namespace MyGame
