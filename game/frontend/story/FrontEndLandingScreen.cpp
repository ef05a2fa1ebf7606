#include "game/frontend/story/FrontEndLandingScreen.h"
#include "engine/core/Describe.h"
#include "engine/screen/Button.h"
#include "engine/screen/Image.h"
#include "engine/screen/Label.h"
#include "engine/screen/Puppet.h"
#include "game/MissionsEngine/UserSaveDataManager.h"
#include "game/NAS_PickACard/Controller/PickACardPlayerSaveDataManager.h"
#include "game/audio/QuenorSpecificAudio.h"
#include "game/frontend/hub/OpenOtherModes.h"
#include "game/frontend/story/FrontEndIssueSelectScreen.h"
#include "game/frontend/story/LogoAnimation.h"
#include "game/frontend/story/StoryStart.h"
#include "game/kernel/IAnalytics.h"
#include "game/kernel/QuenorHeroID.h"
#include "game/ui/UIWidgetCollection.h"

DESCRIBE(FrontEndLandingScreen, BASE(HubScreen), REQUIRED(ButtonStartStory), REQUIRED(ButtonMenu), REQUIRED(ButtonNewsStory),
    REQUIRED(StartText), REQUIRED(StartPicture), REQUIRED(Hero), REQUIRED(Stage), OPERATION(OnClickStartStory), OPERATION(OnClickMenu),
    OPERATION(OnClickViewHub), OPERATION(OnPressParentsCornerButton))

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
