#pragma once

// Another thread does ahead of need what would else hold up a frame. It reads the bundles into the system's cache,
// opens the large fonts, and keeps some free heap touched: the system hands out memory page by page where it is first
// touched, and that costs more than building a panel in it. Nothing that the game sees depends on any of this.
namespace engine::WarmUp {

void Enable();     // for the rest of the program
void ForWindow();  // loads what opening the window will need; the sooner it is called, the better
void Advance();    // once a frame

}  // namespace engine::WarmUp
