// "Mind the egg!" The player carries an egg on a spoon past a flock of pigeons. The game is won when the time is up, and lost when a pigeon
// bumps into the egg, which then hatches.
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
    void ChoosePushes();                       // chooses the speed and direction of each pigeon at random
    Routine StartPigeons();
    void CollisionDetected();

    void OnNearMiss(const Ref<CircleSpriteEnemy>&);
    void SetPigeonsFlying(bool);               // lets all pigeons fly, or stops them
    float TouchDistance() const;               // distance at which a pigeon touches the egg, in board units
    float SafeSeconds(Vector2 place) const;    // seconds until a pigeon reaches the egg, if the player carries it to this place; 12 at most
    void ShowFreePlace();
    void WarnIfInDanger();
    void ShowDragHint();

    Ref<CircleSpriteDrag> CircleSpriteDrag_;
    List<Ref<CircleSpriteEnemy>> CircleSpriteBlueList_;
    Ref<Object> DecalTemplate_, FreePlace_; // FreePlace_: the pointing hand drags the spoon here, to keep the egg safe
    List<std::string> Apologies_;              // texts, one of which appears beside a pigeon that narrowly misses the egg
    DexterityData mData;
    float mSinceSearch = 0;                    // seconds since the last search for a place without pigeons
    bool mIsWarned = false;                    // true if WarnIfInDanger has shown the hand since the player let go of the egg
    DESCRIBED(Dexterity);
};
