#pragma once
#include "engine/core/Component.h"

namespace engine {

// Keeps objects that are needed again and again, such as enemies and effects, instead of making new ones.
// A pool belongs to its scene. A template needs no registration; that only prepares it.
//
// A spawned object is switched on and may have lived before: its created and started hooks ran in its first
// life. Giving it back takes it out of its parent, switches it off and drops the delayed calls and tweens of
// its tree.
class ObjectPool : public Component {
public:
    std::string poolName;                             // "battlePool"
    std::vector<std::string> list_saveInPoolNames;  // under which names callers have registered templates

    static Ref<ObjectPool> Named(std::string_view poolName);  // none when the scene has no such pool

    // Makes `preload` copies ahead. With a limit above 0 there are never more: the one spawned first is
    // taken back and used again.
    void Register(const Object& original, int preload = 0, int limit = 0);

    // None for a missing template.
    Ref<Object> Spawn(const Ref<Object>& original, Vec3 position, Quat turn = noTurn, Object* parent = nullptr);
    Ref<Object> SpawnBelow(const Ref<Object>& original, Object& parent);  // placed as the template is

    void GiveBack(const Ref<Object>& object);  // what is not out stays as it is
    void GiveBack(const Ref<Object>& object, float gameSeconds);  // only if it is still the same spawn by then

    bool IsMine(const Ref<Object>& object) const;  // and out
    int SpawnNumber(const Ref<Object>& object) const;  // another one with each spawn; 0 when it is not out
};

}  // namespace engine
