#include "game/frontend/story/FrontEndIssueSelectScreen.h"
#include "engine/core/Describe.h"
#include "engine/screen/Button.h"
#include "engine/screen/Input.h"
#include "game/NAS_PickACard/Controller/PickACardPlayerSaveDataManager.h"
#include "game/VelmoTheater/ComicBooks/ComicCover.h"
#include "game/content/ResourceContainer.h"
#include "game/frontend/hub/BackButtonFrontEndWidgets.h"
#include "game/frontend/story/HeroStrip.h"
#include "game/frontend/story/StoryLists.h"
#include "game/kernel/QuenorHeroID.h"

DESCRIBE(FrontEndIssueSelectScreen, BASE(HubScreen), MEMBER(MinimumHeroCounter), REQUIRED(CharactorScrollViewHandler),
    REQUIRED(IssueScrollView), REQUIRED(ActScrollView), REQUIRED(BlackBackground), MEMBER(BackButtonText))

using Quenor_2_0::PlayerData::Controller::PickACardPlayerSaveDataManager;

static constexpr double SecondsUntilHint = 8, SecondsUntilNextPartHint = 2;

void FrontEndIssueSelectScreen::Construct(Ref<UIViewBase> view) {
    HubScreen::Construct(view);
    auto back = BackButton();
    if (!back) return;
    back->OnTapFirstPanelEvent.add(this, &FrontEndIssueSelectScreen::ShowCharacters);
    back->OnTapSecondPanelEvent.add(this, &FrontEndIssueSelectScreen::ShowIssues);
}

// ---- showing and hiding

void FrontEndIssueSelectScreen::SetUp(bool zoomed) {
    CharactorScrollViewHandler->ResetPanel(zoomed);
    IssueScrollView->ResetPanel();
    IssueScrollView->Show();
    ActScrollView->Hide();
    ActScrollView->ResetPanel();
    BlackBackground->setActive(zoomed);
    mCurrentScreenState = Character;
}

void FrontEndIssueSelectScreen::Show() {
    HubScreen::Show();
    bool isChosen = std::exchange(mIsPreSetup, false);
    SetUp(!isChosen);
    // After "Go on", the hand soon shows the next part. Otherwise, players who can't read would begin with the first part again.
    bool isNextPartWanted = isChosen && mActiveIssueId;
    mSecondsUntilHint = isNextPartWanted ? SecondsUntilNextPartHint : SecondsUntilHint;
    ShowBackButton(isNextPartWanted ? "Go on" : BackButtonText.str());
    if (isChosen) start(OpenPrePopulatedIssues());
}

void FrontEndIssueSelectScreen::PreSetUp(const std::string& heroId, const Guid& seriesId) {
    mActiveHeroId = heroId;
    mActiveIssueId = seriesId;
    mIsPreSetup = true;
}

// Selects the hero and the series that PreSetUp() has chosen. First waits for the end of the frame, because only then is the row of heroes
// ready.
Routine FrontEndIssueSelectScreen::OpenPrePopulatedIssues() {
    co_await endOfFrame();
    CharactorScrollViewHandler->OnSelectHero(mActiveHeroId);
    if (mActiveIssueId) OnSelectIssue(mActiveIssueId);
}

void FrontEndIssueSelectScreen::Hide() {
    bool wasShown = object().isSwitchedOn();
    HubScreen::Hide();
    mCurrentScreenState = Closed;
    if (auto back = BackButton(); back && wasShown) back->Hide();
}

void FrontEndIssueSelectScreen::Step(float seconds) {
    int depth = mCurrentScreenState == Acts ? 2 : mCurrentScreenState == Issues;
    if (auto back = BackButton()) back->GoToPanel(ActivePanelEnum(depth));
    // If the player has just touched the screen while a hint was shown, the next hint comes sooner.
    constexpr double secondsAfterHint = 2;
    if (input().wentDown()) mSecondsUntilHint = mIdleHint ? secondsAfterHint : SecondsUntilHint;
    HubScreen::Step(seconds);
}

