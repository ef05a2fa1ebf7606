#include "game/services/analytics/AnalyticsManager.h"
#include "engine/core/Describe.h"
#include "engine/core/Host.h"
#include "engine/core/Log.h"
#include "game/persistence/DateAndTime.h"
#include <filesystem>
#include <fstream>
#include <nlohmann/json.hpp>

DESCRIBE(AnalyticsManager)

namespace {

// Writes a line of JSON for each event, with the start time of its session.
class AnalyticsFile : public IAnalyticsService {
public:
    AnalyticsFile() : mFile(host().dataFile("Analytics.jsonl")) { PrepareFile(); }
    void CheckDependencies(std::function<void(std::string)> whenChecked) override { whenChecked("available"); }
    void CollectData(bool isWanted) override { mCollects = isWanted; }
    void SetSessionTimeoutDuration(std::chrono::seconds pause) override { mTimeout = pause.count(); }
    void Send(const std::string& eventId, const std::vector<AnalyticsParameter>& parameters) override {
        if (!mCollects) return;
        PrepareFile();
        auto now = std::int64_t(DateTimeExtensions::DateTimeToUnixTimestamp(host().clock.date()));
        if (std::exchange(mLastEventTime, now) + mTimeout < now) mSessionStart = now;
        nlohmann::ordered_json line{{"session", mSessionStart}, {"time", now}, {"event", eventId}};
        for (auto& p : parameters) std::visit([&](auto& value) { line["parameters"][p.name] = value; }, p.value);
        std::ofstream(mFile, std::ios::app) << line.dump(-1, ' ', false, nlohmann::json::error_handler_t::replace) << "\n";
    }
private:
    // Creates the file if there is none. If the file is too long, it is renamed first, and a new one begins.
    void PrepareFile() const {
        std::error_code none;
        if (std::filesystem::file_size(mFile, none) > maxFileSize && !none) std::filesystem::rename(mFile, mFile.string() + ".old", none);
        std::ofstream(mFile, std::ios::app);
        // Only this user of the device can read the file, as with save files.
        std::filesystem::permissions(mFile, std::filesystem::perms::owner_read | std::filesystem::perms::owner_write, none);
    }

    static constexpr std::uintmax_t maxFileSize = 1 << 20;
    std::filesystem::path mFile;
    bool mCollects = false;
    std::int64_t mTimeout = 0, mLastEventTime = 0, mSessionStart = 0; // all in seconds; mLastEventTime and mSessionStart count from 1970
};

}

void AnalyticsManager::Started() {
    mService = Service ? Service : std::make_shared<AnalyticsFile>();
    mCheckResult = std::make_shared<CheckResult>();
    mService->CheckDependencies([answer = mCheckResult](std::string status) {
        answer->status = std::move(status);
        answer->isReady = true;
    });
}

void AnalyticsManager::Step(float) {
    if (!mCheckResult || !mCheckResult->isReady) return;
    auto status = std::exchange(mCheckResult, nullptr)->status;
    if (status == "available") SendPending();
    else logError("The analytics service can't run: " + status);
    InitilizePushNotifications();
}

void AnalyticsManager::SendPending() {
    EnableAnalatics(true);
    mService->SetSessionTimeoutDuration(std::chrono::minutes(30));
    analyticsInitialized = true;
    for (auto calls = std::exchange(PendingAnalyticsFunctions, {}); auto& call : calls) guarded("analytics", call);
}

void AnalyticsManager::InitilizePushNotifications() {
    if (!PushMessages) return;
    PushMessages->TokenReceived.add(this, &AnalyticsManager::OnTokenReceived);
    PushMessages->MessageReceived.add(this, &AnalyticsManager::OnMessageReceived);
}

// The token isn't logged, because anybody who has it could send messages to this device.
void AnalyticsManager::OnTokenReceived(std::string) { logInfo("Received a token for push messages"); }
void AnalyticsManager::OnMessageReceived(std::string sender) { logInfo("Received a new message from: " + sender); }

void AnalyticsManager::SendOrQueue(std::function<void()> call) {
    if (analyticsInitialized) call(); else PendingAnalyticsFunctions.push_back(std::move(call));
}

void AnalyticsManager::LogAnalyticsEvent(std::string_view eventId) { if (analyticsInitialized) mService->Send(std::string(eventId), {}); }

void AnalyticsManager::LogAnalyticsEvent(std::string_view eventId, std::vector<AnalyticsParameter> parameters) {
    SendOrQueue([this, id = std::string(eventId), parameters = std::move(parameters)] { mService->Send(id, parameters); });
}

void AnalyticsManager::SetScreenName(std::string_view screenName, std::string_view screenClass) {
    SendOrQueue([this, name = std::string(screenName), kind = std::string(screenClass)] {
        mService->Send("screen_view", {{name, kind}});
        CurrentScreenName = name;
        CurrentScreenClass = kind;
    });
}
