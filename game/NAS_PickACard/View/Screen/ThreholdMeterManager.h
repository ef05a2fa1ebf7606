// The bar at the top of an encounter's screen. The left side shows the hero, the action and its power; the right side shows the target.
// Each side unfolds when it has something to show.
#pragma once
#include "game/NAS_PickACard/GamePlay/INASPickACardScreen.h"
#include "game/content/CachedResourceGameObject.h"
#include "game/onboarding/Guide/Pointing.h"

namespace engine { class Image; class Label; class LayoutElement; }
class UITweenGroupBase;
class IVelmoUITweenBase;

namespace Tarnwick::NASPickACard::View {

class ActionSpecificImage;

// Shows how strong the sentence is so far. The bar moves to the new value, and its colour shows if the action is stronger or weaker than
// usual.
class HeroPowerBarManager : public Component {
public:
    enum PowerBarState { Normal, PoweredUp, PoweredDown };
    void UpdateBarPosition(float normalisedPos, int cardsSelected);
    void ChangePowerBarColour(PowerBarState);
    void SetPowerBarState(bool isShown) { PowerBar_->setActive(isShown); }
    void ResetPowerBar();
    void SetNeededPower(std::optional<float> normalisedPos);
    float Position() const { return mTarget; }
    Ref<Object> PowerBar() const { return PowerBar_; }

private:
    void Step(float seconds) override;
    Ref<Image> HeroPowerFillSprite_;
    Ref<Object> PowerBar_;
    Ref<Object> PowerIcon_, WeakenedIcon_;     // beside the bar: WeakenedIcon_ for a weakened action, PowerIcon_ for all others
    Ref<Object> NeededStar_, ReachedStar_;     // on the bar, at the needed power; ReachedStar_ appears when the power is reached
    Colour PowerBarNormalColour_, PowerBarBuffColour_, PowerBarDebuffColour_;
    float Duration_ = 0.5f;                    // seconds, for movements and changes of colour
    float mFrom = 0, mTarget = 0, mMoveProgress = 1, mNeededPower = 0;
    Colour mColourFrom, mColour;
    float mColourProgress = 1;
    DESCRIBED(HeroPowerBarManager);
};

class ThreholdBarLayoutHandler : public Component {
public:
    void SetSectionsFolded();                  // folds both sides immediately, without an animation
    void SetLeftSectionFoldedAnimated(bool isFolded) { Fold(LeftFoldableLayout_, isFolded ? LeftFoldMin_ : LeftFoldMax_); }
    void SetRightSectionFoldedAnimated(bool isFolded) { Fold(RightFoldableLayout_, isFolded ? RightFoldMin_ : RightFoldMax_); }

private:
    void Fold(Ref<LayoutElement>, int width);
    Ref<LayoutElement> LeftFoldableLayout_, RightFoldableLayout_;
    int LeftFoldMin_ = 0, LeftFoldMax_ = 0, RightFoldMin_ = 0, RightFoldMax_ = 0;
    DESCRIBED(ThreholdBarLayoutHandler);
};

// Shows health as a ring around a portrait, with a heart that moves along the ring and stays upright.
class ThreholdMeaterCustomHealthIcon : public Component {
public:
    void SetHealth(float fillAmount01);
    float Health() const;

private:
    Ref<Image> Fill_;
    Ref<Object> Dial_, HeartIcon_;
    DESCRIBED(ThreholdMeaterCustomHealthIcon);
};

class ThreholdMeterManager : public Component, public IThreholdMeterManagerV2 {
public:
    static constexpr auto HeroIconsPath = "Prefabs/UI/PickACard/Icons/HeroIcons/";
    static constexpr auto TargetIconsPath = "Prefabs/UI/PickACard/Icons/TargetIcons/";

    void Reset() override;
    void Show() override;
    void Hide() override;
    void ShowAnimated(Action onFinishShow) override;
    void HideAnimated(Action onFinishHide) override;

    void SetHeroPowerPercentage(float percentage01, int adverbsSelected) override;
    void TurnOnHeroPowerEffect(bool isPowerUp) override;
    void TurnOffHeroPowerEffect() override;
    void SetHeroHealth(float health01) override { HeroHealthIconHandler_->SetHealth(health01); }
    void SetHeroHealthAnimated(float health01, float seconds) override { MoveHealth(HeroHealthIconHandler_, health01, seconds); }
    void SetHeroIconActive(QuenorHeroID) override;
    void SetHeroSecondaryText(const std::string&) override;
    void SetHeroAdjective(const std::string&) override;
    void SetAction(ActionCardType) override;
    void ClearActionCard() override;

    void SetTargetIconActive(const std::string& targetId, const std::string& targetName) override;
    void SetTargetAdjective(const std::string&) override;
    void SetTargetHealth(float health01) override { TargetHealthIconHander_->SetHealth(health01); }
    void SetTargetHealthAnimated(float health01, float seconds) override { MoveHealth(TargetHealthIconHander_, health01, seconds); }
    void ResetTarget() override;

    void SetActiveOnBoardingArrows(bool) override;
    void SetObjectiveText(const std::string&) override;
    void SetPowerNeeded(std::optional<float> percentage01) override { HeroPowerBarManager_->SetNeededPower(percentage01); }

private:
    void MoveHealth(Ref<ThreholdMeaterCustomHealthIcon>, float health01, float seconds);
    void OpenHeroSection();
    void EmptyTarget();
    CachedResourceGameObject<QuenorHeroID>& HeroIcons();
    CachedResourceGameObject<std::string>& TargetIcons();

    Ref<Object> RootOfHeroIcons_, RootOfTargetIcons_, Root_;
    Ref<Label> ObjectiveText_, HeroAdjective_, HeroSecondaryText_, TargetAdjective_, TargetName_;
    Ref<ThreholdMeaterCustomHealthIcon> HeroHealthIconHandler_, TargetHealthIconHander_;
    Ref<UITweenGroupBase> HeroPowerChangeEffect_, TargetAdjectiveEffect_;
    Ref<HeroPowerBarManager> HeroPowerBarManager_;
    Ref<ThreholdBarLayoutHandler> LayoutHandler_;
    Ref<IVelmoUITweenBase> AnimatorRef_;        // moves the whole meter; isn't a child of Root_, so it also runs while Root_ is hidden
    List<Ref<ActionSpecificImage>> ActionSpecificImages_;

    Hint mHint;
    std::optional<CachedResourceGameObject<QuenorHeroID>> mHeroIcons;
    std::optional<CachedResourceGameObject<std::string>> mTargetIcons;
    HeroPowerBarManager::PowerBarState mPowerBarState{};       // the state whose sound is playing; Normal has no sound
    DESCRIBED(ThreholdMeterManager);
};

}
