#include "game/kernel/VelmoPoolManager.h"
#include "engine/core/Describe.h"
#include "engine/core/Lookup.h"
#include <stdexcept>

DESCRIBE(VelmoPoolManager, MEMBER(LogStatus), MEMBER(root))

VelmoPoolManager::Pool* VelmoPoolManager::Find(Ref<Object> original) {
    return firstIn(mPools, [&](auto& pool) { return pool.original == original; });
}

void VelmoPoolManager::WarmPool(Ref<Object> original, int size) {
    if (Find(original)) throw std::logic_error("Pool for prefab " + original->name + " has already been created");
    auto copy = [this, original] {
        auto clone = instantiate(original);
        if (root) clone->setParent(root);
        return clone;
    };
    mPools.push_back({original, ObjectPool<Ref<Object>>(copy, size)});
    dirty = true;
}

Ref<Object> VelmoPoolManager::SpawnObject(Ref<Object> original, Vector3 position, const Quaternion& rotation) {
    if (!Find(original)) WarmPool(original, 1);
    Ref<Object> clone;
    while (!clone) clone = Find(original)->copies.GetItem();               // skips copies that were destroyed together with their scene
    clone->transform.setWorldPosition(position);
    clone->transform.setWorldRotation(rotation);
    clone->setActive(true);
    dirty = true;
    return clone;
}

void VelmoPoolManager::ReleaseObject(Ref<Object> clone) {
    clone->setActive(false);
    for (auto& pool : mPools) {
        if (!pool.copies.IsInUse(clone)) continue;
        pool.copies.ReleaseItem(clone);
        dirty = true;
        return;
    }
    logWarning("No pool contains the object: " + clone->name);
}

void VelmoPoolManager::Step(float) {
    if (!LogStatus || !dirty) return;
    for (auto& pool : mPools)
        logInfo("Object Pool for Prefab: " + pool.original->name + " In Use: " + std::to_string(pool.copies.CountUsedItems()) +
            " Total " + std::to_string(pool.copies.Count()));
    dirty = false;
}
