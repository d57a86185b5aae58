#pragma once
#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

class MapCube;

// The points that were spent on a slot, beside the most there can be.
class LevelPoints : public engine::Component {
public:
    void SetPointNow(const MapCube& mapCube);

private:
    engine::Ref<engine::Text> pointNow, pointFull;

    void OnStarted() override;

    static const engine::Class<LevelPoints> listed;
};

}  // namespace MyGame
