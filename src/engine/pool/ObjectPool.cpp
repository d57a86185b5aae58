/*
 * Hands out copies of originals and takes them back for another use. Make puts new copies below an
 * inactive shelf, Take starts a new life for the one that has rested longest, and GiveBack returns
 * it to the shelf. The spawn number in Pooled ties this together: it is 0 at rest and new in each
 * life, so limits and timed returns can tell whether they still mean the same life.
 */
#include "engine/pool/ObjectPool.h"

#include <algorithm>

#include "engine/animation/Tweens.h"
#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/core/Delays.h"
#include "engine/core/Lifecycle.h"

namespace engine {

const Class<ObjectPool> ObjectPool::listed = Class<ObjectPool>("ObjectPool").Field("poolName", &ObjectPool::poolName);

namespace {
// What a pool notes on each of its objects.
class Pooled : public Component {
public:
    Ref<ObjectPool> pool;
    int original = 0;     // its id
    int spawnNumber = 0;  // 0: it rests
};
}  // namespace

static std::vector<Ref<ObjectPool>> pools;

void ObjectPool::OnCreated()
{
    std::erase_if(pools, [](const Ref<ObjectPool>& pool) { return !pool; });
    pools.push_back(*this);
    shelf = Object::Create("shelf", &*object);
    shelf->SetActive(false);
}

Ref<ObjectPool> ObjectPool::Named(std::string_view poolName)
{
    for (const Ref<ObjectPool>& pool : pools)
        if (pool && !pool->IsCondemned() && pool->poolName == poolName) return pool;
    return nullptr;
}

void ObjectPool::Register(const Ref<Object>& original, int preload, int limit)
{
    if (!original) return;
    if (limit > 0) limits.push_back({original, limit, {}});
    for (int i = 0; i < preload; ++i) resting[original->Id()].push_back(Make(original));
}

Ref<Object> ObjectPool::Spawn(const Ref<Object>& original, Vec3 position, Quat turn)
{
    if (!original) return nullptr;
    Object& object = Take(original);
    object.SetParent(nullptr, Keep::local);
    object.SetPosition(position);
    object.SetRotation(turn);
    // Last, so that what wakes up here already has its place.
    object.SetActive(true);
    return object;
}

Ref<Object> ObjectPool::SpawnBelow(const Ref<Object>& original, Object& parent)
{
    if (!original) return nullptr;
    Object& object = Take(original);
    object.SetParent(&parent, Keep::local);
    if (original->HasRect()) object.SetRect(original->GetRect());
    object.SetLocalPosition(original->LocalPosition());
    object.SetLocalRotation(original->LocalRotation());
    object.SetActive(true);
    return object;
}

Object& ObjectPool::Take(const Ref<Object>& original)
{
    const auto limit = std::ranges::find(limits, original, &Limit::original);
    // Before choosing, so that the one sent back can itself be the next to go out.
    if (limit != limits.end()) KeepLimit(*limit);

    std::vector<Ref<Object>>& free = resting[original->Id()];
    if (free.empty()) free.push_back(Make(original));
    // The one that has rested longest, so that a handle from its last life finds it there as long as possible.
    Object& taken = *free.front();
    free.erase(free.begin());
    Lifecycle::Renew(taken);
    const int number = taken.Get<Pooled>()->spawnNumber = ++lastSpawn;
    taken.SetLocalScale(original->LocalScale());
    if (limit != limits.end()) limit->out.push_back({taken, number});
    return taken;
}

// Entries whose number no longer matches are from past lives and drop out first. The rest are in
// spawn order, so the front is the oldest: with a limit of 3 and three still out, it goes back to
// make room.
void ObjectPool::KeepLimit(Limit& limit)
{
    std::erase_if(limit.out, [&](const Spawned& one) { return SpawnNumber(one.object) != one.spawnNumber; });
    if (int(limit.out.size()) >= limit.most) GiveBack(limit.out.front().object);
}

// Below the shelf its hooks wait until it is first spawned.
Ref<Object> ObjectPool::Make(const Ref<Object>& original)
{
    Object& copy = original->Copy(&*shelf);
    copy.SetActive(false);
    Pooled& note = copy.Add<Pooled>();
    note.pool = *this;
    note.original = original->Id();
    return copy;
}

void ObjectPool::GiveBack(const Ref<Object>& object)
{
    if (SpawnNumber(object) == 0) return;
    Pooled& note = *object->Get<Pooled>();
    // Set before the object is switched off, so that a second GiveBack from one of its hooks ends
    // at the check above.
    note.spawnNumber = 0;
    resting[note.original].push_back(object);
    // Must come before the delays are cancelled, because the filter there takes only calls of
    // inactive objects.
    object->SetActive(false);
    object->SetParent(&*shelf, Keep::local);

    // An old life must not act on the next. All of it is off by now, which tells most others apart at once.
    Tweens::StopBelow(*object);
    Delays::Cancel([&](const Delays::Call& call) {
        return call.object && !call.object->IsActive() && call.object->IsBelow(*object);
    });
}

void ObjectPool::GiveBack(const Ref<Object>& object, float gameSeconds)
{
    const int spawnNumber = SpawnNumber(object);
    if (spawnNumber == 0) return;
    // The number is noted as well. If life 7 ends early and the object goes out again as 12,
    // OnFrame finds 12 instead of 7 and leaves it alone.
    comingBack.push_back({object, spawnNumber, GameTime() + gameSeconds});
    std::ranges::push_heap(comingBack, std::greater{});
}

void ObjectPool::OnFrame()
{
    while (!comingBack.empty() && IsDue(comingBack.front().until, GameTime())) {
        std::ranges::pop_heap(comingBack, std::greater{});
        // Copied and taken off the heap before GiveBack, whose hooks may add new entries.
        const Spawned back = comingBack.back();
        comingBack.pop_back();
        if (SpawnNumber(back.object) == back.spawnNumber) GiveBack(back.object);
    }
}

// Gives 0 for null, condemned and foreign objects as well as for resting ones, so that one check
// is enough for the callers.
int ObjectPool::SpawnNumber(const Ref<Object>& object) const
{
    if (!object || object->IsCondemned()) return 0;
    const Ref<Pooled> note = object->Get<Pooled>();
    return note && note->pool.Get() == this ? note->spawnNumber : 0;
}

}  // namespace engine
