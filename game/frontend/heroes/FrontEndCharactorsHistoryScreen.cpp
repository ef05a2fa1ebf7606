#include "game/frontend/heroes/FrontEndCharactorsHistoryScreen.h"
#include "engine/core/Describe.h"
#include "engine/core/Template.h"
#include "engine/screen/Button.h"
#include "engine/screen/Input.h"
#include "engine/screen/Label.h"
#include "engine/screen/Layout.h"
#include "engine/screen/Puppet.h"
#include "engine/screen/ScrollList.h"
#include "engine/screen/Tween.h"
#include "game/Localisation/LocalizationManager.h"
#include "game/MissionsEngine/HeroSettingsManager.h"
#include "game/MissionsEngine/QuenorWritersToolActorLibrary.h"
#include "game/MissionsEngine/Series.h"
#include "game/audio/GameSFX.h"
#include "game/frontend/map/FrontEndMapDataManager.h"
#include "game/frontend/map/FrontEndMapScreen.h"
#include "game/frontend/news/NewsPage.h"
#include "game/frontend/story/FrontEndIssueSelectScreen.h"
#include "game/frontend/story/FrontEndIssueSelectedPopup.h"
#include "game/frontend/story/StoryLists.h"
#include "game/frontend/story/StoryStart.h"
#include "game/kernel/HiddenCopy.h"
#include "game/kernel/IAnalytics.h"
#include "game/kernel/QuenorHeroID.h"
#include "game/kernel/StringExtensions.h"
#include "game/kernel/VelmoUtils.h"
#include "game/ui/ScreenAspectRatio.h"
#include "game/ui/UIPopupCollection.h"
#include <cmath>
#include <map>

DESCRIBE(FrontEndIssuesByHeroPopup, BASE(UIPopupBase), REQUIRED(HeroRoot), REQUIRED(Tile_), MEMBER(MinumIssuesRequired),
    OPERATION(OnClickAllStories))
DESCRIBE(FrontEndPanel, MEMBER(LayoutElement_), MEMBER(HeroNameField_), REQUIRED(HeroEgo), MEMBER(TextPanel_), MEMBER(EgoButtonText_),
    MEMBER(EgoButton_), MEMBER(StartButton_), MEMBER(StoriesButton_), MEMBER(Sheet_), MEMBER(HeroImage_), REQUIRED(EgoPicture_),
    MEMBER(Door_), MEMBER(AlterEgoText), MEMBER(HeroText), OPERATION(OnClickPanel),
    OPERATION(OnClickEgo), OPERATION(OnClickPlay), OPERATION(OnClickStart))
DESCRIBE(FrontEndUIController, MEMBER(RevealSpeed), MEMBER(RevealWidth16X9), MEMBER(RevealWidth4X3))
DESCRIBE(FrontEndCharactorsHistoryScreen, BASE(HubScreen), MEMBER(ScrollItemTemplate), MEMBER(RootOfScrollViewContent),
    REQUIRED(UIController), REQUIRED(FlashNewsHanlder))

// ---- the popup with a hero's stories

void FrontEndIssuesByHeroPopup::SetUp(const std::string& heroId) {
    ClearChildObjects(*HeroRoot);
    int count = 0;
    auto add = [&](const Series& series, const SeriesIssue& act) {
        auto tile = copyHidden(Tile_, HeroRoot);
        auto play = [id = series.UniqueID, heroId](int actIndex) { AskHowToPlay(id, actIndex, heroId); };
        tile->get<FrontEndIssueSelectActScrollViewItem>()->Initialize(series, act, heroId, ActionOf<int>(this, play));
        tile->setActive(true);
        ++count;
    };
    for (auto& [id, series] : SeriesCollection::Library()->Series) {
        if (!series->ContainHero(heroId)) continue;
        for (auto& act : ShownActs(*series))
            if (act->Availability == Availability::Available && act->IsIssuePlayAsHero(heroId)) add(*series, *act);
    }
    SeriesIssue toCome;
    toCome.Availability = Availability::ComingSoon;
    while (count < MinumIssuesRequired) add(Series(), toCome);
}

// ---- a locker

static bool HasStory(const std::string& heroId) {
    for (auto& [id, series] : SeriesCollection::Library()->Series)
        if (series->ContainHero(heroId) && IsAnyActAvailable(*series)) return true;
    return false;
}

static QuenorHeroID IdOf(const Hero& hero) { return ToEnum<QuenorHeroID>(hero.UniqueID.str()); }

