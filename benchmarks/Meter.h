#pragma once
#include <benchmark/benchmark.h>

#include <functional>
#include <vector>

// Draws each frame that scripts play while it lives, and notes what the frame cost the main thread. All of our own
// drawing code runs, but the graphics driver is not asked to upload or draw: its time depends on the machine.
class Meter {
public:
    Meter();  // raises an error without a graphics driver
    ~Meter();

    void Measure(const std::function<void()>& frame);  // for one that no script plays
    void Forget() { milliseconds.clear(), allocations.clear(), uploadedBytes.clear(); }

    std::vector<double> milliseconds, allocations, uploadedBytes;  // of each frame
    double mostTextureBytes = 0;
    static bool IsOnPhone();    // FreshProcess.h says when
    double openingSeconds = 0;  // that the driver took for its context and the shaders
};

double Median(std::vector<double> values);

// Makes a benchmark of something that measures itself.
void Report(benchmark::State& state, const char* unit, const std::function<double()>& measure);
