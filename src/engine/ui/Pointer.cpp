/*
 * Turns touches, the mouse and its wheel into events for the components below them. Dispatch moves
 * Input to the next frame and follows each touch: a walk over all canvases finds what lies under
 * it, and a climb through the parents finds who handles each kind of event. Those targets are
 * fixed when the touch begins and kept in its Finger until it ends, whereas enter and leave are
 * found anew each frame. A tap that is hasty or catches a thrown list loses its press, release and
 * click but may still drag.
 */
#include "engine/ui/Pointer.h"

#include <algorithm>

#include "engine/core/Clock.h"
#include "engine/ui/Button.h"
#include "engine/ui/HastyTaps.h"
#include "engine/ui/Input.h"
#include "engine/ui/ScrollList.h"
#include "engine/ui/Walk.h"

namespace engine {

// ---- what lies under a point

namespace {
// Relies on the walk going from back to front: the last hit is the top one.
class Touching : public Visitor {
public:
    explicit Touching(Vec2 point) : point(point) {}
    Object* top = nullptr;
    bool b_overUI = false;
    std::vector<Object*> missed;  // graphics close by that lie over `top`

private:
    bool WantsFaint() const override { return true; }

    void OnGraphic(Graphic& graphic, const Around& around) override
    {
        if (graphic.b_touchable) Test(*graphic.object, around);
    }

    // A list can be dragged between its rows too.
    void OnViewport(const Object& viewport, const Around& around) override
    {
        const Ref<ScrollList> list = viewport.GetInParents<ScrollList>();
        if (list && list->IsEnabled()) Test(viewport, around);
    }

    void Test(const Object& object, const Around& around)
    {
        // What is clipped away at this point is neither hit nor missed.
        if (!around.b_touchable || (around.b_clipped && !Overlap({point, point}, around.clip))) return;
        const Vec2 size = object.Size();
        // Measured from the lower left corner: in a rectangle of 100 by 40 with its pivot in the
        // middle, the local point -50, -20 becomes 0, 0 and still counts as inside.
        const Vec2 inside = LocalPoint(object, point) + object.GetRect().pivot * size;
        if (inside.x < 0 || inside.y < 0 || inside.x > size.x || inside.y > size.y) {
            const Vec4 reach{point - fingerSize / 2, point + fingerSize / 2};
            if (Overlap(reach, BoxOf(object))) missed.push_back(const_cast<Object*>(&object));
            return;
        }
        // What was missed so far lies below this hit and is covered by it.
        missed.clear();
        top = const_cast<Object*>(&object);
        // Collected over all hits, not just the top one.
        b_overUI |= object.layer == Layers::UI;
    }

