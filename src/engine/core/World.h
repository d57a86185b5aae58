#pragma once
#include <functional>

#include "engine/core/Clock.h"
#include "engine/core/Object.h"

// The running game: its frames, its objects and the scenes they belong to.
namespace engine::World {

// One frame, `realSeconds` after the last. Window, sound and input are not needed for it.
void Frame(double realSeconds);

// All objects without a parent, those kept over scenes first.
const std::vector<Object*>& Roots();
Ref<Object> Find(Name name);                   // the first object of this name, active or not, depth first
Ref<Object> FindPath(std::string_view names);  // "panel/box/button": the rest below the first
template <class T>
Ref<T> FindFirst(bool withInactive = false);

// Runs in the next frame, before input, and always: whoever asked may be gone by then. An error in it is logged
// under `what`.
void Answer(std::function<void()> call, std::string what = "callback");

// Everything goes, destroyed hooks included. `Reset` then also gives every listed static its first
// value, sets the clocks to 0 and the random numbers to `seed`: a fresh world for a test.
void Quit();
void Reset(uint64_t seed = 1);

void TellPause(bool b_paused);
void TellFocus(bool b_focused);

template <class T>
Ref<T> FindFirst(bool withInactive)
{
    for (const Object* root : Roots())
        if (Ref<T> found = root->GetBelow<T>(withInactive)) return found;
    return nullptr;
}

}  // namespace engine::World
