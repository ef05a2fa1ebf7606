#include "game/frontend/decks/FrontEndDeckScreens.h"
#include "engine/core/Describe.h"
#include "engine/screen/Label.h"
#include "engine/screen/Puppet.h"
#include "game/NAS_PickACard/Controller/PickACardPlayerSaveDataManager.h"
#include "game/NAS_PickACard/GamePlay/EncounterStage.h"
#include "game/NAS_PickACard/View/Decks/HeroDeckCardInfo.h"
#include "game/NAS_PickACard/View/Decks/HeroDeckSubScreen.h"
#include "game/NAS_PickACard/View/Decks/HeroDeckTabs.h"
#include "game/audio/QuenorSpecificAudio.h"
#include "game/frontend/map/FrontEndMapScreen.h"
#include "game/kernel/GlobalData.h"
#include "game/kernel/IAnalytics.h"
#include "game/kernel/QuenorHeroID.h"
#include "game/kernel/StringExtensions.h"

DESCRIBE(FrontEndDeckScreenBase, BASE(HubScreen), MEMBER(TabHandler_), MEMBER(HeroDeckInfo_))
DESCRIBE(FrontEndHeroDeckScreen, BASE(FrontEndDeckScreenBase), MEMBER(HeroIcon_), MEMBER(HeroID_), MEMBER(HeroDeckLevel_))
DESCRIBE(FrontEndHeroDeckDictionaryScreen, BASE(FrontEndDeckScreenBase), MEMBER(Dictionary_))

using Quenor_2_0::PlayerData::Controller::PickACardPlayerSaveDataManager;
using Tarnwick::NASPickACard::GamePlay::NarratorLocation;
using Tarnwick::NASPickACard::GamePlay::Narrate;
using Tab = FrontEndDeckScreenBase::Tab;

// ---- what both screens have in common

void FrontEndDeckScreenBase::Show() {
    InitialOnBoarding();
    Initialize();
    HeroDeckInfo_->HideImmidiate();
    HubScreen::Show();
    ShowPageOf(Settings().firstPage);
    ReportEvent(Settings().event);
}

void FrontEndDeckScreenBase::InitialOnBoarding() {
    if (!IsOnboardingDone(Settings().tutorial))
        Narrate(Settings().narrator,
            {.location = NarratorLocation::Left_Bottom, .onHide = Action(this, [this] { MarkOnboardingDone(Settings().tutorial); })});
}

void FrontEndDeckScreenBase::Initialize() {
    auto global = GlobalData::Get();
    mSubScreens = object().findAllBelow<Page>(Find::All);
    mActiveScreen = nullptr;
    TabHandler_->SetUp({this, &FrontEndDeckScreenBase::OnUserSelectTabAction});
    for (auto& page : mSubScreens) {
        page->SetUpPage(global->ActiveSelectedHero, global->ActiveSelectedDeckId, Settings().showsLevels);
        page->CheckNewLabelState.clear();
        page->CheckNewLabelState.add(this, &FrontEndDeckScreenBase::ForceCheckNewLabelState);
        page->HideImmediately();
    }
}

void FrontEndDeckScreenBase::ShowPageOf(Tab tabId) {
    for (auto& page : mSubScreens) if (page->GetSubScreenType() == tabId) mActiveScreen = page;
    if (!mActiveScreen) return;
    mActiveScreen->Show();
    mActiveScreen->FlipCards();
    OnPageShown();
}

void FrontEndDeckScreenBase::OnUserSelectTabAction(Tab tabId) {
    if (mActiveScreen) {
        mActiveScreen->HideImmediately();
        mActiveScreen->ForceCardsFlip(true);
    }
    ShowPageOf(tabId);
}

void FrontEndDeckScreenBase::ForceCheckNewLabelState(Tab tabId) { TabHandler_->ForceCheckNewLabelState(tabId); }

void FrontEndDeckScreenBase::Back() {
    if (HeroDeckInfo_->object().isActive()) return HeroDeckInfo_->HideImmidiate();
    TabHandler_->CleanUp();
    for (auto& page : mSubScreens) page->CleanUp();
    if (auto map = Map()) map->CheckMainScreenButtonsState();
    HubScreen::Back();
}

// ---- the hero's cards

const FrontEndDeckScreenBase::PageSettings& FrontEndHeroDeckScreen::Settings() const {
    static const PageSettings own{
        true, Tab::Actions, OnBoardingEventUniqueId::HeroDeckScreen, "OnBoarding_HeroDeck_FTUE", "Hero_deck_opened"};
    return own;
}

void FrontEndHeroDeckScreen::Show() {
    FrontEndDeckScreenBase::Show();
    if (auto audio = GameAudio()) audio->PlayScientificMusic();
    auto* deck = PickACardPlayerSaveDataManager::Get()->ActiveData.GetHeroDeck(GlobalData::Get()->ActiveSelectedDeckId);
    int deckLevel = 1;                         // the level of a deck is 1 plus the levels of all its cards
    if (deck) for (auto* levels : {&deck->ActionLevels, &deck->AdverbLevels}) for (auto& [card, level] : *levels) deckLevel += level;
    SetHeroPanel(std::string(nameOf(GlobalData::Get()->ActiveSelectedHero)), deckLevel);
}

void FrontEndHeroDeckScreen::SetHeroPanel(const std::string& heroID, int heroDeckLevel) {
    HeroID_->text = StringExtensions::ToPascalCase(heroID).str();
    HeroIcon_->findBelow<Puppet>(Find::All)->figure = heroID;
    HeroDeckLevel_->text = std::to_string(heroDeckLevel);
}

void FrontEndHeroDeckScreen::Back() {
    PickACardPlayerSaveDataManager::Get()->Save();
    FrontEndDeckScreenBase::Back();
}

// ---- the dictionary, which shows all words

const FrontEndDeckScreenBase::PageSettings& FrontEndHeroDeckDictionaryScreen::Settings() const {
    static const PageSettings own{
        false, Tab::Targets, OnBoardingEventUniqueId::DictonaryScreen, "OnBoarding_Dictionary_FTUE", "Dictionary_opened"};
    return own;
}

void FrontEndHeroDeckDictionaryScreen::Show() {
    FrontEndDeckScreenBase::Show();
    if (auto audio = GameAudio()) audio->PlayDictionaryMusic();
}

void FrontEndHeroDeckDictionaryScreen::OnPageShown() {
    Dictionary_->SpawnDictionary({this, &FrontEndHeroDeckDictionaryScreen::SnapTo}, mActiveScreen->GetListOfCardsOnScreen());
}

void FrontEndHeroDeckDictionaryScreen::SnapTo(std::string key) { mActiveScreen->SnapTo(key); }
