#include "game/frontend/story/FrontEndIssueSelectedPopup.h"
#include "engine/core/Describe.h"
#include "engine/screen/Label.h"
#include "game/MissionsEngine/UserSaveDataManager.h"
#include "game/NAS_PickACard/Controller/PickACardPlayerSaveDataManager.h"
#include "game/VelmoTheater/ComicBooks/ComicCover.h"
#include "game/content/ResourceContainer.h"
#include "game/frontend/story/StoryStart.h"
#include "game/ui/UIPopupCollection.h"

DESCRIBE(FrontEndIssueSelectedPopup, BASE(UIPopupBase), REQUIRED(IssueName_), REQUIRED(HeroNameText_), REQUIRED(StoryContent_), REQUIRED(NewStoryRoot_),
    REQUIRED(ContinueStoryRoot_), REQUIRED(ActTemplateRoot_), OPERATION(OnClickNewStory), OPERATION(OnClickContinue), OPERATION(OnClickClose))

void FrontEndIssueSelectedPopup::SetUp(const Series& series, int actIndex, const std::string& heroId, bool isActSaved) {
    IssueName_->text = series.Title;
    StoryContent_->text = series.Synopsis;
    HeroNameText_->text = "You are " + heroName(heroId) + ".";
    ContinueStoryRoot_->setActive(isActSaved);

    for (auto& old : ActTemplateRoot_->children()) old->destroy();
    Comic comic;
    comic.SeriesTitle = series.Title;
    comic.IssueNumber = actIndex;
    comic.HeroID = heroId;
    makeComicCover(comic, ActTemplateRoot_);
}

void FrontEndIssueSelectedPopup::Answer(const Event<>& chosen) {
    Hide();
    chosen();
    ResetSubscriptions();
}

void AskHowToPlay(const Guid& seriesId, int actIndex, const std::string& heroId) {
    auto series = ResourceContainer::GetISeries(seriesId);
    auto popup = FindPopup<FrontEndIssueSelectedPopup>(FrontEndUIViewPopups::FrontEndIssueSelectedPopup);
    if (!series || !popup) return;
    popup->SetUp(*series, actIndex, heroId, UserSaveDataManager::Get()->IsActDataSaved(seriesId, actIndex, heroId));
    popup->SetUpActions(Action(popup.get(), [=] { StartStoryAfresh(seriesId, actIndex, heroId); }), Action(popup.get(), [=] { StartStory(seriesId, actIndex, heroId); }));
    popup->Show();
}

void AskHowToPlay(const Guid& seriesId, int actIndex) {
    auto series = ResourceContainer::GetISeries(seriesId);
    auto player = Quenor_2_0::PlayerData::Controller::PickACardPlayerSaveDataManager::Get();
    if (!series || !player) return;
    std::string hero(nameOf(player->WhoPlays()));
    AskHowToPlay(seriesId, actIndex, series->ContainHero(hero) ? hero : series->Hero.str());
}