void FrontEndPanel::Initialise(int id, Ref<FrontEndUIController> controller, std::shared_ptr<const Hero> hero) {
    mID = id;
    mController = controller;
    mHero = hero;
    if (auto look = HeroSettingsManager::Get()->GetHeroSettingsByID(hero->UniqueID.str())) Door_->colour = look->UIColour;
    EgoButton_->setActive(AlterEgo() != nullptr);
    ShowAlterEgos();
    StartButton_->setActive(FrontEndMapDataManager::IsHeroUnlocked(IdOf(*hero)));
    StoriesButton_->setActive(HasStory(hero->UniqueID.str()));
    ShowActor();
}

ActorRecord FrontEndPanel::AlterEgo() const {
    auto ids = mHero->GetRelatedActors(QuenorWritersToolTag::AlterEgo);
    return ids.empty() ? nullptr : QuenorWritersToolActorLibrary::GetActor(QuenorWritersToolTag::AlterEgo, ids.front().str());
}

void FrontEndPanel::ShowAlterEgos() {
    std::string names;
    for (auto& id : mHero->GetRelatedActors(QuenorWritersToolTag::AlterEgo))
        if (auto actor = QuenorWritersToolActorLibrary::GetActor(QuenorWritersToolTag::AlterEgo, id.str()))
            names += (names.empty() ? "" : ", ") + actor->Name.str();
    HeroEgo->text = names;
    HeroEgo->object().parent()->setActive(!names.empty());
}

// Gives a hero the pose and the face that the hero has on the loading page. Alter egos have no loading page: they look idle and happy.
static void Pose(Puppet& figure, const std::string& heroId) {
    auto page = loadTemplate("Prefabs/LoadingSubScreens/LoadingSubScreen_Hero_" + heroId);
    auto own = page ? page->findBelow<Puppet>(Find::All) : nullptr;
    figure.setPose(own ? own->pose : "Idle");
    figure.setFace(own ? own->face : "Happy");
}

// Shows the hero or the alter ego. The biography of an alter ego is a localized text, not a part of the hero's record.
void FrontEndPanel::ShowActor() {
    bool showsHero = mAlterEgoShowing == AlterEgoShowingEnum::Hero;
    ActorRecord actor = showsHero ? ActorRecord(mHero) : AlterEgo();
    HeroNameField_->text = StringExtensions::ToUpper(actor->Name);
    HeroImage_->figure = actor->UniqueID;
    Pose(*HeroImage_, actor->UniqueID.str());
    TextPanel_->text = showsHero ? mHero->Description.str()
                                 : LocalizationManager::Get()->RequestText("BIO_" + StringExtensions::ToUpper(actor->UniqueID));
    EgoButtonText_->text = showsHero ? AlterEgoText : HeroText;
    if (auto alterEgo = AlterEgo()) EgoPicture_->figure = showsHero ? alterEgo->UniqueID : mHero->UniqueID;
}

void FrontEndPanel::ShowPanel() {
    mTargetWidth = mController->RevealWidth();
    TriggerOnReadEvent();
}

void FrontEndPanel::TriggerOnReadEvent() const {
    auto saves = UserSaveDataManager::Get();
    saves->ActiveProfile().ActiveBioReadHeroID = mHero->UniqueID;
    saves->Save();
}

void FrontEndPanel::Step(float seconds) {
    constexpr float near = 0.5f;
    float& width = LayoutElement_->width;
    if (width == mTargetWidth) return;
    width = mTargetWidth + (width - mTargetWidth) * std::exp(-mController->RevealSpeed * seconds);
    if (std::abs(width - mTargetWidth) < near) width = mTargetWidth;
    if (mTargetWidth > 0) object().findAbove<ScrollList>()->bringIntoSight(object(), seconds);
}

FrontEndCharactorsHistoryScreen& FrontEndPanel::Screen() const { return *object().findAbove<FrontEndCharactorsHistoryScreen>(); }
void FrontEndPanel::OnClickPanel() { Screen().OnClickPanel(mID); }
void FrontEndPanel::OnClickPlay() { Screen().ShowOnMap(mHero->UniqueID.str()); }
void FrontEndPanel::OnClickStart() { Screen().OnUserSelectStart(mHero->UniqueID.str()); }

