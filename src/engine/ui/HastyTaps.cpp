#include "engine/ui/HastyTaps.h"

#include <algorithm>
#include <glm/common.hpp>
#include <glm/vector_relational.hpp>

#include "engine/core/Clock.h"
#include "engine/drawing/Screen.h"
#include "engine/ui/Button.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/Walk.h"

namespace engine::HastyTaps {

// Real seconds.
constexpr double toAim = 0.45;  // nobody sees, aims and taps sooner
constexpr double toStop = 1.2;  // until a finger that goes on tapping has seen what it taps now
constexpr double betweenGlances = 0.1;

constexpr float unmoved = 20;  // canvas units: buttons breathe, and lists settle

namespace {

struct Standing {
    const Button* button;
    int id;
    int offer;
    Vec4 box;
    const Object* cover = nullptr;  // what a finger would meet instead
    double deafUntil = 0;
};
std::vector<Standing> standing;  // the deliberate buttons on the screen, from back to front
double lastLook = -1;

struct Tap {
    Vec2 place{0};
    double time = -toStop;
    bool b_again = false;  // where the one before it was

    bool IsRecent() const { return !IsDue(time + toStop, RealTime()); }
};
Tap last;

}  // namespace

bool IsHasty(const Ref<Object>& target)
{
    const Ref<Button> button = target ? target->Get<Button>() : nullptr;
    const auto found = std::ranges::find(standing, button.Get(), &Standing::button);
    return found != standing.end() && !IsDue(found->deafUntil, RealTime());
}

// ---- looking

static Vec2 Middle(const Vec4& box) { return (Vec2(box) + Vec2(box[2], box[3])) / 2.f; }

namespace {
class Looking : public Visitor {
public:
    std::vector<Standing> found;

private:
    bool WantsFaint() const override { return true; }

    void OnGraphic(Graphic& graphic, const Around& around) override
    {
        if (!graphic.b_touchable || !around.b_touchable) return;
        const Vec4 inside = around.b_clipped ? Shared(around.clip, screen) : screen;
        const Vec4 box = Shared(BoxOf(*graphic.object), inside);
        if (box[0] >= box[2] || box[1] >= box[3]) return;
        for (Standing& below : found)
            if (Overlap({Middle(below.box), Middle(below.box)}, box) && !graphic.object->IsBelow(*below.button->object))
                below.cover = graphic.object.Get();

        const Button* button = around.button;
        if (!button || !button->b_deliberate) return;
        if (std::ranges::find(found, button, &Standing::button) != found.end()) return;
        found.push_back({button, button->Id(), button->Offer(), box});
    }

    const Vec4 screen{-Screen::Size() / 2.f, Screen::Size() / 2.f};
};
}  // namespace

static bool IsTheSame(const Standing& before, const Standing& now)
{
    return before.offer == now.offer && before.cover == now.cover &&
           glm::distance(Middle(before.box), Middle(now.box)) < unmoved;
}

// Small buttons reach as far as a finger is wide. A finger that taps on doesn't meet the same point each time.
static bool WasTapped(const Vec4& box)
{
    const Vec2 half = glm::max(Vec2(box[2] - box[0], box[3] - box[1]), Vec2(fingerSize)) / 2.f;
    const float spread = last.b_again ? fingerSize / 2 : 0;
    return last.IsRecent() && glm::all(glm::lessThan(glm::abs(last.place - Middle(box)), half + spread));
}

void Look()
{
    Looking looking;
    for (const Canvas* canvas : AllCanvases()) Walk(*canvas, looking);
    for (Standing& now : looking.found) {
        const auto before = std::ranges::find(standing, now.id, &Standing::id);
        if (before != standing.end() && IsTheSame(*before, now)) {
            now.deafUntil = before->deafUntil;
            now.box = before->box;  // so that a slow move adds up
        } else {
            now.deafUntil = RealTime() + (WasTapped(now.box) ? toStop : toAim);
        }
    }
    standing = std::move(looking.found);
    lastLook = RealTime();
}

void Glance()
{
    if (IsDue(lastLook + betweenGlances, RealTime())) Look();
}

void NoteTap(Vec2 place)
{
    const bool b_again = last.IsRecent() && glm::distance(last.place, place) < fingerSize;
    last = {place, RealTime(), b_again};
}

void Clear()
{
    standing.clear();
    lastLook = -1;
    last = {};
}

}  // namespace engine::HastyTaps
