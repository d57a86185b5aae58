#pragma once
#include <deque>

#include "engine/core/Component.h"

namespace MyGame {

// Keeps the game smooth: asks for fewer frames while they come late or unevenly, and for more again when
// they come easily. The login scene makes the only one; it stays as long as the program runs.
class FPS : public engine::Component {
public:
    static engine::Ref<FPS> Instance;

    enum class DevicePerformance { Low, Medium, High };
    enum class FPSState { Stable, Optimizing, Degraded };

    float GetCurrentAverageFPS() const { return _averageFPS; }
    int GetCurrentTargetFPS() const { return _currentTargetFPS; }
    int GetInitialTargetFPS() const { return TargetOfLevel(0); }
    DevicePerformance GetDevicePerformance() const { return _devicePerformance; }
    bool IsPerformanceDegraded() const { return _degradationLevel > 0; }

    void SetEnableDynamicFPS(bool enable);  // off: back to the first target, for good
    void ForcePerformanceLevel(int level);  // 0 to 3: 120, 90, 60 or 30 frames a second, for good

    float _averageFPS = 0;  // frames a second lately

private:
    DevicePerformance _devicePerformance{};
    FPSState _currentState{};
    bool _enableDynamicFPS = true;
    bool _canStartMonitoring = false;
    int _currentTargetFPS = 0;

    float _smoothedFPS = 0;
    std::deque<float> _fpsHistory;
    float _fpsCheckTimer = 0;  // real seconds since it was last judged

    int _degradationLevel = 0;  // steps down from what the device should manage
    float _stabilityTimer = 0;  // seconds that went well
    static constexpr float _stabilityFirstTime = 5;
    float _stabilityRequiredTime = _stabilityFirstTime;  // before the next step up
    bool b_lastStepWasUp = false;

    void OnCreated() override;
    void OnStarted() override;
    void OnFrame() override;

    void AnalyzePerformance();
    void StepDown();
    void StepUp();
    void FollowLevel();
    int TargetOfLevel(int level) const;
    void SetTargetFPS(int target);
    bool IsFast() const;
    engine::Routine LongTermIE();

    static const engine::Class<FPS> listed;
};

}  // namespace MyGame