    Vec2 point;
};
}  // namespace

static Touching FindUnder(Vec2 point)
{
    Touching touching(point);
    for (const Canvas* canvas : AllCanvases()) Walk(*canvas, touching);
    return touching;
}

// An exact hit, without the reach of a finger. Reached relies on that to test whether a button is
// covered.
Ref<Object> Pointer::TopAt(Vec2 screenPoint) { return FindUnder(screenPoint).top; }

// ---- who gets an event

static bool HandledBy(Component& component, PointerEvent::Kind kind)
{
    // The type is checked first, since a failed cast to a reference throws.
    return IsA<PointerHandler>(component) && dynamic_cast<PointerHandler&>(component).Handles(kind);
}

// The nearest object from here upward that handles this kind.
static Ref<Object> HandlerAbove(const Ref<Object>& from, PointerEvent::Kind kind)
{
    for (Object* up = from.Get(); up; up = up->Parent().Get())
        for (Component* component : up->Components())
            // A button that is off still keeps the tap from what lies behind.
            if ((component->IsEnabled() || IsA<Button>(*component)) && HandledBy(*component, kind)) return *up;
    return nullptr;
}

// The graphic that a touch counts for. One that hits nothing to press goes to the nearest button whose area, grown
// to the size of a finger, holds it.
static Ref<Object> Reached(const Touching& touching, Vec2 point)
{
    Ref<Object> reached = touching.top;
    // A direct hit on something to press wins over all neighbours.
    if (HandlerAbove(reached, PointerEvent::click) || HandlerAbove(reached, PointerEvent::press)) return reached;

    float nearest = fingerSize;
    for (Object* graphic : touching.missed) {
        const Ref<Object> button = HandlerAbove(graphic, PointerEvent::click);
        if (!button || !button->HasRect()) continue;
        const Vec4 box = BoxOf(*button);
        const Vec2 half = Vec2(box[2] - box[0], box[3] - box[1]) / 2.f, middle = Vec2(box) + half;
        // Each side counts as at least a finger long: if a finger were 40 units, a button of 100
        // by 20 would be reached as 100 by 40.
        if (glm::any(glm::greaterThan(glm::abs(point - middle), glm::max(half, fingerSize / 2)))) continue;

        // Not one whose near edge lies below something else.
        const Vec2 edge = glm::mix(glm::clamp(point, middle - half, middle + half), middle, 0.1f);
        // The measured point lies a tenth of the way from the edge to the middle, so it is within
        // the button and TopAt can find it.
        const float distance = glm::distance(point, edge);
        if (distance >= nearest || HandlerAbove(Pointer::TopAt(edge), PointerEvent::click) != button) continue;
        nearest = distance;
        // The graphic, not its button, for callers climb from here to find a handler for each
        // kind.
        reached = graphic;
    }
    return reached;
}

static Ref<ScrollList> ThrownList(const Ref<Object>& from)
{
    Ref<ScrollList> list = from ? from->GetInParents<ScrollList>() : nullptr;
    while (list && !list->IsThrown()) {
        // Goes on from the parent, or the same list would be found again.
        const Ref<Object> around = list->object->Parent();
        list = around ? around->GetInParents<ScrollList>() : nullptr;
    }
    return list;
}

bool Pointer::Answers(Vec2 screenPoint)
{
    HastyTaps::Look();  // much may have changed in this frame
    const Ref<Object> reached = Reached(FindUnder(screenPoint), screenPoint);
    return !ThrownList(reached) && !HastyTaps::IsHasty(HandlerAbove(reached, PointerEvent::click));
}

bool Pointer::IsOverUI()
{
    const Touching touching = FindUnder(Input::Position());
    // A hit on the UI layer counts even when something of another layer lies on top.
    if (touching.b_overUI) return true;
    const Ref<Object> reached = Reached(touching, Input::Position());
    return reached && reached->layer == Layers::UI;
}

static void Send(const Ref<Object>& to, const PointerEvent& event)
{
    if (!to || to->IsCondemned()) return;
    // Walks a copy, as a handler may add or remove components.
    for (Component* component : std::vector(to->Components())) {
        // Asked at each one's turn, as an earlier handler may have switched it off. A button that
        // is off was chosen as a target but is told nothing here.
        if (!component->IsRunning() || !HandledBy(*component, event.kind)) continue;
        Guarded(&*component, "OnPointer", [&] { dynamic_cast<PointerHandler&>(*component).OnPointer(event); });
    }
}

// ---- fingers

namespace {

constexpr float dragDistance = 10;  // units before a touch becomes a drag
// Sizes the targets and ends the loop in Begin, so endDrag has to stay the last kind.
constexpr int kinds = PointerEvent::endDrag + 1;

struct Finger {
    int id = 0;
    Ref<Object> under;           // the graphic it met
    Ref<Object> targets[kinds];  // who gets each kind; for the touch as a whole, but for enter and leave
    Vec2 start{0};
    bool b_dragging = false;

