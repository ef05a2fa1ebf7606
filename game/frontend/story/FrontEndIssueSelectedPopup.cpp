#include "game/frontend/story/FrontEndIssueSelectedPopup.h"
#include "engine/core/Describe.h"
#include "engine/screen/Image.h"
#include "engine/screen/Label.h"
#include "engine/system/Preferences.h"
#include "game/MissionsEngine/UserSaveDataManager.h"
#include "game/NAS_PickACard/Controller/PickACardPlayerSaveDataManager.h"
#include "game/VelmoTheater/ComicBooks/ComicCover.h"
#include "game/VelmoTheater/ComicBooks/ComicRecorderManager.h"
#include "game/content/ResourceContainer.h"
#include "game/frontend/comics/FrontEndNoSpaceLeftPopup.h"
#include "game/frontend/hub/FrontEndPopups.h"
#include "game/frontend/story/StoryStart.h"
#include "game/kernel/QuenorHeroID.h"
#include "game/kernel/VelmoUtils.h"
#include "game/ui/ConfirmationPopups.h"
#include "game/ui/Fidget.h"
#include "game/ui/UIPopupCollection.h"

DESCRIBE(FrontEndIssueSelectedPopup, BASE(UIPopupBase), REQUIRED(IssueName_), REQUIRED(HeroNameText_), REQUIRED(StoryContent_),
    REQUIRED(NewStoryRoot_), REQUIRED(ContinueStoryRoot_), REQUIRED(ActTemplateRoot_), OPERATION(OnClickNewStory),
    OPERATION(OnClickContinue), OPERATION(OnClickCover), OPERATION(OnClickClose))

void FrontEndIssueSelectedPopup::OnClickCover() { ContinueStoryRoot_->isActive() ? OnClickContinue() : OnClickNewStory(); }

using Quenor_2_0::PlayerData::Controller::PickACardPlayerSaveDataManager;

void FrontEndIssueSelectedPopup::SetUp(const Series& series, int actIndex, const std::string& heroId, bool isActSaved) {
    IssueName_->text = series.Title;
    StoryContent_->text = series.Synopsis;
    HeroNameText_->text = "You are " + heroName(heroId) + ".";
    ContinueStoryRoot_->setActive(isActSaved);
    // A new story deletes the saved record of the act. So if there is a record, the button that starts a new story is less noticeable.
    NewStoryRoot_->get<Image>()->colour = Colour::of(isActSaved ? "sky" : "leaf");
    NewStoryRoot_->findBelow<Fidget>(Find::All)->setEnabled(!isActSaved);

    ClearChildObjects(*ActTemplateRoot_);
    Comic comic;
    comic.SeriesTitle = series.Title;
    comic.IssueNumber = actIndex;
    comic.HeroID = heroId;
    makeComicCover(comic, ActTemplateRoot_);
}

// Starts the act from the beginning. If there is no space for another comic of this act, a popup first asks the player what to do.
static void CheckSpaceAndStart(const Guid& seriesId, int actIndex, const std::string& heroId) {
    auto begin = [=] {
        StartStoryAfresh(seriesId, actIndex, heroId);
        PickACardPlayerSaveDataManager::Get()->OnStoryStarted();
    };
    auto hasSpace = [=] { return ComicRecorderManager::Get()->HaveFreeComicSpace(seriesId, actIndex); };
    auto popup = FindPopup<FrontEndNoSpaceLeftPopup>(FrontEndUIViewPopups::FrontEndNoSpaceLeftPopup);
    if (!popup || hasSpace()) return begin();
    popup->SetUp(seriesId, actIndex, Action(popup.get(), begin));
    popup->OnClose.removeAll(popup.get());
    popup->OnClose.add(popup.get(), [=](Ref<UIPopupBase>) { if (hasSpace()) begin(); });
    popup->Show();
}

// Starts the act from the beginning. If the player would lose progress in this act, a popup asks for confirmation first.
static void ConfirmAndStart(const Guid& seriesId, int actIndex, const std::string& heroId) {
    Action begin(LoadedFrontEnd().get(), [=] { CheckSpaceAndStart(seriesId, actIndex, heroId); });
    if (!IsActInProgress(seriesId, actIndex, heroId)) return begin();
    auto act = UserSaveDataManager::Get()->GetIssueSaveDataForHero(seriesId, heroId)->Acts.at(std::size_t(actIndex));
    bool hasProgress = act && (act->StoryPoint != 0 || act->AlterEgoEvenCompleted);
    if (!hasProgress) return begin();
    AskFirst("START AGAIN?", "This part isn't over yet. All that you have done in it would be gone.",
        {"UI/Icons/Again", "UI/Icons/GoOn"}, begin);
}

// A walk is an act without a story. Before the player's first walk, shows a popup that explains this, and returns true. When the popup
// closes, AskHowToPlay() is called again.
static bool ShowWalkExplanation(const Series& series, int actIndex, const std::string& heroId) {
    auto acts = series.IssuesList();
    bool isWalk = std::ranges::any_of(acts, [&](auto& act) { return act->IssueNumber == actIndex && act->StoryPoints == 0; });
    auto popup = isWalk && !preferences().has("KnowsWalks")
        ? FindPopup<FrontEndMarketingEventPopup>(FrontEndUIViewPopups::FrontEndIssueSelectSandBoxHelpPopup)
        : nullptr;
    if (!popup) return false;
    preferences().set("KnowsWalks", 1);
    popup->OnClose.add(popup.get(), [=, id = series.UniqueID](Ref<UIPopupBase>) { AskHowToPlay(id, actIndex, heroId); });
    popup->start(popup->IEnuShow());
    return true;
}

void AskHowToPlay(const Guid& seriesId, int actIndex, const std::string& heroId) {
    auto series = ResourceContainer::GetISeries(seriesId);
    if (series && ShowWalkExplanation(*series, actIndex, heroId)) return;
    auto popup = FindPopup<FrontEndIssueSelectedPopup>(FrontEndUIViewPopups::FrontEndIssueSelectedPopup);
    if (!series || !popup) return;
    popup->SetUp(*series, actIndex, heroId, UserSaveDataManager::Get()->IsActDataSaved(seriesId, actIndex, heroId));
    popup->SetUpActions(Action(popup.get(), [=] { ConfirmAndStart(seriesId, actIndex, heroId); }),
        Action(popup.get(), [=] { StartStory(seriesId, actIndex, heroId); }));
    popup->Show();
}

void AskHowToPlay(const Guid& seriesId, int actIndex) {
    auto series = ResourceContainer::GetISeries(seriesId);
    if (!series) return;
    std::string hero(nameOf(PickACardPlayerSaveDataManager::Get()->HeroForNewStory()));
    AskHowToPlay(seriesId, actIndex, series->ContainHero(hero) ? hero : series->Hero.str());
}
