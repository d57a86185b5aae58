#pragma once
#include <vector>

#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

// The base as it stands on a map. It shakes at each hit, and smokes and burns as its hit points fall.
class BaseKeep : public engine::Component {
private:
    engine::Ref<engine::Animator> animator;
    std::vector<engine::Ref<engine::Object>> harms;  // shown one after another, at equal steps of loss
    float shownHp = 0;

    void OnFrame() override;
    static const engine::Class<BaseKeep> listed;
};

}  // namespace MyGame
