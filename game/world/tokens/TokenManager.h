// The coins that the hero finds in the city and spends on new words. The scene defines the places where coins can appear:
//
//   <object name="Tokens"><object position="-30 0 0"><TokenLocation/></object> ...
//
// Some coins are there from the start, and new ones appear while the hero walks. Each collected coin is saved immediately.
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

class TokenObject : public Component, public ZoneHandler {     // a coin in the street; collected when the hero touches it
    void ZoneEntered(Collider&) override;
    void ZoneLeft(Collider&) override {}
    DESCRIBED(TokenObject);
};

struct TokenSettings {
    int MaxSpawn = 0, MinSpawn = 0;            // MaxSpawn: maximum number of coins in the street; MinSpawn: number at the start
    // SpawnRate: seconds between checks whether a coin is missing. SpawnDelay: seconds from such a check until the new coin appears.
    float SpawnRate = 0, SpawnDelay = 0;
    DESCRIBED(TokenSettings);
};

class TokenManager : public VelmoSingleton<TokenManager> {
public:
    void SetUpTokenSpawns();
    // Stops new coins from appearing; those in the street disappear when the street is unloaded.
    void ClearTokenLocations() { stopRoutines(); }

    int GetTokenCount() const;
    void CollectToken(Ref<TokenObject>);
    void AddToken();
    // Returns false and spends nothing if the player has too few coins. This function doesn't save. The caller has to save the payment
    // together with the purchase: if only one of them were saved, the player could lose the coins without getting the goods.
    bool SpendToken(int cost);
    void RefreshTokenUI() const;

    static inline Event<> OnPickUpFirstToken;  // raised when the player collects a coin for the first time
    static inline Event<> OnGiveTokenCheat;

private:
    void Created() override;
    void SpawnToken();
    Routine TokenSpawnTimer();
    Routine TokenSpawnDelay();

    TokenSettings TokenSettings_;
    int MaxNumberOfTokensCollectable_ = 99;
    Ref<Object> TokenObject_;                  // template of a coin
    Ref<Run> mTimer;
    DESCRIBED(TokenManager);
};
