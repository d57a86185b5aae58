/*
 * Turns the place of a finger on a bar into a value, and the value into the anchors of a child.
 * Fingers and callers both go through SetValue, which clamps, stops when nothing changes, stores,
 * moves the child and only then calls `changed`; a listener that sets the same value again
 * therefore starts no loop.
 */
#include "engine/ui/Slider.h"

#include <algorithm>
#include <cmath>

#include "engine/ui/Canvas.h"

namespace engine {

const Class<Slider> Slider::listed = Class<Slider>("Slider")
                                         .Field("minimum", &Slider::minimum)
                                         .Field("maximum", &Slider::maximum)
                                         .Field("value", &Slider::value)
                                         .Field("display", &Slider::b_display)
                                         .Optional("fill", &Slider::fill)
                                         .Optional("changed", &Slider::changed);
const Class<ScrollBar> ScrollBar::listed = Class<ScrollBar>("ScrollBar")
                                               .Field("vertical", &ScrollBar::b_vertical)
                                               .Field("value", &ScrollBar::value)
                                               .Field("size", &ScrollBar::size)
                                               .Optional("changed", &ScrollBar::changed);

static bool FollowsFinger(PointerEvent::Kind kind) { return kind == PointerEvent::press || kind == PointerEvent::drag; }

// Where the finger is on a rectangle: 0, 0 at the lower left, 1, 1 at the upper right.
static Vec2 ShareAt(const Object& object, const PointerEvent& event)
{
    // Adding the pivot moves the origin to the lower left: 50 on a width of 200 with pivot 0.5
    // gives 0.75. A finger beyond the edge gives less than 0 or more than 1, which SetValue
    // clamps.
    return LocalPoint(object, event.position) / glm::max(object.Size(), Vec2(1)) + object.GetRect().pivot;
}

// Lets a child cover the part of its parent between two shares of its width or height.
static void Cover(Object& child, int axis, float from, float to)
{
    Rect rect = child.GetRect();
    if (rect.anchorMin[axis] == from && rect.anchorMax[axis] == to) return;
    rect.anchorMin[axis] = from;
    rect.anchorMax[axis] = to;
    child.SetRect(rect);
}

// ---- slider

void Slider::OnCreated() { ShowValue(); }

void Slider::SetValue(float newValue)
{
    // NaN would pass through the clamp and never equal the stored value.
    if (std::isnan(newValue)) newValue = 0;
    // std::clamp needs a lower bound that is not above the upper; with a maximum below the
    // minimum, the minimum wins.
    newValue = std::clamp(newValue, minimum, std::max(minimum, maximum));
    if (newValue == value) return;
    value = newValue;
    ShowValue();
    changed.Call(value);
}

void Slider::ShowValue()
{
    if (!fill) fill = object->Find("Fill");
    if (fill) Cover(*fill, 0, 0, maximum > minimum ? (value - minimum) / (maximum - minimum) : 0);
}

bool Slider::Handles(PointerEvent::Kind kind) const { return !b_display && FollowsFinger(kind); }

void Slider::OnPointer(const PointerEvent& event)
{
    SetValue(minimum + (maximum - minimum) * ShareAt(*object, event).x);
}

// ---- scroll bar

void ScrollBar::OnCreated() { ShowHandle(); }

void ScrollBar::SetValue(float newValue)
{
    newValue = std::isnan(newValue) ? 0 : std::clamp(newValue, 0.f, 1.f);
    if (newValue == value) return;
    value = newValue;
    ShowHandle();
    changed.Call(value);
}

void ScrollBar::SetSize(float newSize)
{
    size = std::isnan(newSize) ? 0 : std::clamp(newSize, 0.f, 1.f);
    ShowHandle();
}

void ScrollBar::ShowHandle()
{
    if (!handle) handle = object->Find("Handle");
    if (!handle) return;
    // `value` is the share of the free part, 1 - size, that lies before the handle: size 0.25 at
    // value 1 starts at 0.75. A vertical bar starts at the top while anchors count from below,
    // hence the flip.
    const float start = (1 - size) * value;
    if (b_vertical)
        Cover(*handle, 1, 1 - start - size, 1 - start);
    else
        Cover(*handle, 0, start, start + size);
}

bool ScrollBar::Handles(PointerEvent::Kind kind) const { return FollowsFinger(kind); }

void ScrollBar::OnPointer(const PointerEvent& event)
{
    const Vec2 at = ShareAt(*object, event);
    const float middle = b_vertical ? 1 - at.y : at.x;
    // The reverse of ShowHandle, with the finger at the middle of the handle. A handle of full
    // size has no room to move, and the division would be by 0.
    if (size < 1) SetValue((middle - size / 2) / (1 - size));
}

}  // namespace engine
