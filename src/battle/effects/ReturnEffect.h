#pragma once
#include <limits>

#include "engine/core/Component.h"

namespace MyGame {

// Switches an effect off when its time is over, so that its role can use it again.
class ReturnEffect : public engine::Component {
public:
    void StartRetrun(float _lifeTime) { left = _lifeTime; }  // game seconds from now, without pauses

private:
    static constexpr float never = std::numeric_limits<float>::infinity();
    float left = never;

    void OnFrame() override;
    void OnSwitchedOff() override { left = never; }

    static const engine::Class<ReturnEffect> listed;
};

// Moves a panel off the screen and silences it, once, a while after it has started.
class SetActiveGoodFalse : public engine::Component {
public:
    float _duration = 2.2f;  // game seconds; 99: it stays

private:
    void OnStarted() override { StartRoutine(RetireIE()); }
    engine::Routine RetireIE();

    static const engine::Class<SetActiveGoodFalse> listed;
};

}  // namespace MyGame
