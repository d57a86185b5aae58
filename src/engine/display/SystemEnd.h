#pragma once
#include <functional>

namespace engine::Display {

// Hears of the ends that the window library does not pass on as a closed window. A terminal that closes counts as
// one from now on. When the window system itself goes away, `lost` is called, and the program ends with its return.
// Call it before the window opens, with SDL's video begun.
void HearSystemEnd(std::function<void()> lost);

}  // namespace engine::Display
