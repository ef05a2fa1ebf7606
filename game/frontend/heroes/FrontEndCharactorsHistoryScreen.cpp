#include "game/frontend/heroes/FrontEndCharactorsHistoryScreen.h"
#include "engine/core/Describe.h"
#include "engine/screen/Button.h"
#include "engine/screen/Input.h"
#include "engine/screen/Label.h"
#include "engine/screen/Layout.h"
#include "engine/screen/Puppet.h"
#include "engine/screen/Tween.h"
#include "game/Localisation/LocalizationManager.h"
#include "game/MissionsEngine/HeroSettingsManager.h"
#include "game/MissionsEngine/QuenorWritersToolActorLibrary.h"
#include "game/MissionsEngine/Series.h"
#include "game/frontend/heroes/FrontEndIssuesByHeroPopup.h"
#include "game/frontend/map/FrontEndMapDataManager.h"
#include "game/frontend/map/FrontEndMapScreen.h"
#include "game/frontend/news/NewsPage.h"
#include "game/frontend/story/StoryStart.h"
#include "game/kernel/IAnalytics.h"
#include "game/kernel/QuenorHeroID.h"
#include "game/kernel/StringExtensions.h"
#include "game/ui/ScreenAspectRatio.h"
#include "game/ui/UIPopupCollection.h"
#include "game/audio/QuenorSpecificAudio.h"
#include <cmath>
#include <map>

DESCRIBE(FrontEndPanel, MEMBER(LayoutElement_), MEMBER(HeroNameField_), MEMBER(TextPanel_), MEMBER(EgoButtonText_), MEMBER(EgoButton_),
    MEMBER(StartButton_), MEMBER(StoriesButton_), MEMBER(Sheet_), MEMBER(HeroImage_), MEMBER(Door_), MEMBER(AlterEgoText), MEMBER(HeroText),
    MEMBER(TurnSeconds), OPERATION(OnClickPanel), OPERATION(OnClickEgo), OPERATION(OnClickStart), OPERATION(OnClickStories))
DESCRIBE(FrontEndCharactorsHistoryScreen, BASE(HubScreen), MEMBER(ScrollItemTemplate), MEMBER(RootOfScrollViewContent),
    REQUIRED(FlashNewsHanlder), MEMBER(RevealSpeed), MEMBER(RevealWidth16X9), MEMBER(RevealWidth4X3))

// ---- a locker

static bool HasStory(const std::string& heroId) {
    for (auto& [id, series] : SeriesCollection::Library()->Series)
        if (series->ContainHero(heroId) && IsAnyActAvailable(*series)) return true;
    return false;
}

static QuenorHeroID IdOf(const Hero& hero) { return ToEnum<QuenorHeroID>(hero.UniqueID.str()); }

void FrontEndPanel::Initialise(Ref<FrontEndCharactorsHistoryScreen> screen, std::shared_ptr<const Hero> hero) {
    mScreen = screen;
    mHero = hero;
    if (auto heroes = HeroSettingsManager::Get())
        if (auto look = heroes->GetHeroSettingsByID(hero->UniqueID.str())) Door_->colour = look->UIColour;
    EgoButton_->setActive(OtherSelf() != nullptr);
    StartButton_->setActive(FrontEndMapDataManager::CheckHeroIsLocked(IdOf(*hero)));
    StoriesButton_->setActive(HasStory(hero->UniqueID.str()));
    ShowActor();
}

ActorRecord FrontEndPanel::OtherSelf() const {
    auto ids = mHero->GetRelatedActors(QuenorWritersToolTag::AlterEgo);
    return ids.empty() ? nullptr : QuenorWritersToolActorLibrary::GetActor(QuenorWritersToolTag::AlterEgo, ids.front().str());
}

// What the other self does by day is one of the game's texts.
void FrontEndPanel::ShowActor() {
    bool showsHero = mAlterEgoShowing == AlterEgoShowingEnum::Hero;
    ActorRecord actor = showsHero ? ActorRecord(mHero) : OtherSelf();
    HeroNameField_->text = StringExtensions::ToUpper(actor->Name);
    HeroImage_->figure = actor->UniqueID;
    TextPanel_->text = showsHero ? mHero->Description.str()
                                 : LocalizationManager::Get()->RequestText("BIO_" + StringExtensions::ToUpper(actor->UniqueID));
    EgoButtonText_->text = showsHero ? AlterEgoText : HeroText;
}

void FrontEndPanel::ShowPanel(float width) {
    mTargetWidth = width;
    TriggerOnReadEvent();
}

void FrontEndPanel::TriggerOnReadEvent() const {
    auto saves = UserSaveDataManager::Get();
    if (!saves) return;
    saves->ActiveProfile().ActiveBioReadHeroID = mHero->UniqueID;
    saves->Save();
}