// Returns the object that the pointing hand shows. While the player chooses a hero, this is the hero who has just joined, or else the
// current hero. While the player chooses a series, it is the first new series, or else the best one to play again. While they choose an
// act, it is the first act that can be continued, or else the first new one. If there is no such hero, series or act, it is the first button
// in the row, or else the back button.
Ref<Object> FrontEndIssueSelectScreen::HintTarget() const {
    std::string hero(nameOf(PickACardPlayerSaveDataManager::Get()->HeroForNewStory()));
    if (mCurrentScreenState == Character) if (auto own = CharactorScrollViewHandler->Portrait(hero)) return own;
    const Object& row = mCurrentScreenState == Acts ? ActScrollView->object()
        : mCurrentScreenState == Issues             ? IssueScrollView->object()
                                                    : CharactorScrollViewHandler->object();
    Ref<Object> first, firstNew;
    for (auto& button : row.findAllBelow<Button>()) {
        if (!button->isUsable()) continue;
        if (!first) first = &button->object();
        auto act = button->object().findAbove<FrontEndIssueSelectActScrollViewItem>();
        if (act && act->IsSuggested()) return &button->object();
        auto mark = button->object().findAbove<UINewBannerBase>();
        if (!firstNew && mark && mark->HasNew()) firstNew = &button->object();
    }
    if (firstNew) return firstNew;
    auto known = mCurrentScreenState == Issues ? IssueScrollView->BestToRepeat() : nullptr;
    return known ? known : first ? first : HubScreen::HintTarget();
}

// ---- choosing a hero, a comic or an act

void FrontEndIssueSelectScreen::OnSelectHero(const std::string& heroId) {
    mActiveHeroId = heroId;
    BlackBackground->setActive(false);
    auto back = BackButton();
    if (mCurrentScreenState == Acts && !ActScrollView->CanHeroPlay(heroId)) Back(); // goes back to the series that this hero can play
    else if (mCurrentScreenState == Acts) ActScrollView->UpdateActsOnSelectHero(heroId);
    else {
        if (mCurrentScreenState == Character) input().ignoreSecondTouch();
        IssueScrollView->LoadIssuesForCharacterNew(heroId);
        mCurrentScreenState = Issues;
    }
    if (back) back->SetText(heroName(heroId), ActivePanelEnum::Second);
}

void FrontEndIssueSelectScreen::OnSelectIssue(const Guid& seriesId) {
    auto series = ResourceContainer::GetISeries(seriesId);
    if (!series) return;
    input().ignoreSecondTouch();               // the acts appear in the same place, so a second touch would hit one of them
    IssueScrollView->Hide();
    ActScrollView->Show(seriesId, mActiveHeroId);
    mCurrentScreenState = Acts;
    if (auto back = BackButton()) back->SetText(series->Title, ActivePanelEnum::Third);
}

// ---- going back

void FrontEndIssueSelectScreen::Back() {
    if (mCurrentScreenState == Acts) {
        if (auto back = BackButton()) back->SetText(BackButtonText);           // it was "Go on" if the game had suggested this series
        ActScrollView->Hide();
        ActScrollView->ResetPanel();
        IssueScrollView->Show();
        IssueScrollView->LoadIssuesForCharacterNew(mActiveHeroId);             // updates the marks that show which stories are new
        mCurrentScreenState = Issues;
    } else if (mCurrentScreenState == Issues) {
        IssueScrollView->ResetPanel();
        OnClickBackInIssueSelector();
    } else if (mCurrentScreenState == Character) {
        HubScreen::Back();
    }
}

void FrontEndIssueSelectScreen::OnClickBackInIssueSelector() {
    CharactorScrollViewHandler->UnSlectAnySelectedHeros();
    CharactorScrollViewHandler->MaximisePanel();
    BlackBackground->setActive(true);
    mCurrentScreenState = Character;
}

void FrontEndIssueSelectScreen::ShowCharacters() {
    if (mCurrentScreenState == Acts) Back();
    if (mCurrentScreenState == Issues) Back();
}

void FrontEndIssueSelectScreen::ShowIssues() { if (mCurrentScreenState == Acts) Back(); }
