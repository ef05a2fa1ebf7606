// "Mind the egg!" It is carried on a spoon, through a flock of pigeons who look where they please. Whoever holds out until the snail has
// its lettuce has won; whoever is bumped into has a chick.
#pragma once
#include "game/minigames/skill/MinigamesBase.h"
#include "game/minigames/skill/MinigamesSettings.h"

class CircleSpriteDrag;
class CircleSpriteEnemy;

class Dexterity : public MinigamesBase {
public:
    void SetUp(const MinigamesSettingsBase&, int action) override;

private:
    void InitializeMinigame() override;
    void Countdown(float seconds) override;
    Routine PushSoon();
    void CollisionDetected();

    void Pass(const Ref<CircleSpriteEnemy>&);  // by a feather's breadth

    Ref<CircleSpriteDrag> CircleSpriteDrag_;
    List<Ref<CircleSpriteEnemy>> CircleSpriteBlueList_;
    Ref<Object> DecalTemplate_;
    List<std::string> Apologies_;              // of pigeons
    DexterityData mData;
    bool mHasBegun = false;
    DESCRIBED(Dexterity);
};
