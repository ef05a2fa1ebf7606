// Keys for a bucket that isn't public. The game holds none: it signs in to the publisher's identity pool, an address that hands out
// short-lived ones to everybody who asks. Nobody says who they are.
//
//   VelmoIdentityPoolClient::Get().Credentials(ActionOf<const StorageKeys&>(this, &Reader::Fetch));
#pragma once
#include "engine/core/Host.h"
#include "engine/system/Network.h"
#include "game/Game.h"

struct StorageKeys {
    std::string accessKey, secretKey, token;   // empty: nobody gave any
    Clock::Date until;
};

class VelmoIdentityPoolClient : public Target {
public:
    explicit VelmoIdentityPoolClient(World&) {}
    static VelmoIdentityPoolClient& Get();                     // the running game's
    static const std::string& GetIdentityPool();               // empty: there is none, and the bucket is public

    // Always answers. The same ones until they run out; then it signs in again.
    void Credentials(ActionOf<const StorageKeys&> whenThere);

private:
    void OnSignedIn(const Reply& reply);
    StorageKeys mCredentials;
    std::vector<ActionOf<const StorageKeys&>> mWaiting;
};
