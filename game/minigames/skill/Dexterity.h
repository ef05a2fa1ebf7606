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
    Routine StartPigeons();
    void CollisionDetected();

    void OnNearMiss(const Ref<CircleSpriteEnemy>&);
    void SetPigeonsFlying(bool);               // lets all pigeons fly, or stops them
    float TouchDistance() const;               // distance at which a pigeon touches the egg, in board units

    Ref<CircleSpriteDrag> CircleSpriteDrag_;
    List<Ref<CircleSpriteEnemy>> CircleSpriteBlueList_;
    Ref<Object> DecalTemplate_, DragTarget_;   // DragTarget_: where the pointing hand drags the spoon
    List<std::string> Apologies_;              // texts, one of which appears beside a pigeon that narrowly misses the egg
    DexterityData mData;
    DESCRIBED(Dexterity);
};
