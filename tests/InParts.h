// Tests that look at hundreds of things, in parts that run side by side:
//
//   struct EveryPanel : Panels, InParts<4> {};
//   TEST_P(EveryPanel, CanBeRead) { for (auto& panel : mine(allPanels())) ... }
//   IN_PARTS(EveryPanel);
#pragma once
#include <gtest/gtest.h>
#include <vector>

template<int Count> struct InParts : testing::WithParamInterface<int> {
    static constexpr int parts = Count;

    template<class All> static auto mine(const All& all) {                     // every so manieth, as neighbours are alike
        std::vector<std::decay_t<decltype(*all.begin())>> some;
        int i = 0;
        for (auto& each : all) if (i++ % parts == GetParam()) some.push_back(each);
        return some;
    }
    using testing::WithParamInterface<int>::GetParam;
};

#define IN_PARTS(Suite) INSTANTIATE_TEST_SUITE_P(, Suite, testing::Range(0, Suite::parts))
