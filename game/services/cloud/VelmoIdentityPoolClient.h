// Gets the keys for a bucket (a folder on the web) that isn't public. The game itself contains no keys. It requests them from the
// publisher's identity pool, a web address that gives short-lived keys to everybody who asks. The request says nothing about the player.
//
//   VelmoIdentityPoolClient::Get().Credentials(ActionOf<const StorageKeys&>(this, &Reader::Fetch));
#pragma once
#include "engine/core/Host.h"
#include "engine/system/Network.h"
#include "game/Game.h"

struct StorageKeys {
    std::string accessKey, secretKey, token;   // empty if there are no keys
    Clock::Date expiryTime;
};

class VelmoIdentityPoolClient : public Target {
public:
    explicit VelmoIdentityPoolClient(World&) {}
    static VelmoIdentityPoolClient& Get();                     // returns the instance of the current World
    static const std::string& GetIdentityPool();               // the pool's address; empty if the bucket is public

    // Always calls back, with empty keys if there are none. The keys stay the same until they expire; then new ones are requested.
    void Credentials(ActionOf<const StorageKeys&> whenThere);

private:
    void OnSignedIn(const Reply& reply);
    StorageKeys mCredentials;
    std::vector<ActionOf<const StorageKeys&>> mWaiting;
};
