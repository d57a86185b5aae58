#pragma once
#include <map>
#include <string>
#include <vector>

#include "engine/core/Component.h"

namespace engine {

// Keeps objects that are needed again and again, such as enemies and effects, instead of making new ones.
// A pool belongs to its scene. A template needs no registration; that only prepares it.
//
// A spawned object is switched on and may have lived before: its created and started hooks ran in its first
// life, and it looks as its last life left it, but for its size. Giving it back takes it out of its parent,
// switches it off and drops the delayed calls and tweens of its tree.
class ObjectPool : public Component {
public:
    std::string poolName;                           // "battlePool"
    std::vector<std::string> list_saveInPoolNames;  // the names under which callers have registered templates

    static Ref<ObjectPool> Named(std::string_view poolName);  // none when the scene has no such pool

    // Makes copies ahead. With a limit above 0 no more than that are out: the one spawned first is used again.
    void Register(const Ref<Object>& original, int preload = 0, int limit = 0);

    // Both answer none for a missing template.
    Ref<Object> Spawn(const Ref<Object>& original, Vec3 position, Quat turn = noTurn);
    Ref<Object> SpawnBelow(const Ref<Object>& original, Object& parent);  // lies there as the template does

    void GiveBack(const Ref<Object>& object);                     // nothing happens to what is not out
    void GiveBack(const Ref<Object>& object, float gameSeconds);  // unless it was given back before

    bool IsMine(const Ref<Object>& object) const { return SpawnNumber(object) > 0; }  // and out
    int SpawnNumber(const Ref<Object>& object) const;  // another one with each spawn, 0 when it is not out

private:
    // How many are out at once is kept for originals with a limit only.
    struct Spawned {
        Ref<Object> object;
        int spawnNumber = 0;
        double until = 0;  // game time, for those that are to come back
        bool operator>(const Spawned& other) const { return until > other.until; }
    };
    struct Limit {
        Ref<Object> original;
        int most;
        std::vector<Spawned> out;  // the oldest first
    };
    std::map<int, std::vector<Ref<Object>>> resting;  // by the id of their original
    std::vector<Limit> limits;
    std::vector<Spawned> comingBack;  // a heap, the next one on top
    Ref<Object> shelf;                // switched off, holds those that are not out
    int lastSpawn = 0;

    void OnCreated() override;
    void OnFrame() override;
    Object& Take(const Ref<Object>& original);
    Ref<Object> Make(const Ref<Object>& original);
    void KeepLimit(Limit& limit);

    static const Class<ObjectPool> listed;
};

}  // namespace engine
