// Waits for the result of other threads or programs, for up to a minute, because the computer may be busy.
//
//   EXPECT_TRUE(comesTrue([&] { game.step(0.01f); return page.isThere(); }));
#pragma once
#include <chrono>
#include <thread>

template<class Look> bool comesTrue(Look isSo) {
    auto end = std::chrono::steady_clock::now() + std::chrono::minutes(1);
    for (; !isSo(); std::this_thread::sleep_for(std::chrono::milliseconds(2)))
        if (std::chrono::steady_clock::now() > end) return false;
    return true;
}
