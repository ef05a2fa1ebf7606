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
using enum UserProgressionStates;

static constexpr double Patience = 8;

void FrontEndIssueSelectScreen::Construct(Ref<UIViewBase> view) {
    HubScreen::Construct(view);
    auto back = WayBack();
    if (!back) return;
    back->OnTapFirstPanelEvent.add(this, &FrontEndIssueSelectScreen::ShowCharacters);
    back->OnTapSecondPanelEvent.add(this, &FrontEndIssueSelectScreen::ShowIssues);
}

// ---- in and out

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
    mPatience = Patience;
    ShowWayBack(BackButtonText);
    if (isChosen) start(OpenPrePopulatedIssues());
}

void FrontEndIssueSelectScreen::PreSetUp(const std::string& heroId, const Guid& seriesId) {
    mActiveHeroId = heroId;
    mActiveIssueId = seriesId;
    mIsPreSetup = true;
}

// The row of heroes is there with the frame's end.
Routine FrontEndIssueSelectScreen::OpenPrePopulatedIssues() {
    co_await endOfFrame();
    CharactorScrollViewHandler->OnSelectHero(mActiveHeroId);
    if (mActiveIssueId) OnSelectIssue(mActiveIssueId);
}

void FrontEndIssueSelectScreen::Hide() {
    bool wasShown = object().isSwitchedOn();
    HubScreen::Hide();
    mCurrentScreenState = Closed;
    if (auto back = WayBack(); back && wasShown) back->Hide();
}

void FrontEndIssueSelectScreen::Step(float seconds) {
    int depth = mCurrentScreenState == Acts ? 2 : mCurrentScreenState == Issues;
    if (auto back = WayBack()) back->GoToPanel(ActivePanelEnum(depth));
    constexpr double next = 2;                 // for who has just done what the hand showed
    if (input().wentDown()) mPatience = mShown ? next : Patience;
    HubScreen::Step(seconds);
}

// Who plays, or else anybody, and any story; where one goes on, or the first one that is new. Where there is none yet, it is the way back.
Ref<Object> FrontEndIssueSelectScreen::WayOn() const {
    auto player = PickACardPlayerSaveDataManager::Get();
    if (player && mCurrentScreenState == Character)
        if (auto own = CharactorScrollViewHandler->Portrait(std::string(nameOf(player->WhoBeginsAStory())))) return own;
    const Object& row = mCurrentScreenState == Acts ? ActScrollView->object()
        : mCurrentScreenState == Issues             ? IssueScrollView->object()
                                                    : CharactorScrollViewHandler->object();
    Ref<Object> first;
    for (auto& button : row.findAllBelow<Button>()) {
        if (!button->isUsable()) continue;
        if (!first) first = &button->object();
        auto act = button->object().findAbove<FrontEndIssueSelectActScrollViewItem>();
        if (act && act->GoesOn()) return &button->object();
        auto mark = button->object().findAbove<UINewBannerBase>();
        if (mark && mark->HasNew()) return &button->object();
    }
    return first ? first : HubScreen::WayOn();
}

// ---- a step on

void FrontEndIssueSelectScreen::OnSelectHero(const std::string& heroId) {
    mActiveHeroId = heroId;
    BlackBackground->setActive(false);
    auto back = WayBack();
    if (mCurrentScreenState == Acts && !ActScrollView->IsFor(heroId)) Back();  // to the stories that this hero can play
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
    input().ignoreSecondTouch();               // its parts stand where it stood
    IssueScrollView->Hide();
    ActScrollView->Show(seriesId, mActiveHeroId);
    mCurrentScreenState = Acts;
    if (auto back = WayBack()) back->SetText(series->Title, ActivePanelEnum::Third);
}

// ---- and back

void FrontEndIssueSelectScreen::Back() {
    if (mCurrentScreenState == Acts) {
        ActScrollView->Hide();
        ActScrollView->ResetPanel();
        IssueScrollView->Show();
        IssueScrollView->LoadIssuesForCharacterNew(mActiveHeroId);             // one of them may not be new any more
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
