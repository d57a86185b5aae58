/*
 * Advances one shared clock state and answers every time query from it. BeginFrame adds a frame's
 * length first, then BeginStep is called until it answers false, raising step time by one fixed
 * length per call. While a step is open, GameTime and FrameTime read step values; the BeginStep
 * that fails switches them back to frame values.
 */
#include "engine/core/Clock.h"

#include <algorithm>

#include "engine/core/ClockState.h"

namespace engine {

static ClockState clockState;

ClockState& TheClock() { return clockState; }

double GameTime() { return clockState.b_inStep ? clockState.stepTime : clockState.gameTime; }
float FrameTime() { return clockState.b_inStep ? float(stepLength) : clockState.frameTime; }
double RealTime() { return clockState.realTime; }
float RealFrameTime() { return clockState.realFrameTime; }
int FrameCount() { return clockState.frames; }

float TimeScale() { return clockState.scale; }
void SetTimeScale(float scale) { clockState.scale = std::max(scale, 0.f); }

bool WasDrawn() { return clockState.b_drawn; }
void SetWasDrawn(bool b_drawn) { clockState.b_drawn = b_drawn; }

int TargetFrameRate() { return clockState.targetRate; }
void SetTargetFrameRate(int framesPerSecond) { clockState.targetRate = std::clamp(framesPerSecond, 30, 120); }

void ClockState::BeginFrame(double realSeconds)
{
    realTime += realSeconds;
    realFrameTime = float(realSeconds);
    // At scale 1 a stall of 2 seconds adds only a third of a second, thus about 16 steps instead
    // of 100.
    const double game = std::min(realSeconds, 1.0 / 3) * scale;
    gameTime += game;
    frameTime = float(game);
    ++frames;
}

bool ClockState::BeginStep()
{
    b_inStep = StepFollows();
    if (b_inStep) stepTime += stepLength;
    return b_inStep;
}

bool ClockState::StepFollows() const { return IsDue(stepTime + stepLength, gameTime); }

}  // namespace engine
