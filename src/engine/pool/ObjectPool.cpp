#include "engine/pool/ObjectPool.h"

#include <algorithm>

#include "engine/animation/Tweens.h"
#include "engine/core/Class.h"
#include "engine/core/Delays.h"
#include "engine/core/World.h"

namespace engine {

static const auto listed = Class<ObjectPool>("ObjectPool").Field("poolName", &ObjectPool::poolName);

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
    if (limit > 0) limits.push_back({original, limit});
    for (int i = 0; i < preload; ++i) Make(original);
}

Ref<Object> ObjectPool::Spawn(const Ref<Object>& original, Vec3 position, Quat turn)
{
    if (!original) return nullptr;
    const Ref<Object> object = Take(original).object;
    object->SetParent(nullptr, Keep::local);
    object->SetPosition(position);
    object->SetRotation(turn);
    object->SetActive(true);
    return object;
}

Ref<Object> ObjectPool::SpawnBelow(const Ref<Object>& original, Object& parent)
{
    if (!original) return nullptr;
    const Ref<Object> object = Take(original).object;
    object->SetParent(&parent, Keep::local);
    if (original->HasRect()) object->SetRect(original->GetRect());
    object->SetLocalPosition(original->LocalPosition());
    object->SetLocalRotation(original->LocalRotation());
    object->SetActive(true);
    return object;
}

ObjectPool::Kept& ObjectPool::Take(const Ref<Object>& original)
{
    std::erase_if(kept, [](const Kept& entry) { return !entry.object || entry.object->IsCondemned(); });

    const auto limit = std::ranges::find(limits, original, &Limit::original);
    if (limit != limits.end()) {
        const auto isOut = [&](const Kept& entry) { return entry.original == original && entry.spawnNumber > 0; };
        std::vector<Kept> out;
        std::ranges::copy_if(kept, std::back_inserter(out), isOut);
        if (int(out.size()) >= limit->most) GiveBack(std::ranges::min(out, {}, &Kept::spawnNumber).object);
    }

    const auto resting = std::ranges::find_if(
        kept, [&](const Kept& entry) { return entry.original == original && entry.spawnNumber == 0; });
    Kept& taken = resting != kept.end() ? *resting : Make(original);
    taken.spawnNumber = ++lastSpawn;
    taken.object->SetLocalScale(original->LocalScale());
    return taken;
}

// Below the shelf its hooks wait until it is first spawned.
ObjectPool::Kept& ObjectPool::Make(const Ref<Object>& original)
{
    Object& copy = original->Copy(&*shelf);
    copy.SetActive(false);
    return kept.emplace_back(copy, original);
}

void ObjectPool::GiveBack(const Ref<Object>& object)
{
    const auto entry = std::ranges::find(kept, object, &Kept::object);
    if (entry == kept.end() || entry->spawnNumber == 0 || !object || object->IsCondemned()) return;

    entry->spawnNumber = 0;
    object->SetActive(false);
    object->SetParent(&*shelf, Keep::local);

    // An old life must not act on the next.
    Tweens::StopBelow(*object);
    Delays::Cancel([&](const Delays::Call& call) {
        const Thing* owner = call.owner.Get();
        const auto* component = dynamic_cast<const Component*>(owner);
        const auto* at = component ? component->object.Get() : static_cast<const Object*>(owner);
        return at && at->IsBelow(*object);
    });
}

void ObjectPool::GiveBack(const Ref<Object>& object, float gameSeconds)
{
    const int spawnNumber = SpawnNumber(object);
    if (spawnNumber == 0) return;
    Delay(gameSeconds, [=, this] {
        if (SpawnNumber(object) == spawnNumber) GiveBack(object);
    });
}

int ObjectPool::SpawnNumber(const Ref<Object>& object) const
{
    const auto entry = std::ranges::find(kept, object, &Kept::object);
    return entry != kept.end() && object && !object->IsCondemned() ? entry->spawnNumber : 0;
}

}  // namespace engine
