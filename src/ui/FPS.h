#pragma once
#include <deque>

#include "engine/core/Component.h"

namespace MyGame {

// Keeps the game smooth: asks for fewer frames while they come late or unevenly, and for more again when
// they come easily. The login scene makes the only one; it stays as long as the program runs.
class FPS : public engine::Component {
public:
    static engine::Ref<FPS> Instance;

    float _averageFPS = 0;  // frames a second lately

private:
    enum class DevicePerformance { Low, Medium, High };
    DevicePerformance _devicePerformance{};

    float _smoothedFPS = 0;
    std::deque<float> _fpsHistory;
    float _fpsCheckTimer = 0;  // seconds since it was last judged

    int _degradationLevel = 0;  // steps down from what the device should manage
    float _stabilityTimer = 0;  // seconds that went well
    float _stabilityRequiredTime = 5;
    bool b_lastStepWasUp = false;

    void OnCreated() override;
    void OnStarted() override;
    void OnFrame() override;

    void AnalyzePerformance();
    void StepDown();
    void StepUp();
    void SetTargetFPS();

    static const engine::Class<FPS> listed;
};

}  // namespace MyGame
