#pragma once
#include <functional>
#include <string_view>

#include "engine/core/Object.h"
#include "engine/core/Routine.h"

namespace engine {

class Collider;
template <class T>
class Class;

// What gives an object its behaviour. Derive, override the hooks you need and list the class with
// `Class<T>` in its .cpp. Hooks run on active objects with the component on.
class Component : public Thing {
public:
    const Ref<Object> object;

    bool IsEnabled() const { return b_enabled; }
    void SetEnabled(bool enabled);
    bool IsRunning() const { return b_enabled && !b_condemned && object->IsActive(); }

    // ---- hooks, in the order of their first call

    virtual void OnCreated() {}  // once, inside the call that makes or first activates the object
    virtual void OnSwitchedOn() {}
    virtual void OnStarted() {}  // once, before the first step or frame; the maker has set the fields by then
    virtual void OnStep() {}     // every 0.02 game seconds
    virtual void OnFrame() {}
    virtual void OnLate() {}  // after animations and UI layout
    virtual void OnEnter(Collider&) {}
    virtual void OnLeave(Collider&) {}
    virtual void OnSwitchedOff() {}
    virtual void OnDestroyed() {}  // not if it was never created
    virtual void OnPause(bool) {}  // the application goes to the background or returns
    virtual void OnFocus(bool) {}
    virtual void OnQuit() {}

    // ---- timed work

    // Runs the routine up to its first wait at once. It ends with this component, when the object
    // is switched off, or on an error.
    RoutineHandle StartRoutine(Routine routine);
    void StopRoutine(RoutineHandle routine);
    void StopAllRoutines();  // delayed calls go on

    // Calls later, also when the object is off by then. They go with the component.
    int Delay(float gameSeconds, std::function<void()> call);
    int Delay(float gameSeconds, std::string_view operation);  // a registered operation, by name
    void CancelDelay(int delay);
    void CancelDelay(std::string_view operation);
    void CancelDelays();

    // Only this component; its object stays.
    void Destroy();

    // ---- short forms

    template <class T>
    Ref<T> Get() const
    {
        return object->Get<T>();
    }
    template <class T>
    Ref<T> GetBelow(bool withInactive = false) const
    {
        return object->GetBelow<T>(withInactive);
    }

    const ClassInfo& GetClass() const { return *type; }

protected:
    Component();

private:
    const ClassInfo* type;
    bool b_enabled = true;
    bool b_created = false;
    bool b_on = false;       // was told that it is switched on
    bool b_started = false;  // its steps and frames run
    bool b_livedBefore = false;
    int routines = 0;

    friend struct Lifecycle;
    friend struct Routines;
};

}  // namespace engine

#include "engine/core/Component.inl"
