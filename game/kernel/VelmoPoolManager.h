// Some objects appear and disappear often. Call SpawnObject and ReleaseObject instead of creating and destroying them: then the copies of a
// template are kept and used again.
#pragma once
#include "game/kernel/ObjectPool.h"
#include "game/kernel/VelmoSingleton.h"
#include <deque>

class VelmoPoolManager : public VelmoSingleton<VelmoPoolManager> {
public:
    void WarmPool(Ref<Object> original, int size); // creates copies in advance; throws an exception if the template has copies already
    Ref<Object> SpawnObject(Ref<Object> original, Vector3 position = {}, const Quaternion& rotation = {});
    void ReleaseObject(Ref<Object> clone);

private:
    struct Pool { Ref<Object> original; ObjectPool<Ref<Object>> copies; };
    void Step(float seconds) override;
    Pool* Find(Ref<Object> original);

    bool LogStatus = false;                                // true: logs the size of all pools after each change
    Ref<Object> root;                                      // parent of all copies; can be null
    std::deque<Pool> mPools; // not a vector, because references to pools must stay valid when a pool is added
    bool dirty = false;
    DESCRIBED(VelmoPoolManager);
};
