// "Knock, knock!" A door is stuck, and behind it somebody waits for us. Its knockers want to be knocked in turn, until it flies open.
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
    void GiveTurn(std::size_t number);
    void Smash();

    Ref<CircleSpriteTap> CircleSpriteTapLeft_, CircleSpriteTapCenter_, CircleSpriteTapRight_;
    Ref<TapIcon> TapIcon_;
    Ref<Object> SucessDecalTemplate_, Friend_; // who waits behind the door
    List<std::string> Knocks_, Friends_;       // what knocking sounds like; who it may be
    StrengthData mData;
    std::vector<Knocker> mKnockers;
    std::size_t mTurn = 0;
    int mTaps = 0;
    float mTime = 0;
    DESCRIBED(Strength);
};
