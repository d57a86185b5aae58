#pragma once
#include "engine/animation/Tween.h"

namespace engine {

// A tween set up in scene data: a jiggling head, a pulsing button.
class TweenComponent : public Component {
public:
    std::string kind = "scale";  // move, turn, scale, alpha, colour, shake, punch
    Vec3 goal{0};  // added to the position, the angles or (punch) the scale; else the scale, alpha or strength itself
    Colour goalColour;  // of "colour"
    float seconds = 1;
    float delay = 0;
    Ease ease = Ease::outQuad;
    int loops = 1;  // -1: endless
    bool b_backAndForth = false;
    bool b_active = true;  // starts whenever the object is switched on

    void Restart();  // from the values the object had before
    void Pause();
    void SetActive(bool active);  // true restarts it, false pauses it
    // `Destroy()` removes it; its object keeps the values of that moment.

    // For an object that may carry none: then nothing happens.
    static void SetActive(const Object& object, bool active);

private:
    void OnSwitchedOn() override;
    void OnSwitchedOff() override;
    void OnDestroyed() override;

    Tween tween;
    bool b_begun = false;

    static const Class<TweenComponent> listed;
};

}  // namespace engine
