#pragma once
#include "engine/animation/Controller.h"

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
    void SetTrigger(std::string_view trigger);
    void ResetTrigger(std::string_view trigger);
    void ResetTriggers();
    const std::vector<std::string>& Triggers() const { return triggers; }  // those set, the oldest first

    void SetFloat(std::string_view name, float value);
    float Float(std::string_view name) const;  // 1 until it is set

    void Play(std::string_view state);  // from its start
    const std::string& StateName() const;
    float NormalisedTime() const;  // share of the present clip that was played; counts on with each loop

    void SetController(AssetRef<Controller> newController);  // begins in its first state
    void Rebind();                                           // the same with the present one
    bool IsInitialised() const;                              // on an active object, switched on, with a controller

    // Switches the object's animator on and sets the trigger anew; nothing without an animator.
    static void Fire(const Object& object, std::string_view trigger);
};

}  // namespace engine
