#include <atomic>
#include <chrono>
#include <dlfcn.h>
#include <gtest/gtest.h>
#include <pthread.h>
#include <thread>

// Gpu.cpp explains why the software driver needs this.
TEST(Gpu, TheDriverDestroysAMutexOnlyAfterItWasUnlocked) {
    pthread_mutex_t mutex = PTHREAD_MUTEX_INITIALIZER;
    std::atomic<bool> isLocked = false, isUnlocked = false;
    std::thread thread([&] {
        pthread_mutex_lock(&mutex);
        isLocked = true;
        std::this_thread::sleep_for(std::chrono::milliseconds(20));
        isUnlocked = true;
        pthread_mutex_unlock(&mutex);
    });
    while (!isLocked) std::this_thread::yield();
    // Finds the function as the driver does.
    auto destroy = reinterpret_cast<int (*)(pthread_mutex_t*)>(dlsym(RTLD_DEFAULT, "pthread_mutex_destroy"));
    EXPECT_EQ(destroy(&mutex), 0);
    EXPECT_TRUE(isUnlocked);
    thread.join();
}
