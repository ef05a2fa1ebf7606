// Sends reports about the use of the game to an analytics service. All reports of the game go through this class. Those that come before
// the service is ready are sent in order as soon as it is ready, except for events without parameters, which are dropped.
//
// By default, the service is a file on this device, and nothing leaves the device. A service that sends data to anybody needs an adult's
// consent first, because players are children, and collecting is switched on as soon as the service is ready.
#pragma once
#include "game/kernel/IAnalytics.h"
#include "game/kernel/VelmoSingleton.h"
#include <atomic>
#include <chrono>
#include <deque>
#include <functional>

struct IAnalyticsService {
    virtual ~IAnalyticsService() = default;
    // Checks whether the service can run. Calls back from any thread, with "available" or the reason why the service can't run.
    virtual void CheckDependencies(std::function<void(std::string status)> whenChecked) = 0;
    virtual void CollectData(bool) = 0;        // switches collecting on or off; it is off until the first call
    virtual void SetSessionTimeoutDuration(std::chrono::seconds) = 0; // after a pause that is longer than this, a new session begins
    virtual void Send(const std::string& eventId, const std::vector<AnalyticsParameter>& parameters) = 0;
};

// Push messages, which reach the device while the game is closed. Desktops have none.
struct IPushMessages {
    virtual ~IPushMessages() = default;
    // Both are raised on the main thread: TokenReceived with the device's token, MessageReceived with the sender of a message.
    Event<std::string> TokenReceived, MessageReceived;
};

class AnalyticsManager : public VelmoSingleton<AnalyticsManager>, public IAnalytics {
public:
    void SetScreenName(std::string_view screenName, std::string_view screenClass) override;
    void LogAnalyticsEvent(std::string_view eventId) override;
    void LogAnalyticsEvent(std::string_view eventId, std::vector<AnalyticsParameter> parameters) override;

    void EnableAnalatics(bool state) { mService->CollectData(state); }

    std::string CurrentScreenName, CurrentScreenClass;         // name and class of the last screen that was reported

    // If it is set, gets the reports instead of the usual file; platforms and tests can set it.
    static inline std::shared_ptr<IAnalyticsService> Service;
    static inline std::shared_ptr<IPushMessages> PushMessages; // set by the platform; null if there are no push messages

private:
    void Started() override;
    void Step(float) override;
    void SendPending();
    void InitilizePushNotifications();
    void OnTokenReceived(std::string token);
    void OnMessageReceived(std::string sender);
    void SendOrQueue(std::function<void()> call);

    std::shared_ptr<IAnalyticsService> mService;
    std::deque<std::function<void()>> PendingAnalyticsFunctions;
    bool analyticsInitialized = false;
    struct CheckResult { std::atomic<bool> isReady = false; std::string status; };
    std::shared_ptr<CheckResult> mCheckResult; // result of CheckDependencies(); null after it was handled
    DESCRIBED(AnalyticsManager);
};
