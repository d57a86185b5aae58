/*
 * Collects what a window or a script reports between frames and gives it out one frame at a time.
 * The feeding functions add to the waiting half of one shared state, and Advance moves that into
 * the half that the getters read. Touches may wait longer, since one finger's begin and end are
 * spread over frames. Hover and composing text skip the queue and show at once.
 */
#include "engine/ui/Input.h"

#include <algorithm>
#include <map>
#include <utility>

namespace engine::Input {

namespace {

struct State {
    std::vector<Touch> touches;
    std::vector<Touch> fed;  // not yet seen by the game
    Vec2 position{0};
    std::optional<Vec2> hover;
    float wheel = 0, fedWheel = 0;
    std::vector<Typed> typed, fedTyped;
    std::string composing;
};
State state;

}  // namespace

const std::vector<Touch>& Touches() { return state.touches; }

static bool HasPhase(auto... phases) { return !state.touches.empty() && ((state.touches[0].phase == phases) || ...); }
bool IsPressed() { return HasPhase(TouchPhase::began); }
bool IsHeld() { return HasPhase(TouchPhase::began, TouchPhase::moved, TouchPhase::held); }
bool IsReleased() { return HasPhase(TouchPhase::ended); }
Vec2 Position() { return state.position; }

void Feed(int id, TouchPhase phase, Vec2 position) { state.fed.push_back({id, phase, position}); }

void EndTouches()
{
    // Later news overwrites earlier, so a finger whose end is already waiting gets no second one.
    std::map<int, Touch> last;
    for (const auto* touches : {&state.touches, &state.fed})
        for (const Touch& touch : *touches) last.insert_or_assign(touch.id, touch);
    for (const auto& [id, touch] : last)
        if (touch.phase != TouchPhase::ended) Feed(id, TouchPhase::ended, touch.position);
}

void FeedHover(Vec2 position) { state.hover = position; }
void FeedWheel(float lines) { state.fedWheel += lines; }
void FeedText(std::string text)
{
    state.composing.clear();
    // An empty text would be read as a key, and the default key is enter.
    if (!text.empty()) state.fedTyped.push_back({std::move(text)});
}
void FeedComposing(std::string text) { state.composing = std::move(text); }
void FeedKey(TextKey key) { state.fedTyped.push_back({{}, key}); }

const std::vector<Typed>& TypedNow() { return state.typed; }
const std::string& Composing() { return state.composing; }
float Wheel() { return state.wheel; }
const std::optional<Vec2>& Hover() { return state.hover; }

static void Apply(const Touch& news, Touch& touch)
{
    touch.phase = news.phase;
    // Adds up over several moves in one frame: from 0 to 3 and on to 5 gives 5. It needs the old
    // position, so it comes before the next line.
    touch.moved += news.position - touch.position;
    touch.position = news.position;
}

void Advance()
{
    std::vector<Touch>& touches = state.touches;
    // An ended touch has been visible for one full frame by now.
    std::erase_if(touches, [](const Touch& touch) { return touch.phase == TouchPhase::ended; });
    for (Touch& touch : touches) {
        touch.phase = TouchPhase::held;
        touch.moved = Vec2(0);
    }

    // A finger begins or ends once a frame; what comes after that waits for the next.
    std::vector<Touch> later;
    for (const Touch& news : std::exchange(state.fed, {})) {
        const auto touch = std::ranges::find(touches, news.id, &Touch::id);
        const bool b_waits = std::ranges::find(later, news.id, &Touch::id) != later.end();
        if (touch == touches.end()) {
            // Moves and ends of a finger that never began are dropped.
            if (news.phase == TouchPhase::began) touches.push_back(news);
        } else if (b_waits || touch->phase == TouchPhase::began || touch->phase == TouchPhase::ended) {
            // Began, moved and ended fed together show as began in this frame; in the next, the
            // move and the end are applied together.
            later.push_back(news);
        } else if (news.phase != TouchPhase::began) {
            Apply(news, *touch);
        }
    }
    state.fed = std::move(later);

    if (!touches.empty()) state.position = touches[0].position;
    if (!touches.empty() && state.hover) state.hover = state.position;  // a mouse stays where its button left
    state.wheel = std::exchange(state.fedWheel, 0.f);
    // What nobody read in the last frame is gone.
    state.typed = std::exchange(state.fedTyped, {});
}

void Clear() { state = {}; }

}  // namespace engine::Input
