#pragma once
#include "engine/core/Component.h"

namespace engine {

class Camera;

// Carries a part of the UI. A canvas is always 750 units high and as wide as the screen's shape makes it,
// 1334 at 16:9; positions count from the middle, y up. Switch the component off and nothing below is drawn
// or touched, while everything there runs on.
class Canvas : public Component {
public:
    // Higher ones lie on top. A canvas below another keeps its place there while its order is 0.
    int order = 0;

    // Drawn with this camera's picture; without one, over everything that cameras draw.
    Ref<Camera> camera;

    void FitToScreen();  // done for you when the screen changes

private:
    void OnSwitchedOn() override;
    void OnSwitchedOff() override;

    static const Class<Canvas> listed;
};

// The point of a rectangle that lies at this position of the screen, seen from the rectangle's pivot: what
// `SetAnchored` takes for a child with anchors there. Screen points are canvas units from the middle.
Vec2 LocalPoint(const Object& rectangle, Vec2 screenPoint);
Vec2 CentreOnScreen(const Object& rectangle);

// Whether a player sees this rectangle now: active, on a canvas that is on, not faded out or clipped away.
bool IsOnScreen(const Object& rectangle);

}  // namespace engine
