#include <doctest/doctest.h>

#include "account/player/SaveManager.h"
#include "engine/core/Clock.h"
#include "engine/core/World.h"
#include "engine/services/Device.h"
#include "ui/FPS.h"

using namespace engine;
using namespace MyGame;

static void Run(float seconds, int framesPerSecond)
{
    for (int i = 0; i < int(seconds * float(framesPerSecond)); ++i) World::Frame(1.0 / framesPerSecond);
}

TEST_CASE("a device begins with what it should manage")
{
    struct {
        int cores, memory, graphicsMemory, target;
    } cases[] = {{8, 6000, 2000, 120}, {8, 6000, 1999, 90}, {4, 3000, 1000, 90}, {3, 8000, 4000, 60}};
    for (const auto& [cores, memory, graphicsMemory, target] : cases) {
        World::Reset();
        Device::SetInfo({.cores = cores, .memory = memory, .graphicsMemory = graphicsMemory});
        Object::Create("FPS").Add<FPS>();
        World::Frame(0.01);
        CHECK(TargetFrameRate() == target);
    }
    Device::ReadInfo();
}

TEST_CASE("the frame rate follows what the device manages, and doubts its own recovery")
{
    World::Reset();
    Device::SetInfo({.cores = 4, .memory = 4000, .graphicsMemory = 1000});
    Object::Create("FPS").Add<FPS>();
    Run(1.5f, 90);
    Run(2, 40);
    CHECK(TargetFrameRate() == 60);
    Run(2, 40);
    CHECK(TargetFrameRate() == 30);
    CHECK(SaveManager::b_fpsIsLow);
    CHECK(FPS::Instance->IsPerformanceDegraded());
    CHECK(FPS::Instance->GetCurrentTargetFPS() == 30);
    CHECK(FPS::Instance->GetDevicePerformance() == FPS::DevicePerformance::Medium);

    // Steady frames lead up again, also from the lowest target. The next step then comes sooner.
    Run(6, 30);
    CHECK(TargetFrameRate() == 60);
    CHECK_FALSE(SaveManager::b_fpsIsLow);
    Run(2, 60);
    CHECK(FPS::Instance->GetCurrentAverageFPS() > 59);
    CHECK(TargetFrameRate() == 90);

    Run(2, 40);
    CHECK(TargetFrameRate() == 60);
    Run(8, 60);  // was enough before
    SetWasDrawn(false);
    Run(20, 60);
    SetWasDrawn(true);
    CHECK(TargetFrameRate() == 60);
    Run(4, 60);
    CHECK(TargetFrameRate() == 90);

    // Frames that were not drawn say nothing about the device: neither a minimised window nor a page that stands still.
    SetWasDrawn(false);
    Run(20, 20);
    SetWasDrawn(true);
    Run(4, 90);
    CHECK(TargetFrameRate() == 90);

    // However often it was too much, what goes well for a minute leads up again.
    for (int time = 0; time < 6; ++time) {
        Run(4, 40);
        Run(60, 60);
        CHECK(TargetFrameRate() == 90);
    }

    FPS::Instance->ForcePerformanceLevel(9);
    Run(20, 30);
    CHECK(TargetFrameRate() == 30);
    FPS::Instance->SetEnableDynamicFPS(false);
    CHECK(TargetFrameRate() == FPS::Instance->GetInitialTargetFPS());
    Device::ReadInfo();
    World::Reset();
}
