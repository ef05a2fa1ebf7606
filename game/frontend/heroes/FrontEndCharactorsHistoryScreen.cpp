#include "game/frontend/heroes/FrontEndCharactorsHistoryScreen.h"
#include "engine/core/Describe.h"
#include "engine/screen/Button.h"
#include "engine/screen/Label.h"
#include "engine/screen/Layout.h"
#include "engine/screen/Puppet.h"
#include "game/MissionsEngine/HeroSettingsManager.h"
#include "game/MissionsEngine/QuenorWritersToolActorLibrary.h"
#include "game/audio/QuenorSpecificAudio.h"
#include "game/frontend/map/FrontEndMapDataManager.h"
#include "game/frontend/map/FrontEndMapScreen.h"
#include "game/kernel/IAnalytics.h"
#include "game/kernel/StringExtensions.h"
#include "game/ui/ScreenAspectRatio.h"
#include <cmath>

DESCRIBE(FrontEndPanel, MEMBER(LayoutElement_), MEMBER(HeroNameField_), MEMBER(TextPanel_), MEMBER(EgoButtonText_), MEMBER(EgoButton_), MEMBER(StartButton_), MEMBER(HeroImage_),
    MEMBER(Door_), MEMBER(AlterEgoText), MEMBER(HeroText), OPERATION(OnClickPanel), OPERATION(OnClickEgo), OPERATION(OnClickStart))
DESCRIBE(FrontEndCharactorsHistoryScreen, BASE(HubScreen), MEMBER(ScrollItemTemplate), MEMBER(RootOfScrollViewContent), MEMBER(RevealWidth16X9), MEMBER(RevealWidth4X3))

// ---- a locker

static QuenorHeroID IdOf(const Hero& hero) { return ToEnum<QuenorHeroID>(hero.UniqueID.str()); }

void FrontEndPanel::Initialise(Ref<FrontEndCharactorsHistoryScreen> screen, std::shared_ptr<const Hero> hero) {
    mScreen = screen;
    mHero = hero;
    if (auto heroes = HeroSettingsManager::Get()) if (auto look = heroes->GetHeroSettingsByID(hero->UniqueID.str())) Door_->colour = look->UIColour;
    EgoButton_->setActive(OtherSelf() != nullptr);
    StartButton_->setActive(FrontEndMapDataManager::CheckHeroIsLocked(IdOf(*hero)));
    ShowActor(*hero);
}

ActorRecord FrontEndPanel::OtherSelf() const {
    auto ids = mHero->GetRelatedActors(QuenorWritersToolTag::AlterEgo);
    return ids.empty() ? nullptr : QuenorWritersToolActorLibrary::GetActor(QuenorWritersToolTag::AlterEgo, ids.front().str());
}

void FrontEndPanel::ShowActor(const Actor& actor) {
    HeroNameField_->text = StringExtensions::ToUpper(actor.Name);
    TextPanel_->text = mHero->Description;
    HeroImage_->figure = actor.UniqueID;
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
    constexpr float speed = 9, near = 0.5f;
    float& width = LayoutElement_->width;
    if (width == mTargetWidth) return;
    width = mTargetWidth + (width - mTargetWidth) * std::exp(-speed * seconds);
    if (std::abs(width - mTargetWidth) < near) width = mTargetWidth;
}

void FrontEndPanel::OnClickPanel() { mScreen->OnClickPanel(*this); }
void FrontEndPanel::OnClickStart() { mScreen->OnUserSelectStart(mHero->UniqueID.str()); }

void FrontEndPanel::OnClickEgo() {
    auto other = OtherSelf();
    if (!other) return;
    bool showsHero = mAlterEgoShowing == AlterEgoShowingEnum::Civilian;
    mAlterEgoShowing = showsHero ? AlterEgoShowingEnum::Hero : AlterEgoShowingEnum::Civilian;
    EgoButtonText_->text = showsHero ? AlterEgoText : HeroText;
    ShowActor(showsHero ? static_cast<const Actor&>(*mHero) : *other);
    TriggerOnReadEvent();
}

// ---- the room

void FrontEndCharactorsHistoryScreen::Initialize() {
    for (auto& hero : QuenorWritersToolActorLibrary::GetHeroes()) {
        auto panel = instantiate(ScrollItemTemplate, RootOfScrollViewContent)->get<FrontEndPanel>();
        panel->Initialise(this, hero);
        mCharactorPanels.push_back(panel);
    }
}

void FrontEndCharactorsHistoryScreen::Show() {
    HubScreen::Show();
    if (mCharactorPanels.empty()) Initialize();
    for (auto& panel : mCharactorPanels) panel->HidePanel();
    if (auto audio = AudioController::Get()) audio->LowerMusicVolumn();
}

void FrontEndCharactorsHistoryScreen::Hide() {
    bool wasShown = object().isSwitchedOn();
    HubScreen::Hide();
    if (auto audio = AudioController::Get(); audio && wasShown) audio->IncreaseMusicVolunm();
}

void FrontEndCharactorsHistoryScreen::Back() {
    for (auto& panel : mCharactorPanels) if (panel->IsOpen()) return panel->HidePanel();
    HubScreen::Back();
}

void FrontEndCharactorsHistoryScreen::OnClickPanel(FrontEndPanel& panel) {
    if (auto view = mViewBaseContainer.as<FrontEndUIView>()) view->OnClickClickHero();
    bool opens = !panel.IsOpen();
    for (auto& other : mCharactorPanels) other->HidePanel();
    if (!opens) return;
    panel.ShowPanel(ScreenAspectRatioAlt::GetAspectRatio() == ScreenAspectRatioAlt::AspectRatio::AspectRatio_4x3 ? RevealWidth4X3 : RevealWidth16X9);
    ReportScreen("Bio_" + panel.GetHero().Name.str(), ScreenClass::Menus);
}

void FrontEndCharactorsHistoryScreen::OnUserSelectStart(const std::string& heroId) {
    ShowPage(FrontEndUIViewScreens::MapScreen);
    if (auto map = Map()) map->ChooseHero(ToEnum<QuenorHeroID>(heroId));
}
