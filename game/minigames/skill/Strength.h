// "Knock, knock!" A door is stuck, and a friend waits behind it. The player taps the door's knockers in turn until the door flies open.
#pragma once
#include "game/minigames/skill/MinigamesBase.h"

class CircleSpriteTap;

ENUM(IconState, Intact, SmashLow, SmashMedium, SmashHigh)

// A stuck door with two wings. With each IconState the door has more cracks and stands open a little further. Open() opens the door
// completely.
class TapIcon : public Component {
public:
    void ChangeState(IconState);
    void Open();
    IconState State() const { return mState; }

private:
    void Turn(float open, float seconds);      // turns both wings; `open`: 0 is shut, 1 is wide open

    Ref<Object> Left_, Right_, Cracks_;        // Left_, Right_: the wings; Cracks_: has a child for each state after Intact
    IconState mState{};
    float mOpen = 0;
    DESCRIBED(TapIcon);
};

class Strength : public MinigameWithLevels<MinigamesSettingsStrength> {
    struct Knocker { Ref<CircleSpriteTap> circle; Vector2 start; };

    std::string Instruction() const override {
        return mData.AmountCircles == 1 ? "Quickly tap the circle! Knock, knock!" : "Quickly tap the circles! Knock in turn!";
    }
    void InitializeMinigame() override;
    void Step(float seconds) override;
    void OnClickCircle(Ref<CircleSpriteTap>);
    void EnableKnocker(std::size_t number);
    void OpenDoorFurther();

    Ref<CircleSpriteTap> CircleSpriteTapLeft_, CircleSpriteTapCenter_, CircleSpriteTapRight_;
    Ref<TapIcon> TapIcon_;
    Ref<Object> SucessDecalTemplate_, Friend_; // Friend_ waits behind the door
    List<std::string> Knocks_, Friends_;       // Knocks_: sound words for the knocks; Friends_: figures that may wait behind the door
    std::vector<Knocker> mKnockers;
    std::size_t mTurn = 0;
    int mTaps = 0;
    float mTime = 0;
    DESCRIBED(Strength);
};
