#include "game/frontend/IntroScenes.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/screen/Animator.h"
#include "engine/system/Preferences.h"
#include "game/kernel/IAnalytics.h"
#include "game/kernel/VelmoSceneManager.h"

DESCRIBE(OnFinishLogoIntroAnimationState, MEMBER(State_))
DESCRIBE(IntroVideoController, MEMBER(SkipTime_), MEMBER(SkipButton_), OPERATION(OnClickSkip))

void OnFinishLogoIntroAnimationState::Created() {
    object().get<Animator>()->OnStateEntered.add(this, &OnFinishLogoIntroAnimationState::Entered);
}

// If the logo has no animation, its scene ends immediately, because start-up waits for this end.
void OnFinishLogoIntroAnimationState::Started() { if (!object().get<Animator>()->controller) Entered(State_, 0); }

void OnFinishLogoIntroAnimationState::Entered(std::string name, float) {
    if (name != State_) return;
    if (auto manager = VelmoSceneManager::Get()) manager->IntroAnimFinished();
}

void IntroVideoController::Created() { object().get<Animator>()->OnStateEnded.add(this, &IntroVideoController::EndReached); }

void IntroVideoController::Started() {
    preferences().set("FirstPlayThrough", 0);
    guarded("preferences", [] { preferences().save(); });
    ReportEvent("FTUE_intro_video");
    if (!object().get<Animator>()->controller) EndReached({}); // without a film, ends the scene immediately, because start-up waits for it
}

void IntroVideoController::Step(float seconds) {
    if (timeDisplaySkipButton < SkipTime_) timeDisplaySkipButton += seconds;
    else SkipButton_->setActive(true);
}

void IntroVideoController::EndReached(std::string) { if (auto manager = VelmoSceneManager::Get()) manager->IntroVideoCompleted(); }

void IntroVideoController::OnClickSkip() {
    if (auto manager = VelmoSceneManager::Get()) manager->IntroVideoCompleted();
    ReportEvent("Intro_video_skipped");
}
