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

// A line of JSON for each event, with the time at which its session began. An old file makes room when it has grown long.
class AnalyticsFile : public IAnalyticsService {
public:
    AnalyticsFile() : mFile(host().dataFile("Analytics.jsonl")) {
        std::error_code none;
        if (std::filesystem::file_size(mFile, none) > longest && !none) std::filesystem::rename(mFile, mFile.string() + ".old", none);
        std::ofstream(mFile, std::ios::app);   // as saves are, it is for nobody else who uses this device
        std::filesystem::permissions(mFile, std::filesystem::perms::owner_read | std::filesystem::perms::owner_write, none);
    }
    void CheckDependencies(std::function<void(std::string)> whenChecked) override { whenChecked("available"); }
    void CollectData(bool isWanted) override { mCollects = isWanted; }
    void SetSessionTimeoutDuration(std::chrono::seconds pause) override { mTimeout = pause.count(); }
    void Send(const std::string& eventId, const std::vector<AnalyticsParameter>& parameters) override {
        if (!mCollects) return;
        auto now = std::int64_t(DateTimeExtensions::DateTimeToUnixTimestamp(host().clock.date()));
        if (std::exchange(mLast, now) + mTimeout < now) mSession = now;
        nlohmann::ordered_json line{{"session", mSession}, {"time", now}, {"event", eventId}};
        for (auto& p : parameters) std::visit([&](auto& value) { line["parameters"][p.name] = value; }, p.value);
        std::ofstream(mFile, std::ios::app) << line.dump(-1, ' ', false, nlohmann::json::error_handler_t::replace) << "\n";
    }
private:
    static constexpr std::uintmax_t longest = 1 << 20;
    std::filesystem::path mFile;
    bool mCollects = false;
    std::int64_t mTimeout = 0, mLast = 0, mSession = 0;        // seconds; the last two since 1970
};

}

void AnalyticsManager::Started() {
    mService = Service ? Service : std::make_shared<AnalyticsFile>();
    mAnswer = std::make_shared<Answer>();
    mService->CheckDependencies([answer = mAnswer](std::string status) {
        answer->status = std::move(status);
        answer->isThere = true;
    });
}

void AnalyticsManager::Step(float) {
    if (!mAnswer || !mAnswer->isThere) return;
    auto status = std::exchange(mAnswer, nullptr)->status;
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

// Whoever has the token can write to the device, so nobody reads it here.
void AnalyticsManager::OnTokenReceived(std::string) { logInfo("Received a token for push messages"); }
void AnalyticsManager::OnMessageReceived(std::string sender) { logInfo("Received a new message from: " + sender); }

void AnalyticsManager::SendOrKeep(std::function<void()> call) {
    if (analyticsInitialized) call(); else PendingAnalyticsFunctions.push_back(std::move(call));
}

void AnalyticsManager::LogAnalyticsEvent(std::string_view eventId) { if (analyticsInitialized) mService->Send(std::string(eventId), {}); }

void AnalyticsManager::LogAnalyticsEvent(std::string_view eventId, std::vector<AnalyticsParameter> parameters) {
    SendOrKeep([this, id = std::string(eventId), parameters = std::move(parameters)] { mService->Send(id, parameters); });
}

void AnalyticsManager::SetScreenName(std::string_view screenName, std::string_view screenClass) {
    SendOrKeep([this, name = std::string(screenName), kind = std::string(screenClass)] {
        mService->Send("screen_view", {{name, kind}});
        CurrentScreenName = name;
        CurrentScreenClass = kind;
    });
}
