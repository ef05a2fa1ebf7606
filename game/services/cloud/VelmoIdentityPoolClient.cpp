#include "game/services/cloud/VelmoIdentityPoolClient.h"
#include "engine/core/World.h"
#include "game/kernel/ApplicationSpecific.h"
#include <nlohmann/json.hpp>

VelmoIdentityPoolClient& VelmoIdentityPoolClient::Get() { return World::current().part<VelmoIdentityPoolClient>(); }

const std::string& VelmoIdentityPoolClient::GetIdentityPool() {
    auto& services = ApplicationSpecific::Get();
    return host().isDevelopment() ? services.IDENTITY_POOL : services.IDENTITY_POOL_PROD;
}

void VelmoIdentityPoolClient::Credentials(ActionOf<const StorageKeys&> whenThere) {
    if (host().clock.date() < mCredentials.expiryTime) return whenThere(mCredentials);
    mWaiting.push_back(std::move(whenThere));
    if (mWaiting.size() > 1) return;           // a request is already running, and its reply is for all callers
    network().send({.address = GetIdentityPool(), .method = "POST", .secondsAtMost = 10, .bytesAtMost = 1 << 14},
        ActionOf<const Reply&>(this, &VelmoIdentityPoolClient::OnSignedIn));
}

// Keys count as expired one minute early, because they could expire while a request is on its way.
void VelmoIdentityPoolClient::OnSignedIn(const Reply& reply) {
    mCredentials = {};
    auto json = nlohmann::json::parse(reply.isFine() ? reply.body : "", nullptr, false);
    try {
        StorageKeys keys{json.at("accessKey"), json.at("secretKey"), json.at("token"), {}};
        keys.expiryTime = host().clock.date() + std::chrono::seconds(json.at("seconds").get<int>()) - std::chrono::minutes(1);
        mCredentials = keys;
    } catch (nlohmann::json::exception&) {
        logError("The identity pool gives no keys: " + (reply.isFine() ? "its answer can't be read" : reply.error));
    }
    for (auto& callback : std::exchange(mWaiting, {})) guarded("a request to the bucket", [&] { callback(mCredentials); });
}
