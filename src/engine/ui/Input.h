#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/core/Math.h"

namespace engine {

enum class TouchPhase : uint8_t { began, moved, held, ended };

struct Touch {
    int id = 0;
    TouchPhase phase = TouchPhase::began;
    Vec2 position{0};  // canvas units from the middle of the screen
    Vec2 moved{0};     // since the last frame
};

enum class TextKey : uint8_t { erase, eraseNext, left, right, first, last, enter, leave };

// What fingers do. A mouse counts as one finger, with the id 0.
namespace Input {

const std::vector<Touch>& Touches();  // of this frame

// The first finger. Its position stays where it was after the finger has left.
bool IsPressed();  // went down in this frame
bool IsHeld();
bool IsReleased();  // went up in this frame
Vec2 Position();

// ---- from a window or a script. Nothing is lost: a finger that comes and goes between two frames is
// seen in both of the next.

void Feed(int id, TouchPhase phase, Vec2 position);  // began, moved or ended
void EndTouches();                                   // all fingers leave where they are: the window has gone
void FeedHover(Vec2 position);                       // a mouse without its button
void FeedWheel(float lines);                         // up is positive
void FeedText(std::string text);
void FeedComposing(std::string text);  // what is being put together, as for Chinese
void FeedKey(TextKey key);

// ---- for the widgets

struct Typed {
    std::string text;  // empty for a key
    TextKey key = TextKey::enter;
};
const std::vector<Typed>& TypedNow();
const std::string& Composing();
float Wheel();
const std::optional<Vec2>& Hover();  // where the mouse is, if there is one

void Advance();  // to the next frame; called before the pointer events
void Clear();

}  // namespace Input
}  // namespace engine
