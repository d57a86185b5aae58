#pragma once

// The part of a scene switch that the frame loop runs.
namespace engine::SceneSwitch {

void Advance();  // progress of a switch in the background
void Perform();  // at the end of a frame: the switch that is due
void Clear();    // forgets a switch that has not come about

}  // namespace engine::SceneSwitch
