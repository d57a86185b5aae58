#pragma once
#include "engine/core/Component.h"

namespace engine {

// A text or group that knows how large it needs to be, in canvas units.
class Sized {
public:
    virtual ~Sized() = default;
    virtual Vec2 PreferredSize() const = 0;
};

// A component that places or sizes things, each frame before the late hooks.
class Arranged : public Component {
public:
    virtual bool Arrange() = 0;  // true when it changed something others may depend on

private:
    void OnSwitchedOn() override;
    void OnSwitchedOff() override;
};

namespace Layout {

void Arrange();  // called by the frame

}  // namespace Layout
}  // namespace engine
