// The two screens of a card run: one for the way between encounters, and one for encounters. The rules of encounters use the second screen
// through its interface INASPickACardScreen.
#pragma once
#include "game/NAS_PickACard/GamePlay/INASPickACardScreen.h"
#include "game/ui/UIScreenBase.h"

namespace Tarnwick::NASPickACard::View {

class RunScreen : public UIOverlayScreenBase {
public:
    void Back() override;                      // returns to the map; asks first, because the run would be lost

private:
    void GiveUp();
    DESCRIBED(RunScreen);
};

class PACTraversalDefaultScreen : public RunScreen {
public:
    EnumName GetScreenId() const override;
    DESCRIBED(PACTraversalDefaultScreen);
};

class UINASPickACardScreen : public RunScreen, public INASPickACardScreen {
public:
    EnumName GetScreenId() const override;
    void Construct(Ref<UIViewBase> viewBaseContainer) override;

    INASHandOfCard& HandOfCards() override { return *HandOfCardHandler_; }
    IThreholdMeterManagerV2& ThresholdMeter() override { return *NASThresholdMeterHandler_; }
    INASChainCard& ChainCard() override { return *ChainCardHandler_; }
    INASSentenceBuilder& SentenceBuilder() override { return *SentenceBuilder_; }
    IVARORAPlayButton& PlayButtonHandler() override { return *PlayButton_; }
    IVARORAHandGuide& HandGuide() override { return *DirectionArrows_; }
    void RestScreen() override;

private:
    void LateStep(float seconds) override;
    Ref<Object> Goal_;                         // the ribbon with the encounter's goal
    Ref<INASHandOfCard> HandOfCardHandler_;
    Ref<IThreholdMeterManagerV2> NASThresholdMeterHandler_;
    Ref<INASChainCard> ChainCardHandler_;
    Ref<INASSentenceBuilder> SentenceBuilder_;
    Ref<IVARORAHandGuide> DirectionArrows_;
    Ref<IVARORAPlayButton> PlayButton_;
    DESCRIBED(UINASPickACardScreen);
};

}
