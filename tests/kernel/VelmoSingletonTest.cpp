#include "engine/core/Describe.h"
#include "game/kernel/VelmoSingleton.h"
#include "tests/engine/core/TestWorld.h"
#include <gtest/gtest.h>

namespace {

struct Mayor : VelmoSingleton<Mayor> { DESCRIBED(Mayor); };
struct Sheriff : VelmoSingleton<Sheriff> { DESCRIBED(Sheriff); };
DESCRIBE(Mayor)
DESCRIBE(Sheriff)

TEST(VelmoSingleton, NewInstanceReplacesAndDestroysTheOldOne) {
    TestWorld world;
    EXPECT_FALSE(Mayor::Get());
    auto town = world.add("<object name='Town'><Mayor/><Sheriff/></object>");
    auto first = Mayor::Get();
    EXPECT_EQ(first, town->get<Mayor>());
    auto next = world.add("<object name='City'><Mayor/></object>");
    EXPECT_FALSE(first);
    EXPECT_EQ(Mayor::Get(), next->get<Mayor>());
    EXPECT_EQ(Sheriff::Get(), town->get<Sheriff>());          // only the old Mayor is destroyed, not the other components of its object
    next->destroyNow();
    EXPECT_FALSE(Mayor::Get());
}

}
