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
    REQUIRED(StartText), REQUIRED(Hero), REQUIRED(Stage), MEMBER(BannerStory), OPERATION(OnClickStartStory), OPERATION(OnClickMenu),
    OPERATION(OnClickNewStory))

void FrontEndLandingScreen::Show() {
    HubScreen::Show();
    SetActiveButtons(true);
    if (auto audio = GameAudio()) audio->PlayMenuMusic();
    auto nextPart = SuggestedPart();
    StartText->text = nextPart ? "Go on" : "New story";
    ButtonNewStory->object().setActive(bool(nextPart));
    auto player = Quenor_2_0::PlayerData::Controller::PickACardPlayerSaveDataManager::Get();
    Hero->figure = nextPart ? nextPart->hero : std::string(nameOf(player->HeroForNewStory()));
    Stage->ResetMe();
    Stage->EnabelAnimationIntro();
    auto bannerStory = ResourceContainer::GetSeriesByName(BannerStory.str());
    auto banner = bannerStory && WasReadToTheEnd(*bannerStory) ? nullptr : EventBanner();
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

// The buttons are disabled after a press, so that only the first press counts.
void FrontEndLandingScreen::SetActiveButtons(bool areActive) {
    for (auto& button : {ButtonStartStory, ButtonMenu, ButtonNewStory}) button->isInteractable = areActive;
}

void FrontEndLandingScreen::TriggerButtonClickAnimations(Action onFinish) {
    SetActiveButtons(false);
    Stage->StartAnimationOutro(std::move(onFinish));
}

void FrontEndLandingScreen::OnClickStartStory() {
    TriggerButtonClickAnimations({this, &FrontEndLandingScreen::ExecuteStartButtonActions});
    ReportScreen("MainMenu_Start", ScreenClass::Menus);
}

// Continues the saved story. If there is no saved story, opens the page on which the player chooses a story. If the game suggests an act
// there, its hero and series are already chosen.
void FrontEndLandingScreen::ExecuteStartButtonActions() {
    auto saves = UserSaveDataManager::Get();
    if (saves && !saves->IsNewGame()) return saves->ContinueGame();
    auto stories = mViewBaseContainer->GetScreen(FrontEndUIViewScreens::IssueSelectScreen).as<FrontEndIssueSelectScreen>();
    if (auto nextPart = SuggestedPart(); nextPart && stories) stories->PreSetUp(nextPart->hero, nextPart->series);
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
