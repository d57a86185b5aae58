/*
 * Moves a long content behind a viewport, by drag, wheel, bar or call. All of these end in
 * SetOffset, which counts units from the start; Position is that offset as a share of Room.
 * OnPointer moves the content during a drag and measures its speed, which OnLate lets run out
 * through Coast before it brings the bar and the listeners up to date.
 */
#include "engine/ui/ScrollList.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Clock.h"

namespace engine {

const Class<ScrollList> ScrollList::listed = Class<ScrollList>("ScrollList")
                                                 .Optional("viewport", &ScrollList::viewport)
                                                 .Optional("content", &ScrollList::content)
                                                 .Optional("bar", &ScrollList::bar)
                                                 .Field("horizontal", &ScrollList::b_horizontal)
                                                 .Optional("moved", &ScrollList::moved);

Ref<Object> ScrollList::Viewport() const
{
    if (viewport) return viewport;
    return object->ChildCount() > 0 ? object->Child(0) : Ref<Object>();
}

Ref<Object> ScrollList::Content() const
{
    if (content) return content;
    const Ref<Object> window = Viewport();
    return window && window->ChildCount() > 0 ? window->Child(0) : Ref<Object>();
}

// ---- positions, along the list's own direction

float ScrollList::Room() const
{
    const Ref<Object> inner = Content(), window = Viewport();
    if (!inner || !window) return 0;
    const int axis = b_horizontal ? 0 : 1;
    // A content of 1500 at scale 1 in a window of 600 leaves 900; one that fits leaves 0.
    return std::max(0.f, inner->Size()[axis] * inner->LocalScale()[axis] - window->Size()[axis]);
}

// Where a rectangle starts, seen from its own pivot: left, or at the top.
static float StartOf(const Object& rectangle, int axis)
{
    const float size = rectangle.Size()[axis], pivot = rectangle.GetRect().pivot[axis];
    // With size 400 and pivot 0.5 this gives -200 for the left and 200 for the top.
    return axis == 0 ? -pivot * size : (1 - pivot) * size;
}

float ScrollList::Offset() const
{
    const Ref<Object> inner = Content(), window = Viewport();
    if (!inner || !window) return 0;
    const int axis = b_horizontal ? 0 : 1;
    const float start = inner->LocalPosition()[axis] + StartOf(*inner, axis) * inner->LocalScale()[axis];
    const float moved_ = start - StartOf(*window, axis);
    // Going on shifts the content left or up, hence the sign for horizontal lists.
    return b_horizontal ? -moved_ : moved_;
}

void ScrollList::SetOffset(float offset)
{
    const float further = offset - Offset();
    if (std::abs(further) < 0.001f) return;
    const Vec2 step = b_horizontal ? Vec2(-further, 0) : Vec2(0, further);
    Content()->SetAnchored(Content()->Anchored() + step);
}

float ScrollList::Position() const
{
    const float room = Room();
    return room > 0 ? std::clamp(Offset() / room, 0.f, 1.f) : 0;
}

void ScrollList::SetPosition(float position)
{
    speed = 0;
    SetOffset(std::clamp(position, 0.f, 1.f) * Room());
}

void ScrollList::Scroll(float units)
{
    speed = 0;
    SetOffset(std::clamp(Offset() + units, 0.f, Room()));
}

bool ScrollList::IsThrown() const
{
    constexpr float creeping = 100;
    return !b_dragged && std::abs(speed) > creeping;
}

// ---- the finger

bool ScrollList::Handles(PointerEvent::Kind kind) const
{
    return kind == PointerEvent::beginDrag || kind == PointerEvent::drag || kind == PointerEvent::endDrag;
}

// The list further out that a drag in this direction is meant for; none when it is this one.
Ref<ScrollList> ScrollList::ListFor(Vec2 direction) const
{
    // In a vertical list a move of 8, 3 runs across. Only a list of the other direction can take
    // it over; without one this list keeps the drag.
    const bool b_across = (std::abs(direction.x) > std::abs(direction.y)) != b_horizontal;
    const Ref<Object> parent = object->Parent();
    const Ref<ScrollList> above = b_across && parent ? parent->GetInParents<ScrollList>() : nullptr;
    return above && above->IsEnabled() && above->b_horizontal != b_horizontal ? above : nullptr;
}

void ScrollList::TurnWheel(float lines)
{
    constexpr float lineHeight = 60;
    const float before = Offset();
    Scroll(-lines * lineHeight);
    if (Offset() != before) return;

    const Ref<Object> parent = object->Parent();
    if (const Ref<ScrollList> around = parent ? parent->GetInParents<ScrollList>() : nullptr) around->TurnWheel(lines);
}

void ScrollList::OnPointer(const PointerEvent& event)
{
    if (b_dragged && event.pointer != finger) return;  // two would move it twice as far
    finger = event.pointer;
    // Decided once for a drag: `outer` stays until the next one begins, even if the finger turns.
    if (event.kind == PointerEvent::beginDrag) outer = ListFor(event.moved);
    if (outer) {
        outer->OnPointer(event);
        return;
    }
    b_dragged = event.kind != PointerEvent::endDrag;
    if (event.kind != PointerEvent::drag) return;

    // A finger going left or up moves the list on. The move is in canvas units, so at scale 2 a
    // move of 10 is a step of 5.
    float step = (b_horizontal ? -event.moved.x : event.moved.y) / object->LocalScale().x;
    // Beyond its ends the content follows only half as far.
    if (const float offset = Offset(); (offset < 0 && step < 0) || (offset > Room() && step > 0)) step /= 2;
    SetOffset(Offset() + step);

    // Each drag closes half the gap to the present speed, which evens out jerks: from 0, a step of
    // 10 in 0.02 seconds gives 250. The lower bound keeps a frame time of 0 out of the division.
    const float now = step / std::max(RealFrameTime(), 0.001f);
    speed += (now - speed) * 0.5f;
}

void ScrollList::OnSwitchedOff()
{
    speed = 0;
    // Left set, it would make OnPointer refuse other fingers and keep OnLate from coasting.
    b_dragged = false;
}

// After the finger has left: runs on for a while, and returns from beyond the ends.
void ScrollList::Coast()
{
    const float offset = Offset(), nearest = std::clamp(offset, 0.f, Room());
    const float seconds = RealFrameTime();
    if (std::abs(offset - nearest) > 0.01f) {
        speed = 0;
        // The exponential makes the return equally quick at any frame rate: in 1/60 second 50
        // units shrink to about 41.
        const float left = (nearest - offset) * std::exp(-12 * seconds);
        SetOffset(std::abs(left) < 0.5f ? nearest : nearest - left);
    } else if (std::abs(speed) > 5) {
        // Not clamped: a throw may run past the end, and the next call then starts to bring it
        // back.
        SetOffset(offset + speed * seconds);
        speed *= std::exp(-3 * seconds);
    }
}

void ScrollList::OnLate()
{
    // Saves the work for a list at rest. A position still to be told, or a bar to update, rules
    // this out.
    const bool b_restsAtStart = !b_dragged && speed == 0 && toldPosition == 0 && !bar && Offset() == 0;
    if (b_restsAtStart || !Content()) return;
    if (b_dragged)
        speed *= std::exp(-20 * RealFrameTime());  // a finger that rests before it leaves throws nothing
    else
        Coast();

    // Must come before Position() is read. The bar was last given the position told, so a
    // difference came from elsewhere.
    if (bar && bar->Value() != toldPosition) SetPosition(bar->Value());  // the player has moved the bar
    const float position = Position();
    if (bar) {
        const float length = Viewport()->Size()[b_horizontal ? 0 : 1];
        bar->SetSize(length / std::max(length + Room(), 1.f));
        bar->SetValue(position);
    }
    if (std::exchange(toldPosition, position) != position) moved.Call(position);
}

}  // namespace engine