    void Tell(PointerEvent::Kind kind, const Touch& touch)
    {
        Send(targets[kind], {kind, id, touch.position, touch.moved, under});
    }
};
std::vector<Finger> fingers;
// Also set by a click that is held back: after one in frame 10, one in 11 is dropped, and one in
// 12 counts only if there was none in 11.
int clickedIn = 0;  // frame

}  // namespace

static void Hover(Finger& finger, const Ref<Object>& under, const Touch& touch)
{
    const Ref<Object> enter = HandlerAbove(under, PointerEvent::enter),
                      leave = HandlerAbove(under, PointerEvent::leave);
    // Told before the targets are replaced, so it reaches the one being left. Moving between two
    // graphics of the same handler sends nothing.
    if (leave != finger.targets[PointerEvent::leave]) finger.Tell(PointerEvent::leave, touch);
    const bool b_entered = enter != finger.targets[PointerEvent::enter];
    finger.targets[PointerEvent::enter] = enter;
    finger.targets[PointerEvent::leave] = leave;
    if (b_entered) finger.Tell(PointerEvent::enter, touch);
}

static void Begin(Finger& finger, const Touch& touch)
{
    finger.start = touch.position;
    finger.b_dragging = false;
    for (int kind = PointerEvent::press; kind < kinds; ++kind)
        finger.targets[kind] = HandlerAbove(finger.under, PointerEvent::Kind(kind));
    const Ref<ScrollList> thrown = ThrownList(finger.under);
    if (thrown) thrown->Scroll(0);                                          // the finger catches it
    if (thrown || HastyTaps::IsHasty(finger.targets[PointerEvent::click]))  // it may still drag the list below
        for (const auto kind : {PointerEvent::press, PointerEvent::release, PointerEvent::click})
            finger.targets[kind] = nullptr;
    finger.Tell(PointerEvent::press, touch);
}

static void Move(Finger& finger, const Touch& touch)
{
    const Ref<Object> dragged = finger.targets[PointerEvent::drag];
    if (!finger.b_dragging) {
        // Measured straight from the start, not along the path, so a finger that trembles on the
        // spot does not drag.
        if (!dragged || glm::distance(finger.start, touch.position) < dragDistance) return;
        finger.b_dragging = true;
        // A button lets go when the list below it takes over.
        if (dragged != finger.targets[PointerEvent::press]) {
            finger.Tell(PointerEvent::release, touch);
            // Keeps End from sending a second release.
            finger.targets[PointerEvent::release] = nullptr;
        }
        // The first drag follows in the same frame and carries only this frame's movement, not the
        // whole way from the start.
        finger.Tell(PointerEvent::beginDrag, touch);
    }
    finger.Tell(PointerEvent::drag, touch);
}

static void End(Finger& finger, const Ref<Object>& under, const Touch& touch)
{
    finger.Tell(PointerEvent::release, touch);
    // A touch that became a drag never clicks.
    if (finger.b_dragging) return finger.Tell(PointerEvent::endDrag, touch);

    const Ref<Object> clicked = finger.targets[PointerEvent::click];
    HastyTaps::NoteTap(touch.position);
    // The finger has to leave over the same handler it began on; sliding off a button cancels the
    // click.
    if (!clicked || HandlerAbove(under, PointerEvent::click) != clicked) return;
    // Of fingers that leave together one counts: what it opens or closes may take a frame to do so.
    if (FrameCount() - std::exchange(clickedIn, FrameCount()) > 1) finger.Tell(PointerEvent::click, touch);
}

static Finger& FingerOf(int id)
{
    const auto found = std::ranges::find(fingers, id, &Finger::id);
    // Entries are kept after the touch and reused by id, so a mouse keeps its hover targets
    // between clicks.
    return found != fingers.end() ? *found : fingers.emplace_back(Finger{id});
}

static void Follow(const Touch& touch)
{
    Finger& finger = FingerOf(touch.id);
    const Ref<Object> under = Reached(FindUnder(touch.position), touch.position);
    if (touch.phase == TouchPhase::began) finger.under = under;
    // Comes before Begin, so enter arrives before press.
    Hover(finger, under, touch);
    if (touch.phase == TouchPhase::began) Begin(finger, touch);
    // An ended touch may have moved in the same frame. Moving it first lets a quick swipe become a
    // drag instead of a click.
    if (touch.phase == TouchPhase::moved || touch.moved != Vec2(0)) Move(finger, touch);
    if (touch.phase != TouchPhase::ended) return;

    End(finger, under, touch);
    // A finger that has left is over nothing any more, while a mouse still hovers.
    if (!Input::Hover()) Hover(finger, nullptr, touch);
}

void Pointer::Dispatch()
{
    // Has to come first: everything below reads the touches of the new frame.
    Input::Advance();
    const bool b_touched =
        std::ranges::any_of(Input::Touches(), [](const Touch& touch) { return touch.phase == TouchPhase::began; });
    b_touched ? HastyTaps::Look() : HastyTaps::Glance();
    for (const Touch& touch : Input::Touches()) Follow(touch);

    if (!Input::Hover()) return;
    const Ref<Object> under = TopAt(*Input::Hover());
    // The mouse without its button uses the finger with id 0, the same as when it is pressed.
    if (Input::Touches().empty()) Hover(FingerOf(0), under, {.position = *Input::Hover()});
    // Goes to the nearest list around what lies under the mouse; over anything else the turn is
    // lost.
    if (Input::Wheel() != 0 && under)
        if (const Ref<ScrollList> list = under->GetInParents<ScrollList>()) list->TurnWheel(Input::Wheel());
}

void Pointer::Clear()
{
    // Touches under way are forgotten without a release or leave being sent.
    fingers.clear();
    clickedIn = 0;
    HastyTaps::Clear();
    Input::Clear();
}

}  // namespace engine
