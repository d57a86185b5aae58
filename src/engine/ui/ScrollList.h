#pragma once
#include "engine/ui/PointerEvents.h"
#include "engine/ui/Slider.h"

namespace engine {

// A window on a longer content that a finger moves. Nothing outside the viewport is drawn or touched.
// Switched off it stands still, and drags go to the list around it.
class ScrollList : public Component, public PointerHandler {
public:
    SceneEvent<float> moved{*this};  // brings the position
    Ref<Object> viewport;            // none: the first child
    Ref<Object> content;             // none: the viewport's first child
    Ref<ScrollBar> bar;              // shows the position, if there is one
    bool b_horizontal = false;

    Ref<Object> Viewport() const;
    Ref<Object> Content() const;

    float Position() const;  // 0 at the start (left, top) to 1; 0 when everything fits
    void SetPosition(float position);
    void Scroll(float units);     // toward the end
    void TurnWheel(float lines);  // of the mouse, up is positive; at an end the list around it goes on
    bool IsThrown() const;        // it still runs on, and the eye can see it

private:
    bool Handles(PointerEvent::Kind kind) const override;
    void OnPointer(const PointerEvent& event) override;
    void OnSwitchedOff() override;
    void OnLate() override;

    Ref<ScrollList> ListFor(Vec2 direction) const;
    float Room() const;    // how far the content can be moved
    float Offset() const;  // how far it has been, beyond the ends while a finger pulls it
    void SetOffset(float offset);
    void Coast();

    float speed = 0;  // units a second, after the finger has left
    bool b_dragged = false;
    int finger = 0;
    Ref<ScrollList> outer;  // gets this drag, which runs across the list
    float toldPosition = 0;

    static const Class<ScrollList> listed;
};

}  // namespace engine
