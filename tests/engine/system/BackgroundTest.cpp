#include "engine/system/Background.h"
#include "tests/WaitUntil.h"
#include "tests/engine/core/TestWorld.h"
#include <gtest/gtest.h>
#include <thread>

namespace engine {
namespace {

using ::testing::ElementsAre;
using ::testing::HasSubstr;

struct BackgroundTest : ::testing::Test {
    TestWorld world;
    std::vector<int> results;
    void wait(std::size_t count) { waitUntil([&] { world.step(0); return results.size() >= count; }); }
};

TEST_F(BackgroundTest, ResultsArriveOnTheMainThreadInOrder) {
    Target owner;
    auto main = std::this_thread::get_id();
    for (int i = 1; i <= 3; ++i) {
        inBackground([i, main] {
            if (i == 2) throw std::runtime_error("it rains");
            return std::this_thread::get_id() == main ? -1 : i;
        }, ActionOf<const int&>(&owner, [&](int number) { results.push_back(std::this_thread::get_id() == main ? number : -1); }));
    }
    wait(3);
    EXPECT_THAT(results, ElementsAre(1, 0, 3));
    EXPECT_THAT(world.errors(), ElementsAre(HasSubstr("it rains")));
}

TEST_F(BackgroundTest, ResultsAreNotDeliveredToDestroyedOwners) {
    auto gone = std::make_unique<Target>();
    Target other;
    inBackground([] { return 1; }, ActionOf<const int&>(gone.get(), [&](int number) { results.push_back(number); }));
    gone.reset();
    inBackground([] { return 2; }, ActionOf<const int&>(&other, [&](int number) { results.push_back(number); }));
    wait(1);
    EXPECT_THAT(results, ElementsAre(2));
}

}
}
