// "Wave back!" Somebody looks out of a window, before a blue circle, and waves. Who waves back is waved at from the next one; who knocks
// at shut windows loses a point.
#pragma once
#include "game/minigames/skill/MinigamesBase.h"
#include "game/minigames/skill/MinigamesSettings.h"

class CircleSpriteTap;

class Speed : public MinigamesBase {
public:
    void SetUp(const MinigamesSettingsBase&, int action) override;

private:
    void InitializeMinigame() override;
    void OnClickCircle(Ref<CircleSpriteTap>);
    void OnClickWrong();
    void LightNext();
    Ref<CircleSpriteTap> Next();

    Ref<Object> CircleSpriteTapTemplate_, SucessDecalTemplate_;
    List<std::string> Neighbours_, Greetings_; // who looks out, and what one calls to them
    SpeedData mData;
    std::vector<Ref<CircleSpriteTap>> mCircles, mBag;          // the upper row first, then the lower; the bag has those that are to come
    std::size_t mListIndex = 0;
    int mHits = 0;
    DESCRIBED(Speed);
};
