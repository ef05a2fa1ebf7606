#include "game/frontend/story/FrontEndLandingScreen.h"
#include "engine/core/Describe.h"
#include "engine/screen/Button.h"
#include "engine/screen/Image.h"
#include "engine/screen/Label.h"
#include "engine/screen/Puppet.h"
#include "engine/screen/Tween.h"
#include "game/MissionsEngine/UserSaveDataManager.h"
#include "game/NAS_PickACard/Controller/PickACardPlayerSaveDataManager.h"
#include "game/audio/QuenorSpecificAudio.h"
#include "game/frontend/hub/OpenOtherModes.h"
#include "game/frontend/story/FrontEndIssueSelectScreen.h"
#include "game/frontend/story/StoryStart.h"
#include "game/kernel/IAnalytics.h"
#include "game/kernel/LoadingScreen.h"
#include "game/kernel/QuenorHeroID.h"
#include "game/ui/UIWidgetCollection.h"
#include <algorithm>
#include <cmath>

DESCRIBE(FrontEndLandingWorldSpaceCharactor)
DESCRIBE(LogoAnimation, MEMBER(AnimatedCharactors_))
DESCRIBE(FrontEndLandingScreen, BASE(HubScreen), REQUIRED(ButtonStartStory), REQUIRED(ButtonMenu), REQUIRED(ButtonNewsStory),
    REQUIRED(StartText), REQUIRED(StartPicture), REQUIRED(Hero), REQUIRED(Stage), OPERATION(OnClickStartStory), OPERATION(OnClickMenu),
    OPERATION(OnClickViewHub), OPERATION(OnPressParentsCornerButton))

using enum CharactorAnimationState;

// ---- one of the paper heroes

void FrontEndLandingWorldSpaceCharactor::ResetMe() {
    auto puppet = object().findBelow<Puppet>(Find::All);
    if (!std::exchange(mHasScenePose, true)) {
        mPosition = transform().position();
        mPose = puppet->pose;
        mIsMirrored = puppet->isMirrored;
    }
    stopTweens(&object());
    CurrentState = Off;
    object().setActive(false);
}

void FrontEndLandingWorldSpaceCharactor::Run(bool isEntering, float delay, std::function<void()> then) {
    constexpr float offscreenDistance = 1500, seconds = 0.5f;
    Vector3 outside = mPosition;
    outside.x = std::copysign(offscreenDistance, mPosition.x);
    auto puppet = object().findBelow<Puppet>(Find::All);
    bool isFromLeft = mPosition.x < 0;
    auto from = isEntering ? outside : transform().position(), to = isEntering ? mPosition : outside;
    transform().setPosition(from);
    object().setActive(true);                  // also enables MirrorLook, which sets the pose: so change the pose afterwards
    puppet->pose = "Run";
    puppet->isMirrored = isFromLeft != isEntering;
    Ref<Object> self = &object();
    tween(self, from, to, {.seconds = seconds, .delay = delay, .ease = isEntering ? Ease::OutQuad : Ease::InQuad},
        [self](const Vector3& at) { self->transform.setPosition(at); }, std::move(then));
}

void FrontEndLandingWorldSpaceCharactor::Enter(float delay) {
    CurrentState = AnimateIn;
    Run(true, delay, [this] {
        auto puppet = object().findBelow<Puppet>(Find::All);
        puppet->pose = mPose;
        puppet->isMirrored = mIsMirrored;
        CurrentState = idle;
    });
}

void FrontEndLandingWorldSpaceCharactor::Leave() {
    stopTweens(&object());
    CurrentState = AnimateOut;
    Run(false, 0, [this] { OnFinishedAnimation(); });
}

void FrontEndLandingWorldSpaceCharactor::OnFinishedAnimation() {
    CurrentState = Finished;
    if (mHandler) mHandler->OnFinishAnimateOut();
}

// ---- the group of all paper heroes

void LogoAnimation::ResetMe() {
    ReportScreen("QuenorTaldrin_StartScreen", ScreenClass::Startup);
    mOnFinishAnimateOutAction = {};
    mStartMethod = false;
    for (auto& each : AnimatedCharactors_) {
        each->InjectHandlerDependancy(this);
        each->ResetMe();
    }
}

