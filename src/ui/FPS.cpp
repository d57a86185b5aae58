/*
 * Measures the frame rate and moves the target between 120 and 30 frames a second to what the
 * device can hold. OnFrame smooths the rates and every two seconds lets AnalyzePerformance judge
 * them, which may call StepDown or StepUp; these change _degradationLevel, and FollowLevel turns
 * it into a target. LongTermIE opens the measuring after a second and later shortens the wait for
 * a step up.
 */
#include "ui/FPS.h"

#include <algorithm>
#include <cmath>
#include <numeric>

#include "account/player/SaveManager.h"
#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/services/Device.h"
#include "engine/text/Numbers.h"

namespace MyGame {

using namespace engine;

Ref<FPS> FPS::Instance;

const Class<FPS> FPS::listed = Class<FPS>("FPS").Static("Instance", &FPS::Instance);

constexpr int _performanceLevels[] = {120, 90, 60, 30};  // frames a second
constexpr const char* gradeNames[] = {"Low", "Medium", "High"};
constexpr const char* stateNames[] = {"Stable", "Optimizing", "Degraded"};
constexpr int _maxDegradationLevel = 3;
constexpr size_t _historySize = 10;
constexpr float _startDelay = 1, _checkInterval = 2;  // real seconds
constexpr float _longestDoubt = 40;
constexpr float _smoothingFactor = 0.1f;
constexpr float _lowFPSThreshold = 45, _goodFPSThreshold = 100;

void FPS::OnCreated()
{
    // The first one lives on over all scenes, so one that comes with a later scene removes itself.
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
    // One value below its bound costs the grade: 8 cores, 4000 of memory and 2000 of graphics
    // memory make Medium.
    if (device.cores >= 8 && device.memory >= 6000 && device.graphicsMemory >= 2000)
        _devicePerformance = DevicePerformance::High;
    else if (device.cores > 3 && device.memory >= 3000 && device.graphicsMemory >= 1000)
        _devicePerformance = DevicePerformance::Medium;
    SetTargetFPS(GetInitialTargetFPS());
    Log("device grade " + std::string(gradeNames[int(_devicePerformance)]) + ", target frame rate " +
        std::to_string(_currentTargetFPS));
    StartRoutine(LongTermIE());
}

void FPS::SetEnableDynamicFPS(bool enable)
{
    _enableDynamicFPS = enable;
    if (enable) return;

    _degradationLevel = 0;
    _currentState = FPSState::Stable;
    SetTargetFPS(GetInitialTargetFPS());
}

void FPS::ForcePerformanceLevel(int level)
{
    // Otherwise the next look at the rate could move the target away from the chosen one.
    _enableDynamicFPS = false;
    SetTargetFPS(_performanceLevels[std::clamp(level, 0, _maxDegradationLevel)]);
}

// A device that has long been far below its grade gets its next step up sooner.
Routine FPS::LongTermIE()
{
    co_await RealSeconds(_startDelay);  // loading is no measure
    _canStartMonitoring = true;
    _fpsHistory.clear();
    for (;;) {
        co_await Seconds(30);
        if (!_enableDynamicFPS || _degradationLevel <= 1 || !IsFast()) continue;
        // Only the timer is lifted: the next good look makes it at least 7, and StepUp still
        // compares that with _stabilityRequiredTime.
        _stabilityTimer = std::max(_stabilityTimer, 5.f);
        Log("frame rate: good for a long time, a step up is due");
    }
}

void FPS::OnFrame()
{
    const bool b_saving = SaveManager::me && SaveManager::me->b_isPowerSaveMode;
    // _currentTargetFPS is left alone while saving power, so the former target returns by itself
    // afterwards.
    SetTargetFrameRate(b_saving ? _performanceLevels[_maxDegradationLevel] : _currentTargetFPS);
    if (b_saving) return;  // a rate that was chosen is no measure

    if (!_enableDynamicFPS || !_canStartMonitoring || RealFrameTime() <= 0 || !WasDrawn()) return;

    // One slow frame weighs a tenth: from 60, a frame at 30 leads to 57.
    _smoothedFPS += (1 / RealFrameTime() - _smoothedFPS) * _smoothingFactor;
    _fpsHistory.push_back(_smoothedFPS);
    if (_fpsHistory.size() > _historySize) _fpsHistory.pop_front();
    _averageFPS = std::accumulate(_fpsHistory.begin(), _fpsHistory.end(), 0.f) / float(_fpsHistory.size());

    _fpsCheckTimer += RealFrameTime();
    if (_fpsCheckTimer < _checkInterval) return;
    // Set back even when the history is still too short, which puts the look off by another two
    // seconds.
    _fpsCheckTimer = 0;
    if (_fpsHistory.size() == _historySize) AnalyzePerformance();
}

// 1 when all frames take the same time.
static float Stability(const std::deque<float>& history, float average)
{
    float squares = 0;
    for (const float rate : history) squares += (rate - average) * (rate - average);
    // Rates of 54 and 66 in equal number lie 6 off their average of 60, which gives 0.9.
    return 1 - std::sqrt(squares / float(history.size())) / average;
}

// More frames than it asks for never come, so what counts as good depends on that.
bool FPS::IsFast() const { return _averageFPS > std::min(_goodFPSThreshold, float(_currentTargetFPS) * 0.9f); }

void FPS::AnalyzePerformance()
{
    const float target = float(_currentTargetFPS), stability = Stability(_fpsHistory, _averageFPS);
    // A target of 60 or more is missed below 45, one of 30 below 22.5. Between the bounds for down
    // and up nothing moves, and _stabilityTimer keeps its value.
    if (stability < 0.8f || _averageFPS < std::min(_lowFPSThreshold, target * 0.75f))
        StepDown();
    else if (stability > 0.95f && IsFast())
        StepUp();
    SaveManager::b_fpsIsLow = _averageFPS < std::min(30.f, target * 0.75f) || _degradationLevel > 1;

    if (std::fmod(GameTime(), 20) >= _checkInterval) return;
    Log("frame rate " + PrintFixed(1 / RealFrameTime(), 1) + ", average " + PrintFixed(_averageFPS, 1) + ", target " +
        std::to_string(_currentTargetFPS) + ", " + stateNames[int(_currentState)] + ", level " +
        std::to_string(_degradationLevel) + ", grade " + gradeNames[int(_devicePerformance)]);
}

void FPS::StepDown()
{
    _stabilityTimer = 0;
    if (_degradationLevel == _maxDegradationLevel) return;

    // That was too much: wait longer before the next try.
    if (b_lastStepWasUp) _stabilityRequiredTime = std::min(_stabilityRequiredTime * 2, _longestDoubt);
    // Cleared after the test above, so a second step down in a row does not double the wait again.
    b_lastStepWasUp = false;
    ++_degradationLevel;
    FollowLevel();
}

// Once it has gone well for long enough, each further look that finds it good leads one step up.
void FPS::StepUp()
{
    _stabilityTimer += _checkInterval;
    // With a wait of 10, more than 50 good seconds bring the wait back to its first length, and a
    // later step down no longer counts against the last step up.
    if (_stabilityTimer > _stabilityRequiredTime + _longestDoubt) {  // it holds
        _stabilityRequiredTime = _stabilityFirstTime;
        b_lastStepWasUp = false;
    }
    if (_stabilityTimer < _stabilityRequiredTime || _degradationLevel == 0) return;

    b_lastStepWasUp = true;
    --_degradationLevel;
    FollowLevel();
}

void FPS::FollowLevel()
{
    const int target = TargetOfLevel(_degradationLevel);
    if (target == _currentTargetFPS) return;

    SetTargetFPS(target);
    _currentState = _degradationLevel > 0 ? FPSState::Optimizing : FPSState::Stable;
    Log("target frame rate " + std::to_string(target) + ", level " + std::to_string(_degradationLevel));
}

int FPS::TargetOfLevel(int level) const
{
    // A weaker grade starts further down the list: Low has 60 at level 0 and 30 from level 1 on.
    const int first = int(DevicePerformance::High) - int(_devicePerformance);
    return _performanceLevels[std::min(first + level, _maxDegradationLevel)];
}

void FPS::SetTargetFPS(int target)
{
    if (target == _currentTargetFPS) return;

    _currentTargetFPS = target;
    SetTargetFrameRate(target);
    // Rates measured under the old target would be judged by the new one, so the history starts
    // over.
    _fpsHistory.clear();
    _smoothedFPS = float(target);
}

}  // namespace MyGame
