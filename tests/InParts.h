// Divides a test that checks many things into parts that run in parallel:
//
//   struct EveryPanel : Panels, InParts<4> {};
//   TEST_P(EveryPanel, CanBeRead) { for (auto& panel : partOf(allPanels())) ... }
//   IN_PARTS(EveryPanel);
#pragma once
#include <gtest/gtest.h>
#include <vector>

template<int Count> struct InParts : testing::WithParamInterface<int> {
    static constexpr int parts = Count;

    // Returns the elements that this part of the test has to check: every n-th one, where n is the number of parts. Neighbouring elements
    // are similar, so all parts take about the same time.
    template<class All> static auto partOf(const All& all) {
        std::vector<std::decay_t<decltype(*all.begin())>> some;
        int i = 0;
        for (auto& each : all) if (i++ % parts == GetParam()) some.push_back(each);
        return some;
    }
    using testing::WithParamInterface<int>::GetParam;
};

#define IN_PARTS(Suite) INSTANTIATE_TEST_SUITE_P(, Suite, testing::Range(0, Suite::parts))
