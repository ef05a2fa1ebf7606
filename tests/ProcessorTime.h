// Measures processor time. Other programs on a busy computer don't affect it.
//
//   ProcessorTime time;
//   ...
//   EXPECT_LT(time.seconds(), 0.3);
#pragma once
#include <ctime>

class ProcessorTime {
public:
    double seconds() const { return double(std::clock() - mBegan) / CLOCKS_PER_SEC / Slowness; }

private:
#ifdef __SANITIZE_ADDRESS__                    // the sanitizer makes programs several times slower
    static constexpr double Slowness = 6;
#else
    static constexpr double Slowness = 1;
#endif
    std::clock_t mBegan = std::clock();
};
