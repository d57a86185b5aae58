#include "engine/ui/HastyTaps.h"

#include <algorithm>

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
    Vec2 place;
    double time;
};
std::vector<Tap> lately;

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

static bool WasTapped(const Vec4& box)
{
    return std::ranges::any_of(lately, [&](const Tap& tap) {
        return Overlap({tap.place - fingerSize / 2, tap.place + fingerSize / 2}, box);
    });
}

void Look()
{
    std::erase_if(lately, [](const Tap& tap) { return IsDue(tap.time + toStop, RealTime()); });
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

void NoteTap(Vec2 place) { lately.push_back({place, RealTime()}); }

void Clear()
{
    standing.clear();
    lastLook = -1;
    lately.clear();
}

}  // namespace engine::HastyTaps
