#pragma once
#include "engine/animation/Controller.h"
#include "engine/animation/Pose.h"

namespace engine {

// Plays the clips of a controller on its object and the parts below. While it is switched on it writes what
// the present clip moves every time, so switch it off before moving the same values by code.
//
// Switched off, it keeps its state; with its object switched off it goes back to the first state, to rest,
// and forgets its triggers. Operations do nothing while it has no controller or its object is off. For an
// object that may carry none there is `Animator::Fire`.
class Animator : public Component {
public:
    AssetRef<Controller> controller;  // scene data; later use SetController
    bool b_physics = false;           // advances with the physics steps: units. Else with the frames.

    // Makes the same-named transitions possible. It stays set until one of them uses it.
    void SetTrigger(const std::string& trigger);
    void ResetTrigger(const std::string& trigger);
    void ResetTriggers();
    const std::vector<std::string>& Triggers() const { return triggers; }  // those set, the oldest first

    void SetFloat(const std::string& name, float value);
    float GetFloat(const std::string& name) const;  // 1 until it is set

    void Play(const std::string& stateName);  // from its start
    const std::string& StateName() const;
    float NormalisedTime() const;  // share of the present clip that was played; counts on with each loop

    void SetController(AssetRef<Controller> newController);  // begins in its first state
    void Rebind();                                           // the same with the present one
    bool IsInitialised() const;                              // on an active object, switched on, with a controller

    // Switches the object's animator on and sets the trigger anew; nothing without an animator.
    static void Fire(const Object& object, const std::string& trigger);

private:
    void OnSwitchedOn() override;
    void OnSwitchedOff() override;

    bool CanWork() const { return controller && object->IsActive(); }
    void Advance(double seconds);
    void UseTriggers();
    void Enter(int newState);
    bool CallEvents(const Clip& clip);  // false when one of them has led to another state

    Pose pose;
    int state = -1;   // -1: begins with the next advance
    double time = 0;  // of the present clip
    int rounds = 0;   // it was played to its end
    size_t nextEvent = 0;
    uint32_t entered = 0;  // states so far
    std::vector<std::string> triggers;
    struct NamedFloat {
        std::string name;
        float value = 1;
    };
    std::vector<NamedFloat> floats;  // mostly one

    friend struct Animators;

    static const Class<Animator> listed;
};

}  // namespace engine
