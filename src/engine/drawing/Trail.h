#pragma once
#include <deque>

#include "engine/core/Class.h"

namespace engine {

// A ribbon along the way its object has moved. It fades within `life` seconds of game time, also while the
// object stays where it is, and starts anew when the object is switched on.
class Trail : public Component {
public:
    float life = 0.4f;
    float width = 0.2f;  // at the object, 0 at the end
    Colour colour;       // fades to the end
    bool b_bright = false;

    void Clear() { points.clear(); }

    struct Point {
        Vec3 position;
        float age;
    };
    const std::deque<Point>& Points() const { return points; }  // the newest first

private:
    std::deque<Point> points;

    void OnSwitchedOn() override;
    void OnSwitchedOff() override;
    void Advance(float seconds);
    friend struct Effects;

    static const Class<Trail> listed;
};

}  // namespace engine
