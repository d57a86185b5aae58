#include "ui/FPS.h"

#include <algorithm>
#include <cmath>
#include <numeric>

#include "account/player/SaveManager.h"
#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/services/Device.h"

namespace MyGame {

using namespace engine;

Ref<FPS> FPS::Instance;

const Class<FPS> FPS::listed = Class<FPS>("FPS").Static("Instance", &FPS::Instance);

constexpr int performanceLevels[] = {120, 90, 60, 30};  // frames a second
constexpr int lowestLevel = 3;
constexpr size_t historySize = 10;
constexpr float checkInterval = 2;  // real seconds

void FPS::OnCreated()
{
    if (Instance) {
        object->Destroy();
        return;
    }
    Instance = *this;
    object->KeepOverScenes();
}

void FPS::OnStarted()
{
    const DeviceInfo& device = Device::Info();
    if (device.cores >= 8 && device.memory >= 6000 && device.graphicsMemory >= 2000)
        _devicePerformance = DevicePerformance::High;
    else if (device.cores > 3 && device.memory >= 3000 && device.graphicsMemory >= 1000)
        _devicePerformance = DevicePerformance::Medium;
    SetTargetFPS();
}

void FPS::OnFrame()
{
    constexpr double startDelay = 1;  // loading is no measure
    if (RealTime() < startDelay || RealFrameTime() <= 0) return;

    _smoothedFPS += (1 / RealFrameTime() - _smoothedFPS) * 0.1f;
    _fpsHistory.push_back(_smoothedFPS);
    if (_fpsHistory.size() > historySize) _fpsHistory.pop_front();
    _averageFPS = std::accumulate(_fpsHistory.begin(), _fpsHistory.end(), 0.f) / float(_fpsHistory.size());

    _fpsCheckTimer += RealFrameTime();
    if (_fpsCheckTimer < checkInterval) return;
    _fpsCheckTimer = 0;
    if (_fpsHistory.size() == historySize) AnalyzePerformance();
}

// 1 when all frames take the same time.
static float Stability(const std::deque<float>& history, float average)
{
    float squares = 0;
    for (const float rate : history) squares += (rate - average) * (rate - average);
    return 1 - std::sqrt(squares / float(history.size())) / average;
}

// More frames than it asks for never come, so what counts as good depends on that.
void FPS::AnalyzePerformance()
{
    const float target = float(TargetFrameRate()), stability = Stability(_fpsHistory, _averageFPS);
    if (stability < 0.8f || _averageFPS < std::min(45.f, target * 0.75f))
        StepDown();
    else if (stability > 0.95f && _averageFPS > std::min(100.f, target * 0.9f))
        StepUp();
    SaveManager::b_fpsIsLow = _averageFPS < std::min(30.f, target * 0.75f) || _degradationLevel > 1;
}

void FPS::StepDown()
{
    _stabilityTimer = 0;
    if (_degradationLevel == lowestLevel) return;

    if (b_lastStepWasUp) _stabilityRequiredTime *= 2;  // that was too much: wait longer before the next try
    b_lastStepWasUp = false;
    ++_degradationLevel;
    SetTargetFPS();
}

void FPS::StepUp()
{
    _stabilityTimer += checkInterval;
    if (_stabilityTimer < _stabilityRequiredTime || _degradationLevel == 0) return;

    _stabilityTimer = 0;
    b_lastStepWasUp = true;
    --_degradationLevel;
    SetTargetFPS();
}

void FPS::SetTargetFPS()
{
    const int first = int(DevicePerformance::High) - int(_devicePerformance);
    const int target = performanceLevels[std::min(first + _degradationLevel, lowestLevel)];
    if (target == TargetFrameRate()) return;

    Log("frame rate: " + std::to_string(target));
    SetTargetFrameRate(target);
    _fpsHistory.clear();
    _smoothedFPS = float(target);
}

}  // namespace MyGame
