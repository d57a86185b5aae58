#pragma once
#include "engine/core/Math.h"

namespace engine {

// A text or group that knows how large it needs to be, in canvas units.
class Sized {
public:
    virtual ~Sized() = default;
    virtual Vec2 PreferredSize() const = 0;
};

namespace Layout {

// Places and sizes what groups and fitters look after. Called by the frame, before the late hooks.
void Arrange();

}  // namespace Layout
}  // namespace engine
