// The coins that lie about in the city, and buy new words. The places where one may lie stand in the map:
//
//   <object name="Tokens"><object position="-30 0 0"><TokenLocation/></object> ...
//
// A few are there from the start, and new ones come while the hero walks. What was picked up is saved at once.
#pragma once
#include "engine/space/Collider.h"
#include "game/kernel/VelmoSingleton.h"

class TokenLocation : public Component {
public:
    bool IsOccupied() const { return bool(mToken); }
    void SpawnAtLocation(Ref<Object> original);
private:
    Ref<Object> mToken;
    DESCRIBED(TokenLocation);
};

class TokenObject : public Component, public ZoneHandler {     // a coin, until the hero walks over it
    void ZoneEntered(Collider&) override;
    void ZoneLeft(Collider&) override {}
    DESCRIBED(TokenObject);
};

struct TokenSettings {
    int MaxSpawn = 0, MinSpawn = 0;            // lie about after a while; at first
    float SpawnRate = 0, SpawnDelay = 0;       // seconds between two looks at the street, and until a coin then comes
    DESCRIBED(TokenSettings);
};

class TokenManager : public VelmoSingleton<TokenManager> {
public:
    void SetUpTokenSpawns();
    void ClearTokenLocations() { stopRoutines(); }             // the coins themselves go with the map

    int GetTokenCount() const;
    void CollectToken(Ref<TokenObject>);
    void AddToken();
    // False, and nothing is spent, when there aren't enough. Whoever gives something for it saves both in one go, so that no
    // child ever loses the one without getting the other.
    bool SpendToken(int cost);
    void RefreshTokenUI() const;
    bool IsShopShown = false;                  // in this part of the story

    static inline Event<> OnPickUpFirstToken;  // ever, by this player
    static inline Event<> OnGiveTokenCheat;

private:
    void Created() override;
    void SpawnToken();
    Routine TokenSpawnTimer();
    Routine TokenSpawnDelay();

    TokenSettings TokenSettings_;
    int MaxNumberOfTokensCollectable_ = 99;
    Ref<Object> TokenObject_;                  // the template
    Ref<Run> mTimer;
    DESCRIBED(TokenManager);
};
