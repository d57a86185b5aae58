#pragma once
#include <deque>

#include "engine/core/Component.h"
#include "engine/core/Enum.h"

namespace MyGame {

// Keeps the game smooth: asks for fewer frames while they come late or unevenly, and for more again when
// they come easily. The login scene makes the only one; it stays as long as the program runs.
class FPS : public engine::Component {
public:
    static engine::Ref<FPS> Instance;

    float _averageFPS = 0;  // frames a second lately

private:
    NAMED_ENUM(DevicePerformance, Low, Medium, High);

    DevicePerformance _devicePerformance{};
    int _degradationLevel = 0;  // steps down, 0 to 3
    bool _canStartMonitoring = false;
    float _smoothedFPS = 0;
    std::deque<float> _fpsHistory;
    float _fpsCheckTimer = 0;  // seconds since the last look at the history

    float _stabilityTimer = 0;         // seconds that went well
    float _stabilityRequiredTime = 5;  // before it goes a step up
    bool b_lastStepWasUp = false;

    void OnCreated() override;
    void OnStarted() override;
    void OnFrame() override;
    engine::Routine LongTermIE();

    void Analyse();
    void GoDown();
    void GoUp();
    void AskForFrames();
};

}  // namespace MyGame
