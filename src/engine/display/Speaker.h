#pragma once

// Makes audible what the game's sources play. Without it, or without a sound card, they play on unheard.
namespace engine::Speaker {

bool Open();      // false, with the reason logged, when there is nothing to hear with
void OpenSoon();  // another thread loads the mixer library, and a later `Update` opens
void Update();    // once a frame
void Close();

}  // namespace engine::Speaker
