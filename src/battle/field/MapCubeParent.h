#pragma once
#include <vector>

#include "engine/core/Component.h"

namespace MyGame {

class MapCube;

// All slots of the field, in three groups.
class MapCubeParent : public engine::Component {
public:
    static engine::Ref<MapCubeParent> me;

    engine::Ref<engine::Object> tableMapCubeParent;   // the bench
    engine::Ref<engine::Object> groundMapCubeParent;  // the battlefield
    engine::Ref<engine::Object> npcMapCubeParent;     // on the road: mines may lie there

    static std::vector<engine::Ref<MapCube>> SlotsOf(const engine::Object& group);
    std::vector<engine::Ref<MapCube>> AllSlots() const;
    void MoveToNewLevelPos();  // where the present level has them

private:
    void OnCreated() override { me = *this; }
    static const engine::Class<MapCubeParent> listed;
};

}  // namespace MyGame
