#pragma once

// What drives the clocks. Only the engine uses this.
namespace engine {

struct ClockState {
    void BeginFrame(double realSeconds);
    bool BeginStep();          // false once the steps have caught up with game time
    bool StepFollows() const;  // within this frame

    double gameTime = 0, realTime = 0, stepTime = 0;
    float frameTime = 0, realFrameTime = 0, scale = 1;
    int frames = 0;
    int targetRate = 60;
    bool b_inStep = false;
    bool b_drawn = true;
};

ClockState& TheClock();

}  // namespace engine
