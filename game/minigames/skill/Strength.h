// "Knock, knock!" A door is stuck, and a friend waits behind it. The player taps the door's knockers in turn until the door flies open.
#pragma once
#include "game/minigames/skill/MinigamesBase.h"
#include "game/minigames/skill/MinigamesSettings.h"

class CircleSpriteTap;
class TapIcon;

class Strength : public MinigamesBase {
public:
    void SetUp(const MinigamesSettingsBase&, int action) override;

private:
    struct Knocker { Ref<CircleSpriteTap> circle; Vector2 start; };

    void InitializeMinigame() override;
    void Step(float seconds) override;
    void OnClickCircle(Ref<CircleSpriteTap>);
    void EnableKnocker(std::size_t number);
    void OpenDoorFurther();

    Ref<CircleSpriteTap> CircleSpriteTapLeft_, CircleSpriteTapCenter_, CircleSpriteTapRight_;
    Ref<TapIcon> TapIcon_;
    Ref<Object> SucessDecalTemplate_, Friend_; // Friend_ waits behind the door
    List<std::string> Knocks_, Friends_;       // Knocks_: sound words for the knocks; Friends_: figures that may wait behind the door
    StrengthData mData;
    std::vector<Knocker> mKnockers;
    std::size_t mTurn = 0;
    int mTaps = 0;
    float mTime = 0;
    DESCRIBED(Strength);
};
