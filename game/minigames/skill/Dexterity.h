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
    void ChooseWays();                         // the pigeons'
    Routine PushSoon();
    void CollisionDetected();

    void Pass(const Ref<CircleSpriteEnemy>&);  // by a feather's breadth
    void LetFly(bool);                         // all of them
    float Reach() const;                       // of egg and pigeon, where they are roundest
    float SafeFor(Vector2 place) const;        // seconds until a pigeon comes there
    void ShowFreePlace();
    void Warn();
    void PointTheWay();

    Ref<CircleSpriteDrag> CircleSpriteDrag_;
    List<Ref<CircleSpriteEnemy>> CircleSpriteBlueList_;
    Ref<Object> DecalTemplate_, FreePlace_;    // where the hand shows that the egg could go: the finger, that is, below it
    List<std::string> Apologies_;              // of pigeons
    DexterityData mData;
    float mLooked = 0;                         // seconds since a free place was looked for
    bool mIsWarned = false;                    // the hand has come since the egg was let go
    DESCRIBED(Dexterity);
};
