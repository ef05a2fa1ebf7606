// The single front to the analytics service. What is reported before the service is ready is sent in order once it is; events
// without parameters are not worth keeping. The game's service writes to a file on this device; nothing leaves it. One that sends them
// to somebody must have a grown-up's consent first: players are children, and collecting is switched on at the start.
#pragma once
#include "game/kernel/IAnalytics.h"
#include "game/kernel/VelmoSingleton.h"
#include <atomic>
#include <chrono>
#include <deque>
#include <functional>

struct IAnalyticsService {
    virtual ~IAnalyticsService() = default;
    // Tells, from any thread, "available" or why it isn't.
    virtual void CheckDependencies(std::function<void(std::string status)> whenChecked) = 0;
    virtual void CollectData(bool) = 0;        // until then, nothing
    virtual void SetSessionTimeoutDuration(std::chrono::seconds) = 0;          // who is away for longer begins a new session
    virtual void Send(const std::string& eventId, const std::vector<AnalyticsParameter>& parameters) = 0;
};

// Brings messages to the device while the game is closed. Desktops have none.
struct IPushMessages {
    virtual ~IPushMessages() = default;
    Event<std::string> TokenReceived, MessageReceived;         // the device's token; a message's sender. On the game's thread
};

class AnalyticsManager : public VelmoSingleton<AnalyticsManager>, public IAnalytics {
public:
    void SetScreenName(std::string_view screenName, std::string_view screenClass) override;
    void LogAnalyticsEvent(std::string_view eventId) override;
    void LogAnalyticsEvent(std::string_view eventId, std::vector<AnalyticsParameter> parameters) override;

    void EnableAnalatics(bool state) { mService->CollectData(state); }

    std::string CurrentScreenName, CurrentScreenClass;         // of the last screen that was sent

    static inline std::shared_ptr<IAnalyticsService> Service;  // another one than the file: a platform's, or a test's
    static inline std::shared_ptr<IPushMessages> PushMessages; // the platform's, if it has any

private:
    void Started() override;
    void Step(float) override;
    void SendPending();
    void InitilizePushNotifications();
    void OnTokenReceived(std::string token);
    void OnMessageReceived(std::string sender);
    void SendOrKeep(std::function<void()> call);

    std::shared_ptr<IAnalyticsService> mService;
    std::deque<std::function<void()>> PendingAnalyticsFunctions;
    bool analyticsInitialized = false;
    struct Answer { std::atomic<bool> isThere = false; std::string status; };
    std::shared_ptr<Answer> mAnswer;                           // of the dependency check, until it was dealt with
    DESCRIBED(AnalyticsManager);
};