void FrontEndPanel::Step(float seconds) {
    constexpr float near = 0.5f;
    float& width = LayoutElement_->width;
    if (width == mTargetWidth) return;
    width = mTargetWidth + (width - mTargetWidth) * std::exp(-mSpeed * seconds);
    if (std::abs(width - mTargetWidth) < near) width = mTargetWidth;
}

void FrontEndPanel::OnClickPanel() { mScreen->OnClickPanel(*this); }
void FrontEndPanel::OnClickStart() { mScreen->OnUserSelectStart(mHero->UniqueID.str()); }

void FrontEndPanel::OnClickStories() { mScreen->ShowIssuesOf(mHero->UniqueID.str()); }

// The sheet turns to its side, and comes back with the other one's bio.
void FrontEndPanel::OnClickEgo() {
    if (!OtherSelf()) return;
    mAlterEgoShowing = mAlterEgoShowing == AlterEgoShowingEnum::Civilian ? AlterEgoShowingEnum::Hero : AlterEgoShowingEnum::Civilian;
    PlayFX(mAlterEgoShowing == AlterEgoShowingEnum::Hero ? GameSFX::SFX::PANEL_SERIOUS : GameSFX::SFX::PANEL_SILLY);
    TriggerOnReadEvent();
    ReportBio();
    Ref<FrontEndPanel> self = this;
    stopTweens(Sheet_);
    tween(Sheet_, 0, 180, {TurnSeconds, 0, Ease::InOutSine}, [self](float degrees) {
        if (degrees > 90) self->ShowActor();
        self->Sheet_->transform.setRotation(Quaternion::euler({0, degrees > 90 ? degrees - 180 : degrees, 0}));
    });
}

void FrontEndPanel::ReportBio() const {
    static const std::map<std::string, std::pair<const char*, const char*>> reports = {{"tovira", {"Bio_Tovira", "Bio_Tovira"}},
        {"quarrix", {"Bio_Quarrix", "Bio_Quarrix"}}, {"yelna", {"Bio_Tovira_AlterEgo", "Bio_Yelna"}},
        {"orwen", {"Bio_Quarrix_AlterEgo", "Bio_Orwen"}}};
    auto found = reports.find(mAlterEgoShowing == AlterEgoShowingEnum::Hero ? mHero->UniqueID.str() : OtherSelf()->UniqueID.str());
    if (found == reports.end()) return;
    ReportEvent(found->second.first);
    ReportScreen(found->second.second, ScreenClass::Menus);
}

// ---- the room

void FrontEndCharactorsHistoryScreen::Initialize() {
    for (auto& hero : QuenorWritersToolActorLibrary::GetHeroes()) {
        auto panel = instantiate(ScrollItemTemplate, RootOfScrollViewContent)->get<FrontEndPanel>();
        panel->Initialise(this, hero);
        panel->SetSpeed(RevealSpeed);
        mCharactorPanels.push_back(panel);
    }
}

void FrontEndCharactorsHistoryScreen::Show() {
    HubScreen::Show();
    if (mCharactorPanels.empty()) Initialize();
    for (auto& panel : mCharactorPanels) panel->HidePanel();
    auto news = ReadersNewsDataController::Get();
    FlashNewsHanlder->SetDataAndActiveScrolling(news && news->ActiveNewsFeed ? news->ActiveNewsFeed->FlashNewsList : List<Text>());
}

void FrontEndCharactorsHistoryScreen::Back() {
    for (auto& panel : mCharactorPanels) if (panel->IsOpen()) return panel->HidePanel();
    HubScreen::Back();
}

void FrontEndCharactorsHistoryScreen::OnClickPanel(FrontEndPanel& panel) {
    input().ignoreSecondTouch();               // which would close it again
    if (auto view = mViewBaseContainer.as<FrontEndUIView>()) view->OnClickClickHero();
    bool opens = !panel.IsOpen();
    for (auto& other : mCharactorPanels) other->HidePanel();
    if (!opens) return;
    panel.ShowPanel(
        ScreenAspectRatioAlt::GetAspectRatio() == ScreenAspectRatioAlt::AspectRatio::AspectRatio_4x3 ? RevealWidth4X3 : RevealWidth16X9);
}

void FrontEndCharactorsHistoryScreen::OnUserSelectStart(const std::string& heroId) {
    ShowPage(FrontEndUIViewScreens::MapScreen);
    if (auto map = Map()) map->ChooseHero(ToEnum<QuenorHeroID>(heroId));
}

void FrontEndCharactorsHistoryScreen::ShowIssuesOf(const std::string& heroId) {
    auto popup = FindPopup<FrontEndIssuesByHeroPopup>(FrontEndUIViewPopups::FrontEndIssuesByHeroPopup);
    if (!popup) return;
    popup->SetUp(heroId);
    popup->Show();
}
