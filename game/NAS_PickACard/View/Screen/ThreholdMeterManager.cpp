#include "game/NAS_PickACard/View/Screen/ThreholdMeterManager.h"
#include "engine/core/Describe.h"
#include "engine/screen/Image.h"
#include "engine/screen/Label.h"
#include "engine/screen/Layout.h"
#include "engine/screen/Tween.h"
#include "game/NAS_PickACard/View/Cards/VARORAHeroDeckCard.h"
#include "game/audio/QuenorSpecificAudio.h"
#include "game/kernel/QuenorHeroID.h"
#include "game/ui/FillCurve.h"
#include "game/ui/UITween2DGroup.h"
#include <algorithm>

namespace Tarnwick::NASPickACard::View {

DESCRIBE(HeroPowerBarManager, MEMBER(HeroPowerFillSprite_), MEMBER(PowerBar_), MEMBER(PowerIcon_), MEMBER(WeakenedIcon_),
    MEMBER(NeededStar_), MEMBER(ReachedStar_), MEMBER(PowerBarNormalColour_), MEMBER(PowerBarBuffColour_), MEMBER(PowerBarDebuffColour_),
    MEMBER(Duration_))
DESCRIBE(ThreholdBarLayoutHandler, MEMBER(LeftFoldableLayout_), MEMBER(RightFoldableLayout_), MEMBER(LeftFoldMin_), MEMBER(LeftFoldMax_),
    MEMBER(RightFoldMin_), MEMBER(RightFoldMax_))
DESCRIBE(ThreholdMeaterCustomHealthIcon, MEMBER(Fill_), MEMBER(Dial_), MEMBER(HeartIcon_))
DESCRIBE(ThreholdMeterManager, MEMBER(RootOfHeroIcons_), MEMBER(RootOfTargetIcons_), MEMBER(Root_), MEMBER(ObjectiveText_),
    MEMBER(HeroAdjective_), MEMBER(HeroSecondaryText_), MEMBER(TargetAdjective_), MEMBER(TargetName_), MEMBER(HeroHealthIconHandler_),
    MEMBER(TargetHealthIconHander_), MEMBER(HeroPowerChangeEffect_), MEMBER(TargetAdjectiveEffect_), MEMBER(HeroPowerBarManager_),
    MEMBER(LayoutHandler_), MEMBER(AnimatorRef_), MEMBER(ActionSpecificImages_))

using GameSFX::SFX;

// ---- the power bar

void HeroPowerBarManager::UpdateBarPosition(float target, int cardsSelected) {
    float now = HeroPowerFillSprite_->fill;
    if (target < now) PlayFX(SFX::SFX_UI_WordChange);
    if (target > now) {
        if (auto audio = GameAudio()) audio->SetPowerScalePitch(cardsSelected);
        PlayFX(SFX::SFX_UI_Power_Scale_Tone);
    }
    mFrom = now;
    mTarget = target;
    mMoveProgress = 0;
}

void HeroPowerBarManager::ChangePowerBarColour(PowerBarState state) {
    mColourFrom = HeroPowerFillSprite_->colour;
    mColour = state == PoweredUp ? PowerBarBuffColour_ : state == PoweredDown ? PowerBarDebuffColour_ : PowerBarNormalColour_;
    mColourProgress = 0;
    if (PowerIcon_) PowerIcon_->setActive(state != PoweredDown);
    if (WeakenedIcon_) WeakenedIcon_->setActive(state == PoweredDown);
}

void HeroPowerBarManager::SetNeededPower(std::optional<float> normalisedPos) {
    NeededStar_->setActive(normalisedPos.has_value());
    if (!normalisedPos) return;
    mNeededPower = *normalisedPos;
    Vector2 at{FillCurve::LogarithmicFill(mNeededPower), 0.5f};
    NeededStar_->transform.setAnchorMin(at);
    NeededStar_->transform.setAnchorMax(at);
}

void HeroPowerBarManager::ResetPowerBar() {
    SetNeededPower({});
    mFrom = mTarget = 0;
    mMoveProgress = mColourProgress = 1;
    HeroPowerFillSprite_->fill = 0;
    HeroPowerFillSprite_->colour = mColour = PowerBarNormalColour_;
    SetPowerBarState(false);
}

void HeroPowerBarManager::Step(float seconds) {
    auto advance = [&](float& part) { return part = std::min(part + seconds / std::max(Duration_, 0.01f), 1.f); };
    if (mMoveProgress < 1) HeroPowerFillSprite_->fill = std::clamp(mix(mFrom, mTarget, advance(mMoveProgress)), 0.f, 1.f);
    if (mColourProgress < 1) HeroPowerFillSprite_->colour = mix(mColourFrom, mColour, advance(mColourProgress));
    ReachedStar_->setActive(mMoveProgress >= 1 && mTarget >= mNeededPower);
}

// ---- the two sides of the meter

void ThreholdBarLayoutHandler::SetSectionsFolded() {
    for (auto& side : {LeftFoldableLayout_, RightFoldableLayout_}) stopTweens(&side->object());
    LeftFoldableLayout_->leastWidth = float(LeftFoldMin_);
    RightFoldableLayout_->leastWidth = float(RightFoldMin_);
}

void ThreholdBarLayoutHandler::Fold(Ref<LayoutElement> side, int width) {
    stopTweens(&side->object());
    tween(&side->object(), side->leastWidth, float(width), {.seconds = 0.1f, .ease = Ease::OutExpo},
        [side](float w) { side->leastWidth = w; });
}

void ThreholdMeaterCustomHealthIcon::SetHealth(float fillAmount01) {
    Fill_->fill = std::clamp(fillAmount01, 0.f, 1.f);
    float angle = Fill_->fill * 360;
    Dial_->transform.setRotation(Quaternion::euler({0, 0, angle}));
    HeartIcon_->transform.setRotation(Quaternion::euler({0, 0, -angle}));
}

float ThreholdMeaterCustomHealthIcon::Health() const { return Fill_->fill; }

void ThreholdMeterManager::MoveHealth(Ref<ThreholdMeaterCustomHealthIcon> dial, float health01, float seconds) {
    stopTweens(&dial->object());
    tween(&dial->object(), dial->Health(), health01, {.seconds = seconds, .ease = Ease::OutExpo},
        [dial](float health) { dial->SetHealth(health); });
}

// ---- the whole meter

// The first call removes the icons in the template, which are only examples.
CachedResourceGameObject<QuenorHeroID>& ThreholdMeterManager::HeroIcons() {
    if (!mHeroIcons) mHeroIcons.emplace(HeroIconsPath, *RootOfHeroIcons_, "HeroIcon_Error");
    return *mHeroIcons;
}
CachedResourceGameObject<std::string>& ThreholdMeterManager::TargetIcons() {
    if (!mTargetIcons) mTargetIcons.emplace(TargetIconsPath, *RootOfTargetIcons_, "Target_Error");
    return *mTargetIcons;
}

void ThreholdMeterManager::Reset() {
    HeroIcons().HideAll();
    HeroAdjective_->text = HeroSecondaryText_->text = "";
    EmptyTarget();
    LayoutHandler_->SetSectionsFolded();
    HeroPowerBarManager_->ResetPowerBar();
    TurnOffHeroPowerEffect();
    AnimatorRef_->StopAllAnimations();
    AnimatorRef_->ResetToBegining();
    for (auto& image : ActionSpecificImages_) image->SetDefault();
}

void ThreholdMeterManager::Show() {
    AnimatorRef_->ResetToEnd();
    Root_->setActive(true);
}

void ThreholdMeterManager::Hide() {
    AnimatorRef_->ResetToBegining();
    Root_->setActive(false);
}

void ThreholdMeterManager::ShowAnimated(Action onFinishShow) {
    Root_->setActive(true);
    AnimatorRef_->OnceComplete(onFinishShow);
    AnimatorRef_->AnimateForwardFromCurrentValue();
    PlayFX(SFX::SFX_UI_Threshold_Bar_Fly_In);
    onFinishShow();
}

void ThreholdMeterManager::HideAnimated(Action onFinishHide) {
    Root_->setActive(false);
    AnimatorRef_->OnceComplete(onFinishHide);
    AnimatorRef_->AnimateReverseFromCurrentValue();
}

void ThreholdMeterManager::SetActiveOnBoardingArrows(bool state) {
    mHint = state ? PointAt({.look = HeroPowerBarManager_->PowerBar()}) : nullptr;
}

void ThreholdMeterManager::SetObjectiveText(const std::string& text) { ObjectiveText_->text = text; }

// ---- the left side: the hero

void ThreholdMeterManager::SetHeroPowerPercentage(float percentage01, int adverbsSelected) {
    if (percentage01 > 0 && percentage01 != HeroPowerBarManager_->Position() && HeroPowerChangeEffect_)
        HeroPowerChangeEffect_->PlayForward();
    HeroPowerBarManager_->UpdateBarPosition(percentage01, adverbsSelected);
}

void ThreholdMeterManager::TurnOnHeroPowerEffect(bool isPowerUp) {
    auto state = isPowerUp ? HeroPowerBarManager::PoweredUp : HeroPowerBarManager::PoweredDown;
    if (mPowerBarState != state) {
        TurnOffHeroPowerEffect();
        PlayFX(isPowerUp ? SFX::SFX_UI_Card_Boosted_Loop : SFX::SFX_UI_Card_Weakened_Loop);
    }
    mPowerBarState = state;
    HeroPowerBarManager_->ChangePowerBarColour(state);
}

void ThreholdMeterManager::TurnOffHeroPowerEffect() {
    mPowerBarState = HeroPowerBarManager::Normal;
    HeroPowerBarManager_->ChangePowerBarColour(mPowerBarState);
    auto audio = GameAudio();
    if (audio) for (auto loop : {SFX::SFX_UI_Card_Boosted_Loop, SFX::SFX_UI_Card_Weakened_Loop}) audio->StopFX(loop);
}

void ThreholdMeterManager::SetHeroIconActive(QuenorHeroID hero) {
    HeroIcons().HideAll();
    if (auto icon = HeroIcons().GetGameObject(hero)) icon->setActive(true);
}

void ThreholdMeterManager::OpenHeroSection() {
    HeroPowerBarManager_->SetPowerBarState(true);
    LayoutHandler_->SetLeftSectionFoldedAnimated(false);
}

void ThreholdMeterManager::SetHeroSecondaryText(const std::string& text) {
    if (!text.empty()) OpenHeroSection();
    HeroSecondaryText_->text = text;
}

void ThreholdMeterManager::SetHeroAdjective(const std::string& text) {
    if (!text.empty()) OpenHeroSection();
    HeroAdjective_->text = text;
}

void ThreholdMeterManager::SetAction(ActionCardType action) {
    OpenHeroSection();
    for (auto& image : ActionSpecificImages_) image->OnChangeAction(action);
}

void ThreholdMeterManager::ClearActionCard() {
    SetHeroSecondaryText("");
    SetHeroAdjective("");
    LayoutHandler_->SetLeftSectionFoldedAnimated(true);
    TurnOffHeroPowerEffect();
    HeroPowerBarManager_->SetPowerBarState(false);
    for (auto& image : ActionSpecificImages_) image->SetDefault();
}

// ---- the right side: the target

void ThreholdMeterManager::SetTargetIconActive(const std::string& targetId, const std::string& targetName) {
    TargetIcons().HideAll();
    TargetHealthIconHander_->object().setActive(true);
    LayoutHandler_->SetRightSectionFoldedAnimated(false);
    if (auto icon = TargetIcons().GetGameObject(targetId)) icon->setActive(true);
    TargetName_->text = targetName;
}

void ThreholdMeterManager::SetTargetAdjective(const std::string& text) {
    bool isNew = !text.empty() && text != TargetAdjective_->text;
    LayoutHandler_->SetRightSectionFoldedAnimated(false);
    TargetAdjective_->text = text;
    if (isNew && TargetAdjectiveEffect_) TargetAdjectiveEffect_->PlayForward();
}

void ThreholdMeterManager::ResetTarget() {
    LayoutHandler_->SetRightSectionFoldedAnimated(true);
    EmptyTarget();
}

void ThreholdMeterManager::EmptyTarget() {
    TargetIcons().HideAll();
    // Hides the health ring: an empty ring would look like a target without health
    TargetHealthIconHander_->object().setActive(false);
    TargetAdjective_->text = TargetName_->text = "";
    SetTargetHealth(0);
}

}
