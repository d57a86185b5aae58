#include "engine/ui/HastyTaps.h"

#include <algorithm>

#include "engine/core/Clock.h"
#include "engine/drawing/Screen.h"
#include "engine/ui/Button.h"
#include "engine/ui/Walk.h"

namespace engine::HastyTaps {

// Real seconds.
constexpr double toAim = 0.25;    // nobody sees, aims and taps sooner
constexpr double toNotice = 0.5;  // until whoever taps the same place again has seen that it is another button
constexpr double pause = 0.4;     // a finger that rests for less goes on with what it has begun,
constexpr double toNoticeWhileTapping = 2;  // for so long
constexpr double toNoticeAfterReveal = 1;
constexpr double pauseAfterReveal = 0.6;  // and the finger has rested for so long
constexpr double toMeanIt = 4;            // after an interruption it may also go on tapping for so long
constexpr double betweenGlances = 0.1;

constexpr float samePlace = 76;  // canvas units: the width of a finger
constexpr float unmoved = 20;    // buttons breathe, and lists settle

// ---- what has been there for how long

static Vec4 Shared(const Vec4& a, const Vec4& b)
{
    return {std::max(a[0], b[0]), std::max(a[1], b[1]), std::min(a[2], b[2]), std::min(a[3], b[3])};
}

namespace {

struct Standing {
    const Button* button;
    int id;
    int offer;
    Vec2 middle;
    const Object* cover = nullptr;  // what a finger would meet instead
    double since = 0;
};

class Looking : public Visitor {
public:
    std::vector<Standing> found;

private:
    bool WantsFaint() const override { return true; }

    void OnGraphic(Graphic& graphic, const Around& around) override
    {
        if (!graphic.b_touchable || !around.b_touchable) return;
        const Vec4 box = Shared(BoxOf(*graphic.object), around.b_clipped ? Shared(around.clip, screen) : screen);
        if (box[0] >= box[2] || box[1] >= box[3]) return;
        for (Standing& below : found)
            if (Overlap({below.middle, below.middle}, box) && !graphic.object->IsBelow(*below.button->object))
                below.cover = graphic.object.Get();

        const Button* button = around.button;
        if (!button || !button->b_deliberate) return;
        if (std::ranges::find(found, button, &Standing::button) != found.end()) return;
        const Vec2 middle = (Vec2(box) + Vec2(box[2], box[3])) / 2.f;
        found.push_back({button, button->Id(), button->Offer(), middle});
    }

    const Vec4 screen{-Screen::Size() / 2.f, Screen::Size() / 2.f};
};

std::vector<Standing> standing;  // on the screen, from back to front
double lastLook = -1;

}  // namespace

static bool IsTheSame(const Standing& before, const Standing& now)
{
    return before.offer == now.offer && before.cover == now.cover && glm::distance(before.middle, now.middle) < unmoved;
}

void Look()
{
    const double earliest = std::max(lastLook, RealTime() - betweenGlances);  // at which something new may have come
    Looking looking;
    for (const Canvas* canvas : AllCanvases()) Walk(*canvas, looking);
    for (Standing& now : looking.found) {
        const auto before = std::ranges::find(standing, now.id, &Standing::id);
        if (before != standing.end() && IsTheSame(*before, now)) {
            now.since = before->since;
            now.middle = before->middle;  // so that a slow move adds up
        } else {
            now.since = earliest;
        }
    }
    standing = std::move(looking.found);
    lastLook = RealTime();
}

void Glance()
{
    if (IsDue(lastLook + betweenGlances, RealTime())) Look();
}

static double SecondsThere(const Button& button)
{
    const auto found = std::ranges::find(standing, button.Id(), &Standing::id);
    return found == standing.end() ? 0 : RealTime() - found->since;
}

// ---- the taps

namespace {
struct Tap {
    Vec2 place{0};
    double time = 0;
    int meant = 0;  // the button that heard the last of several quick taps, else the one that they began with
    bool b_endedReveal = false;
    bool b_interrupted = false;
};
std::vector<Tap> lately;  // the last one, and those of other busy fingers
}  // namespace

static bool GoesOn(const Tap& before) { return !IsDue(before.time + pause, RealTime()); }

static const Tap* LastAt(Vec2 place)
{
    const auto found =
        std::ranges::find_if(lately, [&](const Tap& tap) { return glm::distance(place, tap.place) <= samePlace; });
    return found == lately.end() ? nullptr : &*found;
}

bool IsHasty(const Ref<Object>& target, Vec2 place)
{
    const Ref<Button> button = target ? target->Get<Button>() : nullptr;
    if (!button || !button->b_deliberate) return false;

    const auto isThereFor = [there = SecondsThere(*button)](double seconds) { return IsDue(seconds, there); };
    const Tap* last = LastAt(place);
    if (!last) return !isThereFor(toAim);
    if (!last->b_endedReveal)
        return !isThereFor(GoesOn(*last) && last->meant != button->Id() ? toNoticeWhileTapping : toNotice);
    const bool b_meansIt = last->b_interrupted && isThereFor(toMeanIt);
    return !isThereFor(toNoticeAfterReveal) || (!b_meansIt && !IsDue(last->time + pauseAfterReveal, RealTime()));
}

void Interrupt()
{
    for (Tap& tap : lately) tap.b_endedReveal = tap.b_interrupted = true;
}

// One that was not heard goes on with what the tap before it has begun.
void NoteTap(const Ref<Object>& target, Vec2 place, bool b_heard)
{
    const Ref<Button> button = target ? target->Get<Button>() : nullptr;
    const Tap* last = LastAt(place);
    Tap tap{.place = place,
            .time = RealTime(),
            .meant = button ? button->Id() : 0,
            .b_endedReveal = button && button->b_endsReveal};
    if (!b_heard) {
        const Tap before = last ? *last : lately.empty() ? Tap() : lately.back();
        tap.b_endedReveal = before.b_endedReveal;
        tap.b_interrupted = before.b_interrupted || !last;  // it has turned to another button
        if (last && GoesOn(*last)) tap.meant = last->meant;
    }
    std::erase_if(lately, [&](const Tap& other) { return &other == last || !GoesOn(other); });
    lately.push_back(tap);
}

void Clear()
{
    standing.clear();
    lastLook = -1;
    lately.clear();
}

}  // namespace engine::HastyTaps
