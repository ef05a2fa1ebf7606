// Finds out every 15 seconds whether the internet can be reached, and tells when that changes. It opens a connection to an address
// from Deployment.xml and sends nothing; without an address it never looks, and the internet counts as down.
#pragma once
#include "game/kernel/VelmoSingleton.h"
#include <atomic>
#include <memory>

ENUM(eInternetStatus, INTERNET_UNKNOWN, INTERNET_DOWN, INTERNET_UP)

class InternetMonitor : public VelmoSingleton<InternetMonitor> {
public:
    eInternetStatus InternetStatus = eInternetStatus::INTERNET_UNKNOWN;
    Event<> InternetIsUp, InternetIsDown;
    static bool isInternetPossiblyReachable();                 // a network other than this device's own is there

private:
    static constexpr double mWaitingTime = 20, mPingInterval = 15;
    void Step(float) override;
    void Conclude(eInternetStatus status);

    struct Ping { std::atomic<bool> isComplete = false; };
    std::shared_ptr<Ping> mPing;
    double mPingStartTime = 0, mPingResponseTime = -mPingInterval;
    DESCRIBED(InternetMonitor);
};
