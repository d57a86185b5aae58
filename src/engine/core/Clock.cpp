#include "engine/core/Clock.h"

#include <algorithm>

#include "engine/core/Ticking.h"

namespace engine {

static Ticking ticking;

Ticking& TheClock() { return ticking; }

double GameTime() { return ticking.b_inStep ? ticking.stepTime : ticking.gameTime; }
float FrameTime() { return ticking.b_inStep ? float(stepLength) : ticking.frameTime; }
double RealTime() { return ticking.realTime; }
float RealFrameTime() { return ticking.realFrameTime; }
int FrameCount() { return ticking.frames; }

float TimeScale() { return ticking.scale; }
void SetTimeScale(float scale) { ticking.scale = std::max(scale, 0.f); }

int TargetFrameRate() { return ticking.targetRate; }
void SetTargetFrameRate(int framesPerSecond) { ticking.targetRate = std::clamp(framesPerSecond, 30, 120); }

void Ticking::BeginFrame(double realSeconds)
{
    realTime += realSeconds;
    realFrameTime = float(realSeconds);
    const double game = std::min(realSeconds, 1.0 / 3) * scale;
    gameTime += game;
    frameTime = float(game);
    ++frames;
}

bool Ticking::BeginStep()
{
    b_inStep = IsDue(stepTime + stepLength, gameTime);
    if (b_inStep) stepTime += stepLength;
    return b_inStep;
}

}  // namespace engine
