// "Mind the egg!" The player carries an egg on a spoon past a flock of pigeons. The game is won when the time is up, and lost when a pigeon
// bumps into the egg, which then hatches.
#pragma once
#include "engine/screen/Input.h"
#include "game/minigames/skill/MinigamesBase.h"

namespace engine { class Trail; }

// An egg on a spoon. The player can touch any point of the board, and the egg moves to a place just above the finger, where it remains
// visible. The trail behind the egg has the hero's colours.
class CircleSpriteDrag : public Component, public PressHandler {
public:
    Vector2 Position() const;                  // position of the egg, in board units
    void Hatch();                              // replaces the egg by a chick, after a pigeon has bumped into it

private:
    static constexpr int none = -1;

    void Started() override;
    void Step(float seconds) override;
    void Pressed(const Pointer&) override;
    void Released(const Pointer&) override {}

    Ref<Object> Egg_, Chick_, Spoon_, Halo_;   // Spoon_ is the parent of the others. Halo_ is visible while the player holds the egg
    Ref<Trail> Trail_;
    int mFinger = none;                        // number of the finger that carries the egg; other fingers may rest on the screen
    DESCRIBED(CircleSpriteDrag);
};

// An enemy in the game Dexterity: a pigeon that mustn't touch the player's egg. The pigeon flies straight ahead, and bounces off the
// board's edges.
class CircleSpriteEnemy : public Component {
public:
    void SetSpeed(Vector2 speed) { mSpeed = speed; }           // in board units per second; while the pigeon rests, it doesn't move
    void SetResting(bool rests) { mIsResting = rests; }
    Vector2 Position() const;
    bool IsNearEgg = false;

private:
    void Step(float seconds) override;
    Vector2 mSpeed;
    bool mIsResting = true;
    DESCRIBED(CircleSpriteEnemy);
};

class Dexterity : public MinigameWithLevels<MinigamesSettingsDexterity> {
    std::string Instruction() const override { return "Avoid the enemies! Mind the egg."; }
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
    DESCRIBED(Dexterity);
};
