#pragma once
#include "engine/ui/PointerEvents.h"

namespace engine {

// A bar whose part "Fill", or another that the scene names, is as wide as the value; players can move it unless it is
// a mere display.
class Slider : public Component, public PointerHandler {
public:
    SceneEvent<float> changed{*this};
    float minimum = 0;
    float maximum = 1;
    bool b_display = true;  // no finger moves it

    float Value() const { return value; }
    void SetValue(float newValue);  // kept in the range; what is no number counts as 0

private:
    bool Handles(PointerEvent::Kind kind) const override;
    void OnPointer(const PointerEvent& event) override;
    void OnCreated() override;
    void ShowValue();

    float value = 0;
    Ref<Object> fill;
    static const Class<Slider> listed;
};

// Shows and moves the position in a list: the child "Handle" covers the share `size` of it.
class ScrollBar : public Component, public PointerHandler {
public:
    SceneEvent<float> changed{*this};
    bool b_vertical = false;

    float Value() const { return value; }  // 0 at the start, 1 at the end
    void SetValue(float newValue);
    float Size() const { return size; }  // 1 when everything fits
    void SetSize(float newSize);

private:
    bool Handles(PointerEvent::Kind kind) const override;
    void OnPointer(const PointerEvent& event) override;
    void OnCreated() override;
    void ShowHandle();

    float value = 0;
    float size = 1;
    Ref<Object> handle;
    static const Class<ScrollBar> listed;
};

}  // namespace engine