void LogoAnimation::Step(float) {
    if (!mStartMethod || LoadingScreen::IsCovering()) return;
    mStartMethod = false;
    float delay = 1;                           // seconds until the first hero appears
    for (auto& each : AnimatedCharactors_) each->Enter(std::exchange(delay, delay + 0.15f));
}

void LogoAnimation::StartAnimationOutro(Action onFinish) {
    mStartMethod = false;
    mOnFinishAnimateOutAction = std::move(onFinish);
    if (AnimatedCharactors_.empty()) return OnFinishAnimateOut();
    for (auto& each : AnimatedCharactors_) each->Leave();
}

void LogoAnimation::OnFinishAnimateOut() {
    if (std::ranges::all_of(AnimatedCharactors_, [](auto& each) { return each->CurrentState == Finished; }))
        std::exchange(mOnFinishAnimateOutAction, {})();
}

// ---- the page

void FrontEndLandingScreen::Show() {
    HubScreen::Show();
    SetActiveButtons(true);
    if (auto audio = GameAudio()) audio->PlayMenuMusic();
    auto nextPart = SuggestedPart();
    StartText->text = nextPart ? "Go on" : "New story";
    StartPicture->drawing = engine::Drawing::load(nextPart ? "UI/Icons/GoOn" : "UI/Icons/Storybook");
    auto player = Quenor_2_0::PlayerData::Controller::PickACardPlayerSaveDataManager::Get();
    Hero->figure = nextPart ? nextPart->hero : std::string(nameOf(player->HeroForNewStory()));
    Stage->ResetMe();
    Stage->EnabelAnimationIntro();
    if (auto banner = EventBanner()) start(banner->ShowIEnu());
}

void FrontEndLandingScreen::Hide() {
    HubScreen::Hide();
    if (auto banner = EventBanner()) banner->Hide();
}

Ref<UIWidgetBase> FrontEndLandingScreen::EventBanner() const {
    auto view = mViewBaseContainer.as<UIOverlayViewBase>();
    return view ? view->WidgetsCollection().GetWidget(Widgets::FrontEndEventBannerWidget) : nullptr;
}

// The buttons are disabled after a press, so that only the first press counts.
void FrontEndLandingScreen::SetActiveButtons(bool areActive) {
    for (auto& button : {ButtonStartStory, ButtonMenu, ButtonNewsStory}) button->isInteractable = areActive;
}

void FrontEndLandingScreen::OnClickStartStory() {
    SetActiveButtons(false);
    ExecuteStartButtonActions();
    ReportScreen("MainMenu_Start", ScreenClass::Menus);
}

// Continues the saved story. If there is no saved story, opens the page on which the player chooses a story. If the game suggests an act
// there, its hero and series are already chosen.
void FrontEndLandingScreen::ExecuteStartButtonActions() {
    auto saves = UserSaveDataManager::Get();
    if (!saves->IsNewGame()) return saves->ContinueGame();
    auto stories = mViewBaseContainer->GetScreen(FrontEndUIViewScreens::IssueSelectScreen).as<FrontEndIssueSelectScreen>();
    if (auto nextPart = SuggestedPart(); nextPart && stories) stories->PreSetUp(nextPart->hero, nextPart->series);
    ShowPage(FrontEndUIViewScreens::IssueSelectScreen);
}

void FrontEndLandingScreen::OnClickMenu() {
    SetActiveButtons(false);
    ShowPage(FrontEndUIViewScreens::StartStoryScreen);
    ReportScreen("MainMenu_Menu", ScreenClass::Menus);
}

void FrontEndLandingScreen::OnClickViewHub() {
    if (CanRenderNewsUI()) SetActiveButtons(false);
    OpenNews();
}

void FrontEndLandingScreen::OnPressParentsCornerButton() {
    AskForGrownUp(Action(this, [] { ShowParentsCorner(); }));
    ReportEvent("GUC_Screen");
    ReportScreen("GUC", ScreenClass::GUC);
}
