#include "game/NAS_PickACard/View/Screen/SentenceParts.h"
#include "engine/core/Describe.h"
#include "engine/screen/Button.h"
#include "engine/screen/Image.h"
#include "engine/screen/Label.h"
#include "game/audio/GameSFX.h"
#include "game/onboarding/flags/OnBoardingManagerPAC.h"
#include "game/ui/Fidget.h"
#include "game/ui/VelmoUITweenBase.h"
#include <algorithm>
#include <sstream>

namespace Tarnwick::NASPickACard::View {

DESCRIBE(VARORASentenceBuilder, MEMBER(PrimaryGm_), MEMBER(PrimaryText_))
DESCRIBE(VARORAPlayButton, MEMBER(Button_), MEMBER(Pulse_), MEMBER(PositionTweener_), OPERATION(OnClickButton))
DESCRIBE(NASChainCardUI, MEMBER(ButtonRef_), MEMBER(Image_), MEMBER(Tweener_), MEMBER(DissolveTime_), OPERATION(OnClickCard))
DESCRIBE(VARORAHandGuide, MEMBER(LeftArrow_), MEMBER(RightArrow_))

using GameSFX::SFX;

// ---- the sentence

// `text` is a sentence such as "I WILL Throw THE wobbly cake AT THE sleepy thief". The third word is the verb. After "THE" comes a target's
// adjective, and then its name. All other words are in capitals.
void VARORASentenceBuilder::SetPrimaryText(const std::string& text) {
    // Players who can't tell red from green can tell these colours apart, too.
    constexpr auto verb = "rust", adjective = "plum", noun = "#0b5563";
    std::istringstream words(text);
    std::string markup, previousWord;
    int count = 0;
    for (std::string word; words >> word; previousWord = word, ++count) {
        bool isVerb = count == 2;              // the third word, after "I WILL"
        bool isFixed = !isVerb && std::ranges::none_of(word, [](char c) { return c >= 'a' && c <= 'z'; });
        auto colour = isVerb ? verb : previousWord == "THE" ? adjective : noun;
        if (!markup.empty()) markup += ' ';
        markup += isFixed ? "<size=80%>" + word + "</size>" : "<b><color=" + std::string(colour) + ">" + word + "</color></b>";
    }
    PrimaryText_->text = mPrimaryMarkup = markup;
}

// Adverbs have the colour of the words on their cards.
void VARORASentenceBuilder::SetAdverbs(const std::string& adverbs) {
    PrimaryText_->text = mPrimaryMarkup + (adverbs.empty() ? "" : " <b><color=ink>" + adverbs + "</color></b>");
}

void VARORASentenceBuilder::Reset() {
    SetActivePrimaryText(true);
    SetPrimaryText("...");
}

// ---- the Play button

void VARORAPlayButton::OnClickButton() {
    SetEnableArrow(false);
    isIntroPulseOn = false;
    PlayFX(SFX::SFX_UI_Play_Cards);
    mOnPlay();
}

void VARORAPlayButton::SetInteractable(bool state) {
    using enum OnBoardingEventUniqueId;
    if (state && !std::exchange(Button_->isInteractable, state)) PlayFX(GameSFX::SFX::BUTTON_APPEAR);
    Button_->isInteractable = state;
    if (!state) return SetEnableArrow(false);
    if (!IsOnboardingDone(FrontendMap) || IsOnboardingDone(IntroEventPlayCard)) return;
    SetEnableArrow(true);
    MarkOnboardingDone(IntroEventPlayCard);
}

void VARORAPlayButton::SetEnableArrow(bool state) { mHint = state ? PointAt({.tap = &Button_->object()}) : nullptr; }

void VARORAPlayButton::Show() {
    PositionTweener_->AnimateForwardWithInspectorValues();
    SetInteractable(false);
}

void VARORAPlayButton::Hide() {
    PositionTweener_->StopAllAnimations();
    PositionTweener_->ResetToBegining();
}

void VARORAPlayButton::Step(float seconds) {
    delayTime = isIntroPulseOn ? delayTime + seconds : 0;
    Pulse_->setEnabled(delayTime > 5);
}

// ---- the THEN card

void NASChainCardUI::OnClickCard() {
    if (!mOnPress.hasListeners()) return;
    PlayFX(SFX::SFX_UI_ButtonSmall);
    mOnPress();
    start(DissolveCard());
}

Routine NASChainCardUI::DissolveCard() {
    SetActiveOnBoardingArrow(false);
    float elapsed = 0;
    while (elapsed < DissolveTime_) {
        SetDissolved(elapsed / DissolveTime_);
        elapsed += clock().frameSeconds();
        co_await nextFrame();
    }
    Reset();
}

void NASChainCardUI::SetDissolved(float part) { if (Image_->material) Image_->material->set("_Amount", part); }

void NASChainCardUI::SetInteractable(bool state) {
    mIsInteractable = state;
    ButtonRef_->isInteractable = state;
    state ? Show() : Hide();
}

void NASChainCardUI::Show() {
    if (mShowningOnScreen) return;
    SetDissolved(0);
    Tweener_->AnimateForwardWithInspectorValues();
    mShowningOnScreen = true;
}

void NASChainCardUI::Hide() {
    if (!mShowningOnScreen) return;
    Tweener_->AnimateReverseWithInspectorValues();
    mShowningOnScreen = false;
    SetActiveOnBoardingArrow(false);
}

void NASChainCardUI::Reset() {
    SetDissolved(0);
    mShowningOnScreen = false;
    Tweener_->StopAllAnimations();
    Tweener_->ResetToBegining();
    SetActiveOnBoardingArrow(false);
}

void NASChainCardUI::SetActiveOnBoardingArrow(bool state) { mHint = state ? PointAt({.tap = &object()}) : nullptr; }

// ---- the arrows beside the hand

void VARORAHandGuide::ShowArrows() {
    LeftArrow_->setActive(IsArrowsSystemActive && CurrentArrowSystemState == ArrowSystemStates::Left);
    RightArrow_->setActive(IsArrowsSystemActive && CurrentArrowSystemState == ArrowSystemStates::Right);
}

void VARORAHandGuide::SetArrowsActive(bool state) {
    IsArrowsSystemActive = state;
    ShowArrows();
}

void VARORAHandGuide::ChangeArrowSystemState(ArrowSystemStates state) {
    if (CurrentArrowSystemState == state) return;
    CurrentArrowSystemState = state;
    ShowArrows();
}

}
