#include "game/frontend/story/FrontEndLandingScreen.h"
#include "engine/core/Describe.h"
#include "engine/screen/Button.h"
#include "engine/screen/Label.h"
#include "engine/screen/Puppet.h"
#include "game/MissionsEngine/UserSaveDataManager.h"
#include "game/NAS_PickACard/Controller/PickACardPlayerSaveDataManager.h"
#include "game/audio/QuenorSpecificAudio.h"
#include "game/content/ResourceContainer.h"
#include "game/frontend/story/FrontEndIssueSelectScreen.h"
#include "game/frontend/story/LogoAnimation.h"
#include "game/frontend/story/StoryStart.h"
#include "game/kernel/IAnalytics.h"
#include "game/kernel/QuenorHeroID.h"
#include "game/ui/UIWidgetCollection.h"

DESCRIBE(FrontEndLandingScreen, BASE(HubScreen), REQUIRED(ButtonStartStory), REQUIRED(ButtonMenu), REQUIRED(ButtonNewStory),
    REQUIRED(StartText), REQUIRED(Hero), REQUIRED(Stage), MEMBER(AnsweredBy), OPERATION(OnClickStartStory), OPERATION(OnClickMenu),
    OPERATION(OnClickNewStory))

void FrontEndLandingScreen::Show() {
    HubScreen::Show();
    SetActiveButtons(true);
    if (auto audio = GameAudio()) audio->PlayMenuMusic();
    auto waiting = WaitingPart();
    StartText->text = waiting ? "Go on" : "New story";
    ButtonNewStory->object().setActive(bool(waiting));
    auto player = Quenor_2_0::PlayerData::Controller::PickACardPlayerSaveDataManager::Get();
    Hero->figure = waiting ? waiting->hero : std::string(nameOf(player->WhoBeginsAStory()));
    Stage->ResetMe();
    Stage->EnabelAnimationIntro();
    auto answer = ResourceContainer::GetSeriesByName(AnsweredBy.str());
    auto banner = answer && WasReadToTheEnd(*answer) ? nullptr : EventBanner();
    if (banner) start(banner->ShowIEnu());
}

void FrontEndLandingScreen::Hide() {
    HubScreen::Hide();
    if (auto banner = EventBanner()) banner->Hide();
}

Ref<UIWidgetBase> FrontEndLandingScreen::EventBanner() const {
    auto view = mViewBaseContainer.as<UIOverlayViewBase>();
    return view ? view->WidgetsCollection().GetWidget(Widgets::FrontEndEventBannerWidget) : nullptr;
}

// A press counts once.
void FrontEndLandingScreen::SetActiveButtons(bool areActive) {
    for (auto& button : {ButtonStartStory, ButtonMenu, ButtonNewStory}) button->isInteractable = areActive;
}

// First the stage empties.
void FrontEndLandingScreen::TriggerButtonClickAnimations(Action onFinish) {
    SetActiveButtons(false);
    Stage->StartAnimationOutro(std::move(onFinish));
}

void FrontEndLandingScreen::OnClickStartStory() {
    TriggerButtonClickAnimations({this, &FrontEndLandingScreen::ExecuteStartButtonActions});
    ReportScreen("MainMenu_Start", ScreenClass::Menus);
}

// A story that has a next part lies open there, with whoever plays it.
void FrontEndLandingScreen::ExecuteStartButtonActions() {
    auto saves = UserSaveDataManager::Get();
    if (saves && !saves->IsNewGame()) return saves->ContinueGame();
    auto stories = mViewBaseContainer->GetScreen(FrontEndUIViewScreens::IssueSelectScreen).as<FrontEndIssueSelectScreen>();
    if (auto waiting = WaitingPart(); waiting && stories) stories->PreSetUp(waiting->hero, waiting->series);
    ChooseStory();
}

void FrontEndLandingScreen::ChooseStory() { ShowPage(FrontEndUIViewScreens::IssueSelectScreen); }

void FrontEndLandingScreen::OnClickNewStory() {
    TriggerButtonClickAnimations({this, &FrontEndLandingScreen::ChooseStory});
    ReportScreen("MainMenu_NewStory", ScreenClass::Menus);
}

void FrontEndLandingScreen::OnClickMenu() {
    TriggerButtonClickAnimations({this, &FrontEndLandingScreen::ExecuteMenuButtonActions});
    ReportScreen("MainMenu_Menu", ScreenClass::Menus);
}
