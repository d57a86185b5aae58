/*
 * Declares the tooltip's component and the shared reference through which it is reached.
 */
#pragma once
#include "engine/core/Component.h"

namespace MyGame {

// The tooltip.
class UI_DescriptionManager : public engine::Component {
public:
    static engine::Ref<UI_DescriptionManager> me;

    void CloseDescription();
};

}  // namespace MyGame
