// Checks regularly whether the internet can be reached, and raises an event when this changes. It connects to an address from
// Deployment.xml without sending anything. If there is no address, the internet counts as down.
#pragma once
#include "game/kernel/VelmoSingleton.h"
#include <atomic>
#include <memory>

ENUM(eInternetStatus, INTERNET_UNKNOWN, INTERNET_DOWN, INTERNET_UP)

class InternetMonitor : public VelmoSingleton<InternetMonitor> {
public:
    eInternetStatus InternetStatus = eInternetStatus::INTERNET_UNKNOWN;
    Event<> InternetIsUp, InternetIsDown;
    static bool isInternetPossiblyReachable();                 // true if the device has any network connection

private:
    static constexpr double mWaitingTime = 20, mPingInterval = 15;
    void Step(float) override;
    void SetStatus(eInternetStatus status);

    struct Ping { std::atomic<bool> isComplete = false; };
    std::shared_ptr<Ping> mPing;
    double mPingStartTime = 0, mPingResponseTime = -mPingInterval;
    DESCRIBED(InternetMonitor);
};
