#include "game/kernel/VelmoPoolManager.h"
#include "tests/engine/core/TestWorld.h"
#include <gtest/gtest.h>

namespace {

using ::testing::ElementsAre;
using ::testing::HasSubstr;

TEST(ObjectPool, GetItemRotatesThroughTheItemsAndAddsOneWhenAllAreInUse) {
    TestWorld world;
    int made = 0;
    ObjectPool<int> pool([&] { return ++made; }, 3);
    std::vector<int> items;
    for (int i = 0; i < 4; ++i) items.push_back(pool.GetItem());
    EXPECT_THAT(items, ElementsAre(2, 3, 1, 4));
    pool.ReleaseItem(2);
    pool.ReleaseItem(2);
    EXPECT_THAT(world.log, ElementsAre("warning: This object pool does not contain the item provided: 2"));
    EXPECT_EQ(pool.CountUsedItems(), 3);
    EXPECT_EQ(pool.GetItem(), 2);
}

TEST(VelmoPoolManager, SpawnsAndReleasesCopiesOfATemplate) {
    TestWorld world;
    world.templates["Coin"] = "<object name='Coin'/>";
    auto coin = loadTemplate("Coin");
    world.load(
        "Pools", "<scene><object name='Pools'><VelmoPoolManager LogStatus='true' root='Copies'/><object name='Copies'/></object></scene>");
    auto pools = VelmoPoolManager::Get();
    auto first = pools->SpawnObject(coin, {1, 2, 3});
    EXPECT_EQ(first->transform.worldPosition(), Vector3(1, 2, 3));
    EXPECT_THROW(pools->WarmPool(coin, 2), std::logic_error);
    pools->ReleaseObject(first);
    EXPECT_FALSE(first->isActive());
    EXPECT_EQ(pools->SpawnObject(coin), first);
    world.step(0);
    EXPECT_EQ(world.log.back(), "info: Object Pool for Prefab: Coin In Use: 1 Total 1");

    first->destroyNow();                                   // as if its scene had been unloaded
    auto next = pools->SpawnObject(coin);
    EXPECT_TRUE(next->isActive());
    pools->ReleaseObject(next);
    pools->ReleaseObject(next);
    EXPECT_EQ(world.log.back(), "warning: No pool contains the object: Coin");
}

}
