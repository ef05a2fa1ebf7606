// The small parts of an encounter's screen: the sentence, the Play button, the THEN card ("and then...", which adds a second sentence to
// the round), and the arrows beside a hand that is wider than the screen.
#pragma once
#include "game/Game.h"
#include "game/NAS_PickACard/GamePlay/INASPickACardScreen.h"
#include "game/onboarding/Guide/Pointing.h"

namespace engine { class Button; class Image; class Label; }
class Fidget;
class IVelmoUITweenBase;

namespace Tarnwick::NASPickACard::View {

// Highlights the verb, the adjectives and names of the targets, and the adverbs, with one colour for each kind of word. All other words are
// smaller.
class VARORASentenceBuilder : public Component, public INASSentenceBuilder {
public:
    void SetPrimaryText(const std::string&) override;
    void SetAdverbs(const std::string&) override;
    void SetActivePrimaryText(bool state) override { PrimaryGm_->setActive(state); }
    void Reset() override;

private:
    Ref<Object> PrimaryGm_;
    Ref<Label> PrimaryText_;
    std::string mPrimaryMarkup;                // the sentence without adverbs, as PrimaryText_ shows it
    DESCRIBED(VARORASentenceBuilder);
};

class VARORAPlayButton : public Component, public IVARORAPlayButton {
public:
    Event<>& OnUserPressPlayAction() override { return mOnPlay; }
    void OnClickButton();                      // called by its button
    void SetInteractable(bool) override;       // the first time after the map's tutorial, a pointing hand shows where the button is
    void SetEnableArrow(bool) override;
    void Show() override;
    void Hide() override;
    void Reset() override { Hide(); }
    // If `enable` is true, the button pulses after 5 seconds, for players who hesitate
    void IntroPulseAnimation(bool enable) override { isIntroPulseOn = enable; }

private:
    void Step(float seconds) override;
    Ref<Button> Button_;
    Ref<Fidget> Pulse_;
    Ref<IVelmoUITweenBase> PositionTweener_;
    Event<> mOnPlay;
    bool isIntroPulseOn = false;
    float delayTime = 0;
    Hint mHint;
    DESCRIBED(VARORAPlayButton);
};

// The THEN card, which dissolves when it is tapped.
class NASChainCardUI : public Component, public INASChainCard {
public:
    Event<>& OnUserPressChainButton() override { return mOnPress; }
    void OnClickCard();                        // called by its button
    bool IsInteractable() const override { return mIsInteractable; }
    void SetInteractable(bool) override;
    void Show() override;
    void Hide() override;
    void Reset() override;
    void SetActiveOnBoardingArrow(bool) override;

private:
    Routine DissolveCard();
    void SetDissolved(float part);
    Ref<Button> ButtonRef_;
    Ref<Image> Image_;                         // its material has the dissolve effect
    Ref<IVelmoUITweenBase> Tweener_;
    float DissolveTime_ = 0.6f;
    Event<> mOnPress;
    bool mIsInteractable = false, mShowningOnScreen = false;
    Hint mHint;
    DESCRIBED(NASChainCardUI);
};

class VARORAHandGuide : public Component, public IVARORAHandGuide {
public:
    void SetArrowsActive(bool) override;
    void ChangeArrowSystemState(ArrowSystemStates) override;
    ArrowSystemStates GetArrowSystemState() const override { return CurrentArrowSystemState; }

private:
    void ShowArrows();
    Ref<Object> LeftArrow_, RightArrow_;
    ArrowSystemStates CurrentArrowSystemState{};
    bool IsArrowsSystemActive = false;
    DESCRIBED(VARORAHandGuide);
};

}
