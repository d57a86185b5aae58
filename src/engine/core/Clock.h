#pragma once

// The clocks of the game. Game time runs `TimeScale()` times as fast as the player's watch; inside a
// physics step the game clocks read that step's own time and length.
namespace engine {

constexpr double stepLength = 0.02;  // game seconds

double GameTime();
float FrameTime();  // game seconds since the last frame (in a step: of the step)
double RealTime();  // runs on at scale 0, never capped
float RealFrameTime();
int FrameCount();  // one value for all steps of a frame

float TimeScale();
void SetTimeScale(float scale);  // reads back at once, counts from the next frame

// Whatever waits is due once less than a microsecond is missing.
inline bool IsDue(double time, double now) { return time - now < 1e-6; }

bool WasDrawn();  // the last frame; the length of one that was not tells nothing about the device
void SetWasDrawn(bool b_drawn);

int TargetFrameRate();  // what the display tries to reach, 30 to 120
void SetTargetFrameRate(int framesPerSecond);

}  // namespace engine
