#include "game/NAS_PickACard/View/Popups/ResultPopups.h"
#include "engine/core/Describe.h"
#include "engine/screen/Label.h"
#include "game/Localisation/LocalizedLabel.h"
#include "game/NAS_PickACard/GamePlay/VARORAEventManager.h"
#include "game/audio/QuenorSpecificAudio.h"
#include "game/kernel/ListExtensions.h"
#include "game/onboarding/flags/OnBoardingManagerPAC.h"

namespace Tarnwick::NASPickACard::View {

using GamePlay::VARORAEventManager;

DESCRIBE(ResultPopup, BASE(UIPopupBase))
DESCRIBE(VARORAEventSuccessPopup, BASE(ResultPopup), MEMBER(ObjectiveText_), MEMBER(ChapterCompleteText_), OPERATION(OnClickContinue))
DESCRIBE(VARORAEventFailPopup, BASE(ResultPopup), REQUIRED(Message_), OPERATION(OnClickRestart), OPERATION(OnClickContinue))

// ---- closing a popup

void ResultPopup::Show() {
    if (mIsClosing) Hide();
    UIPopupBase::Show();
}

void ResultPopup::CloseAfter(const Event<>& action) {
    mIsClosing = true;
    action();
    start(HideSoon());
}

// Hides the popup in the next frame. If a comic follows, it appears in that frame. If the encounter starts again, this takes a moment.
Routine ResultPopup::HideSoon() {
    auto isRestarting = [] {
        auto encounter = VARORAEventManager::Get();
        return encounter && encounter->CurrentState() == GamePlay::VARORAManagerStates::RestartEvent;
    };
    while (isRestarting()) co_await nextFrame();
    co_await nextFrame();
    if (mIsClosing) Hide();
}

// The comic hides the view, which ends HideSoon().
void ResultPopup::Disabled() { if (mIsClosing) Hide(); }

void ResultPopup::Hide() {
    mIsClosing = false;
    UIPopupBase::Hide();
}

// ---- the popup after a win

void VARORAEventSuccessPopup::Show() {
    ++mTimesShown;
    ResultPopup::Show();
    if (auto audio = GameAudio()) audio->InterruptWithSFX(GameSFX::SFX::SFX_UI_Event_Success); // the music is silent during the fanfare
}

void VARORAEventSuccessPopup::SetObjectiveText(const std::string& text) { ObjectiveText_->text = text; }
void VARORAEventSuccessPopup::SetChapterText(const std::string& text) { ChapterCompleteText_->text = text; }

Routine VARORAEventSuccessPopup::CloseLater(float delay, int showing) {
    co_await seconds(delay);
    if (showing == mTimesShown) OnClickContinue();
}

void VARORAEventSuccessPopup::OnClickContinue() {
    if (!IsOpen()) return;
    CloseAfter(OnPressOption01Action);
    auto audio = GameAudio();
    if (audio && IsOnboardingDone(OnBoardingEventUniqueId::FrontendMap)) audio->PlayTraversalMusic(false);
}

// ---- the popup after a loss

void VARORAEventFailPopup::Show() {
    constexpr int adviceVersions = 2, comfortingTexts = 5;     // numbers of texts: NEARLY_PAIR_1 and _2, NEARLY_1 to NEARLY_5
    bool isAdvice = !mAdvice.empty();
    std::vector<std::string> keys;
    for (int i = 1; i <= (isAdvice ? adviceVersions : comfortingTexts); ++i)
        keys.push_back((isAdvice ? mAdvice : "NEARLY") + "_" + std::to_string(i));
    Message_->SetText(keys[FreshLine(keys)]);
    ResultPopup::Show();
    PlayFX(GameSFX::SFX::SFX_UI_Event_Fail);
}

void VARORAEventFailPopup::OnClickRestart() {
    if (IsOpen()) CloseAfter(OnPressOption01Action);
}

void VARORAEventFailPopup::OnClickContinue() {
    if (!IsOpen()) return;
    CloseAfter(OnPressOption02Action);
    if (auto audio = GameAudio()) audio->PlayNewsLetterMusic();
}

}
