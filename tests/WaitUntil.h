// Waits for the result of other threads or programs: calls `isDone` until it returns true. Returns false after a minute. The limit is that
// high because the computer may be busy.
//
//   EXPECT_TRUE(waitUntil([&] { game.step(0.01f); return page.isThere(); }));
#pragma once
#include <chrono>
#include <thread>

template<class F> bool waitUntil(F isDone) {
    auto end = std::chrono::steady_clock::now() + std::chrono::minutes(1);
    for (; !isDone(); std::this_thread::sleep_for(std::chrono::milliseconds(2)))
        if (std::chrono::steady_clock::now() > end) return false;
    return true;
}
