#include "game/world/view/UIScreenTranversalEndGame.h"
#include "engine/core/Describe.h"
#include "engine/screen/FigureAtlas.h"
#include "engine/screen/Label.h"
#include "engine/screen/Puppet.h"
#include "game/MissionsEngine/HeroSettingsManager.h"
#include "game/MissionsEngine/IMissions.h"
#include "game/audio/QuenorSpecificAudio.h"
#include "game/kernel/GameContextManager.h"
#include "game/kernel/IAnalytics.h"
#include "game/kernel/LoadingScreen.h"
#include "game/kernel/Manager.h"
#include "game/onboarding/OnboardingManager.h"
#include "game/ui/ConfirmationPopups.h"
#include "game/ui/Fidget.h"
#include "game/ui/UIPopupCollection.h"
#include "game/world/TraversalUIView.h"
#include "game/world/view/IComicShelf.h"

DESCRIBE(EndGamePopup, BASE(UIPopupBase), MEMBER(Title_), MEMBER(Hero_), MEMBER(Next_), MEMBER(Comic_), OPERATION(OnClickNext),
    OPERATION(OnClickOption01), OPERATION(OnClickOption02), OPERATION(OnClickOption03))
DESCRIBE(UIScreenTranversalEndGame, BASE(UIOverlayScreenBase))

void EndGamePopup::Show() {
    if (Hero_) {
        Hero_->figure = HeroSettingsManager::Get()->GetActiveHeroID();
        auto body = FigureAtlas::load(Hero_->figure);
        float size = body ? body->enlargement() : 1;
        Hero_->transform().setScale({size, size, 1});
    }
    auto missions = manager<IMissions>();
    bool hasNextPart = missions && missions->HaveNextIssue();
    auto part = hasNextPart ? UserSaveDataManager::Get()->ActiveUserSeriesData() : nullptr;
    if (Title_) Title_->text = part ? "Part " + std::to_string(part->ActiveAct + 1) + " is done!" : "The end!";
    if (Next_) Next_->setActive(hasNextPart);
    if (Comic_) Comic_->setEnabled(!hasNextPart); // only one of the two buttons moves: the one for the next part, if there is one
    UIPopupBase::Show();
    start(PlayFanfareOnceSeen());
}

// The popup opens while the loading page still covers it.
Routine EndGamePopup::PlayFanfareOnceSeen() {
    auto isSeen = [] { return !LoadingScreen::IsCovering(); };
    co_await until(isSeen);
    if (auto audio = GameAudio()) audio->InterruptWithSFX(GameSFX::SFX::SFX_UI_Event_Success); // the music is silent during the fanfare
}

void EndGamePopup::OnClickNext() { if (auto missions = manager<IMissions>()) missions->PlayNextIssue(); }

EnumName UIScreenTranversalEndGame::GetScreenId() const { return TraversalViewScreens::EndGame; }

void UIScreenTranversalEndGame::Construct(Ref<UIViewBase> view) {
    UIOverlayScreenBase::Construct(view);
    mPopup = view.as<UIOverlayViewBase>()->PopupLibrary().GetPopUp<EndGamePopup>(TraversalViewPopups::EndGamePopup);
}

void UIScreenTranversalEndGame::Show() {
    mPopup->ResetSubscriptions();
    mPopup->OnPressOption01.add(this, &UIScreenTranversalEndGame::ReadComic);
    mPopup->OnPressOption02.add(this, &UIScreenTranversalEndGame::GoHome);
    mPopup->OnPressOption03.add(this, &UIScreenTranversalEndGame::AskForFreeRoam);
    mPopup->OnClose.add(this, &UIScreenTranversalEndGame::OnPopupClosed);
    mPopup->Show();
    // The popup with the words that the player has won opens in front of mPopup. It stays closed if there are no such words.
    if (auto words = FindPopup(TraversalViewPopups::LevelComplete)) words->Show();
    UIOverlayScreenBase::Show();
}

void UIScreenTranversalEndGame::OnPopupClosed(Ref<UIPopupBase>) {
    mPopup->ResetSubscriptions();
    mPopup->OnClose.remove(this, &UIScreenTranversalEndGame::OnPopupClosed);
}

// A second finger can touch another button in the same frame as "What next?". That button must do nothing: the next part of the story has
// already begun, and the button would complete it.
static bool IsNextPartStarting() { return GameContextManager::Get()->IsMiddleOfContextChange(); }

// If the player has finished or left the tutorial in the city, opens the shelf with all comics. If the player has never started it, or if
// tutorials are switched off, opens this issue's comic directly.
void UIScreenTranversalEndGame::ReadComic(Ref<UIPopupBase>) {
    if (IsNextPartStarting()) return;
    mPopup->Hide();
    auto comics = manager<IIssueComics>();
    if (Onboarding::OnboardingManager::Get()->ActualOnboardinState() == Onboarding::OnboardingState::CompletedLevel) {
        if (!KeepComic()) return;
        if (auto shelf = GameContextManager::Get()->GetGameContext(GameContextId::FrontEnd).as<IComicShelf>()) shelf->GoToMyComics();
        return;
    }
    ReportEvent("Issue_Complete_ReadComic");
    if (comics) comics->ShowCurrentStoryInComicViewer();
}

void UIScreenTranversalEndGame::GoHome(Ref<UIPopupBase>) {
    if (IsNextPartStarting()) return;
    mPopup->Hide();
    if (KeepComic()) GameContextManager::Get()->ChangeContext(GameContextId::FrontEnd);
}

// If the comic can't be saved, opens the comic viewer. There, if the shelf is full, the player chooses a comic to remove, and the viewer
// completes the issue.
bool UIScreenTranversalEndGame::KeepComic() {
    auto comics = manager<IIssueComics>();
    bool isKept = !comics || comics->KeepStory();
    if (!isKept) comics->MakeSpaceInComicViewer();
    return isKept;
}

void UIScreenTranversalEndGame::AskForFreeRoam(Ref<UIPopupBase>) {
    if (IsNextPartStarting()) return;
    auto comics = manager<IIssueComics>();
    bool isKept = !comics || comics->KeepStory();
    AskFirst("FREE ROAM?",
        std::string("Are you sure you want to Free Roam? ")
            + (isKept ? "Your comic is on its shelf." : "Your comic waits for you. To get it, go home, then tap Go on."),
        {heroInTheStreet, "UI/Icons/Back", true}, {this, &UIScreenTranversalEndGame::StartFreeRoam});
}

void UIScreenTranversalEndGame::StartFreeRoam() {
    mPopup->Hide();
    mViewBaseContainer->ShowScreen(TraversalViewScreens::TraversalDefault);
    if (auto missions = manager<IMissions>()) missions->StayInCity();
}
