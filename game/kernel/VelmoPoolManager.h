// Keeps copies of templates for what comes and goes often: spawn and release them instead of creating and destroying.
#pragma once
#include "game/kernel/ObjectPool.h"
#include "game/kernel/VelmoSingleton.h"
#include <deque>

class VelmoPoolManager : public VelmoSingleton<VelmoPoolManager> {
public:
    void WarmPool(Ref<Object> original, int size);         // throws when the template has a pool already
    Ref<Object> SpawnObject(Ref<Object> original, Vector3 position = {}, const Quaternion& rotation = {});
    void ReleaseObject(Ref<Object> clone);

private:
    struct Pool { Ref<Object> original; ObjectPool<Ref<Object>> copies; };
    void Step(float seconds) override;
    Pool* Find(Ref<Object> original);

    bool LogStatus = false;                                // tells the pools' state after each change
    Ref<Object> root;                                      // of all copies
    std::deque<Pool> mPools;                                // a copy may spawn others while it is made
    bool dirty = false;
    DESCRIBED(VelmoPoolManager);
};