// Turns the sheet with the biography. When only its edge is visible, the text changes from the hero to the alter ego, or back.
void FrontEndPanel::OnClickEgo() {
    if (!AlterEgo()) return;
    input().ignoreSecondTouch();               // a second touch would turn the sheet back
    mAlterEgoShowing = mAlterEgoShowing == AlterEgoShowingEnum::Civilian ? AlterEgoShowingEnum::Hero : AlterEgoShowingEnum::Civilian;
    PlayFX(mAlterEgoShowing == AlterEgoShowingEnum::Hero ? GameSFX::SFX::PANEL_SERIOUS : GameSFX::SFX::PANEL_SILLY);
    TriggerOnReadEvent();
    ReportBio();
    Ref<FrontEndPanel> self = this;
    stopTweens(Sheet_);
    tween(Sheet_, 0, 180, {.seconds = 1, .ease = Ease::InOutSine}, [self](float degrees) {
        if (degrees > 90) self->ShowActor();
        self->Sheet_->transform.setRotation(Quaternion::euler({0, degrees > 90 ? degrees - 180 : degrees, 0}));
    });
}

void FrontEndPanel::ReportBio() const {
    static const std::map<std::string, std::pair<const char*, const char*>> reports = {{"tovira", {"Bio_Tovira", "Bio_Tovira"}},
        {"quarrix", {"Bio_Quarrix", "Bio_Quarrix"}}, {"yelna", {"Bio_Tovira_AlterEgo", "Bio_Yelna"}},
        {"orwen", {"Bio_Quarrix_AlterEgo", "Bio_Orwen"}}};
    auto found = reports.find(mAlterEgoShowing == AlterEgoShowingEnum::Hero ? mHero->UniqueID.str() : AlterEgo()->UniqueID.str());
    if (found == reports.end()) return;
    ReportEvent(found->second.first);
    ReportScreen(found->second.second, ScreenClass::Menus);
}

// ---- the row of lockers

void FrontEndUIController::Initialize(Ref<Object> design, Ref<Object> row) {
    for (auto& hero : QuenorWritersToolActorLibrary::GetHeroes()) {
        auto panel = instantiate(design, row)->get<FrontEndPanel>();
        panel->Initialise(int(mPanels.size()), this, hero);
        mPanels.push_back(panel);
    }
}

float FrontEndUIController::RevealWidth() const {
    bool isNarrow = ScreenAspectRatioAlt::GetAspectRatio() == ScreenAspectRatioAlt::AspectRatio::AspectRatio_4x3;
    return isNarrow ? RevealWidth4X3 : RevealWidth16X9;
}

void FrontEndUIController::OnClickPanel(int id) {
    bool wasOpen = IsPanelCurrentlySelected(id);
    OnClickBack();
    if (wasOpen) return;
    mSelectedPanelID = id;
    mPanels.at(std::size_t(id))->ShowPanel();
}

void FrontEndUIController::OnClickBack() {
    for (auto& panel : mPanels) panel->HidePanel();
    mSelectedPanelID = None;
}

// ---- the page with the lockers

void FrontEndCharactorsHistoryScreen::Show() {
    HubScreen::Show();
    if (!UIController->IsInitialized()) UIController->Initialize(ScrollItemTemplate, RootOfScrollViewContent);
    UIController->Show();
    auto news = ReadersNewsDataController::Get()->ActiveNewsFeed;
    FlashNewsHanlder->SetDataAndActiveScrolling(news ? news->FlashNewsList : List<Text>());
}

void FrontEndCharactorsHistoryScreen::OnClickPanel(int id) {
    input().ignoreSecondTouch();               // a second touch would close the locker again
    if (auto view = mViewBaseContainer.as<FrontEndUIView>()) view->OnClickClickHero();
    UIController->OnClickPanel(id);
}

void FrontEndCharactorsHistoryScreen::ShowOnMap(const std::string& heroId) {
    ShowPage(FrontEndUIViewScreens::MapScreen);
    if (auto map = Map()) map->ChooseHero(ToEnum<QuenorHeroID>(heroId));
}

void FrontEndCharactorsHistoryScreen::OnUserSelectStart(const std::string& heroId) {
    auto popup = FindPopup<FrontEndIssuesByHeroPopup>(FrontEndUIViewPopups::FrontEndIssuesByHeroPopup);
    if (!popup) return;
    popup->SetUp(heroId);
    popup->SetUpActions({this, [this, heroId] { OpenIssueSelectScreen(heroId); }});
    popup->Show();
}

void FrontEndCharactorsHistoryScreen::OpenIssueSelectScreen(const std::string& heroId) {
    constexpr auto page = FrontEndUIViewScreens::IssueSelectScreen;
    if (auto stories = mViewBaseContainer->GetScreen(page).as<FrontEndIssueSelectScreen>()) stories->PreSetUp(heroId);
    ShowPage(page);
}
