#pragma once
#include "engine/core/Class.h"

// How things are made, woken, copied and taken away. Only the engine's core uses this.
namespace engine {

struct Lifecycle {
    // A new slot for a thing that stays until the program ends.
    static uint32_t NewSlot();
    static Object& MakeObject(Name name);
    static Component& MakeComponent(const ClassInfo& type, Object& owner);
    static std::vector<Component*> AllOf(const ClassInfo& type);  // in the world, in no order

    // Content is built asleep: no hooks run on it, and copies of it are awake.
    static void MarkTemplate(Object& root);
    static void TurnOffAsleep(Component& component) { component.b_enabled = false; }
    // Runs what is due on a tree that was built or copied without hooks: created, switched on.
    static void Wake(Object& root);
    // For a tree that is off and begins another life: nothing tells that it has lived before, but that its created
    // and started hooks are over.
    static void Renew(Object& root);

    static void SetActiveInTree(Object& object, bool b_parentActive);
    static void SettleComponent(Component& component);
    static void Condemn(Object& object);
    static void Condemn(Component& component);
    static void Detach(Object& object);

    static Object& Copy(const Object& source, Object* parent);
    static uint32_t TwinSlot(uint32_t slot, uint32_t generation);

    // ---- called by the frame
    static void StartDue();
    static void RunSteps();
    static void RunFrames();
    static void RunLates();
    static void TakeAway();  // destroyed hooks, then the condemned are gone; until nothing is left to do
    static void DestroyScene();
    static void Tell(const char* hookName, void (*hook)(Component&));

    static std::vector<Object*> roots;
    static inline std::vector<Ref<Object>> movedRects;  // have changed their parent since the last layout

private:
    static Object& CopyObjects(const Object& source, Object* parent);
    static void CopyFields(const Object& source);
    static void CollectComponents(Object& object, std::vector<Component*>& list);
    static bool SpreadActive(Object& object, bool b_parentActive);  // false: nothing has changed
    static void CondemnTree(Object& object);
};

}  // namespace engine
