// The part of FrontEndMapScreen that handles the heroes: the choice of the hero who plays, and the heroes who join.
#include "engine/core/Letters.h"
#include "engine/core/Log.h"
#include "engine/screen/Input.h"
#include "engine/screen/Label.h"
#include "engine/screen/ScrollList.h"
#include "game/MissionsEngine/HeroSettingsManager.h"
#include "game/NAS_PickACard/Controller/PickACardDesignerDataManager.h"
#include "game/NAS_PickACard/Controller/PickACardPlayerSaveDataManager.h"
#include "game/NAS_PickACard/GamePlay/EncounterStage.h"
#include "game/NAS_PickACard/GamePlay/VARORARunManager.h"
#include "game/NAS_PickACard/View/Popups/UnlockPopups.h"
#include "game/audio/GameSFX.h"
#include "game/frontend/map/FrontEndMapDataManager.h"
#include "game/frontend/map/FrontEndMapScreen.h"
#include "game/frontend/map/FrontMapMainButton.h"
#include "game/kernel/GlobalData.h"
#include "game/kernel/IAnalytics.h"
#include "game/kernel/QuenorHeroID.h"
#include "game/kernel/StringExtensions.h"
#include "game/ui/UIPopupCollection.h"
#include "game/ui/UITweens.h"
#include <algorithm>

using Quenor_2_0::PlayerData::Controller::CardGameProgress;
using Quenor_2_0::PlayerData::Controller::PickACardPlayerSaveDataManager;
using Tarnwick::NASPickACard::GamePlay::Narrate;
using Tarnwick::NASPickACard::GamePlay::VARORARunManager;
using Tarnwick::NASPickACard::Model::RunType;
using Tarnwick::NASPickACard::Controller::PickACardDesignerDataManager;
using Lookups = FrontEndMapDataManager;
using enum QuenorHeroID;

std::vector<Ref<FrontEndCharacterSelectButton_PAC>> FrontEndMapScreen::CharacterButtons() const {
    return object().findAllBelow<FrontEndCharacterSelectButton_PAC>(Find::All);
}

void FrontEndMapScreen::InitialiseHeroButtons() {
    for (auto& button : CharacterButtons())
        button->Initialise(!Lookups::IsHeroUnlocked(button->HeroID), {this, &FrontEndMapScreen::OnSelectCharacter});
}

void FrontEndMapScreen::InitialiseHero() {
    InitialiseHeroButtons();
    if (!Lookups::IsHeroUnlocked(CardGameProgress().CurrentSelectHero)) {
        CardGameProgress().HeroUnlockedStatus[tovira] = true;
        CardGameProgress().CurrentSelectHero = tovira;
        InitialiseHeroButtons();
    }
    OnSelectCharacter(CardGameProgress().CurrentSelectHero);
}

// Two heroes join when the player has completed their story. If the save file with the heroes was lost, it can happen that both should join
// now. Then one of them joins later, because each has a welcome popup.
void FrontEndMapScreen::RecruitForStories() { if (!RecruitForStory(cadrel, "CadrelStory2")) RecruitForStory(sarnel, "SarnelStory"); }

bool FrontEndMapScreen::RecruitForStory(QuenorHeroID hero, const std::string& storyRun) {
    auto& finished = PickACardPlayerSaveDataManager::Get()->ActiveStoryData.CompletedStoryRun;
    if (Lookups::IsHeroUnlocked(hero) || std::find(finished.begin(), finished.end(), storyRun) == finished.end()) return false;
    CardGameProgress().HeroUnlockedStatus[hero] = true;
    CardGameProgress().HerobarNeedAutoScroll = true;
    CardGameProgress().HeroNewlyUnlocked = hero;
    ShowNewHero(hero, {this, &FrontEndMapScreen::ReloadCharacter});
    return true;
}

void FrontEndMapScreen::OnClickLockedHero() { ExplainLocked(Lookups::CheckNextHeroToUnlock()); }

// The narrator explains what has to happen before this hero joins. Does nothing when the player sees the map for the first time, and has to
// choose a hero.
void FrontEndMapScreen::ExplainLocked(QuenorHeroID hero) {
    auto data = PickACardDesignerDataManager::Get();
    auto next = Lookups::CheckNextHeroToUnlock();
    auto& runs = VARORARunManager::Get()->CurrentRunList;
    bool isMastermindHere = std::ranges::any_of(runs, [](auto& run) { return run->GetRunType() == RunType::Mastermind; });
    auto situation = !Lookups::ComesWithMasterminds(hero) ? "Tower"
        : hero != next                                    ? "Later"
        : hero == kestro                                  ? "First"
        : isMastermindHere                                ? "Here"
                                                          : "Soon";
    auto dialog = data->NarrativeDialogCollection.GetNarrativeDialog(std::string("LockedHero_") + situation);
    if (!dialog || OnBoardingAction.hasListeners()) return;
    auto narration = *dialog;
    auto nameOfHero = [&](QuenorHeroID id) {
        auto deck = data->HeroDecksCollection.GetNoneFTUHeroDeck(id);
        return deck ? deck->DisplayName.str() : std::string(nameOf(id));
    };
    for (auto& line : narration.Sentences) {
        replaceAll(line.edit(), "[NEW_HERO]", nameOfHero(hero));
        replaceAll(line.edit(), "[NEXT_HERO]", nameOfHero(next));
    }
    Narrate(narration, {});
}

void FrontEndMapScreen::OnSelectCharacter(QuenorHeroID hero) {
    if (Lookups::CanJoinNow(hero)) return OnClickUnlockCurrentHero();
    if (!Lookups::IsHeroUnlocked(hero)) return ExplainLocked(hero);
    auto deck = PickACardDesignerDataManager::Get()->HeroDecksCollection.GetNoneFTUHeroDeck(hero);
    if (!deck) return logError(std::string(nameOf(hero)) + " has no deck, and can't be chosen.");
    mSelectedHero = hero;
    HeroSettingsManager::Get()->SetHero(std::string(nameOf(hero)));
    HeroName_->text = StringExtensions::ToUpper(deck->DisplayName);
    ShowHeroIcon(HeroIcon_, hero);
    PlayFX(GameSFX::SFX::SFX_UI_ButtonSmall);
    for (auto& button : CharacterButtons()) {
        button->OnHeroSelect(button->HeroID == hero);
        if (button->HeroID == hero) button->Pulse(false);
    }
    if (CardGameProgress().HeroNewlyUnlocked == hero) CardGameProgress().HeroNewlyUnlocked = tovira;

    CharacterSelection_->setActive(false);
    if (auto view = mViewBaseContainer.as<FrontEndUIView>()) view->OnClickClickHero();
    if (!mIsInitialised) return;
    PickACardPlayerSaveDataManager::Get()->Save();
    OnClickHerosButton(false);
    OnBoardingAction();
    CheckHeroDeckNewlLabelState();
}

void FrontEndMapScreen::OnClickHerosButton(bool enabled) {
    input().ignoreSecondTouch();               // the bar moves, so a second touch would hit another hero
    Curtain_->setActive(enabled);
    auto slide = CharacterSelection_->get<UITween2DPositionFromTo>();
    if (!enabled) {
        slide->AnimateReverseFromCurrentValue();
        if (!mHintDelay) mHintDelay = start(PointAtNextStep());
        return InitialiseHeroButtons();
    }
    mHint = nullptr;                           // the bar covers the object at which the hand points
    slide->AnimateForwardFromCurrentValue();
    PlayFX(GameSFX::SFX::SFX_UI_ButtonSmall);
    auto newHero = CardGameProgress().HeroNewlyUnlocked;
    for (auto& button : CharacterButtons()) if (newHero != tovira && button->HeroID == newHero) button->Pulse(true);
    if (!std::exchange(CardGameProgress().HerobarNeedAutoScroll, false)) return;
    constexpr float offset = 500;
    auto& content = HeroScroll_->content->transform;
    content.setPosition(Vector2(content.position().x - offset, content.position().y));
}

// While the hero bar is open, the pointing hand shows a hero who can play the chosen run, or a hero who has just joined. If there is
// neither, it shows the current hero, because a touch on the current hero closes the bar.
Ref<Object> FrontEndMapScreen::HintTarget() const {
    if (!Curtain_->isSwitchedOn() || OnBoardingAction.hasListeners()) return nullptr;
    auto wanted = CardGameProgress().HeroNewlyUnlocked == tovira ? mSelectedHero : CardGameProgress().HeroNewlyUnlocked;
    if (mSelectedRun && !CheckEligableHeroes(mSelectedRun))
        for (auto& hero : mSelectedRun->EligableHeroes) if (Lookups::IsHeroUnlocked(hero)) wanted = hero;
    for (auto& button : CharacterButtons()) if (button->HeroID == wanted) return &button->object();
    return nullptr;
}

// Closes the hero bar. Does nothing when the player sees the map for the first time, and has to choose a hero.
void FrontEndMapScreen::Back() {
    if (Curtain_->isSwitchedOn() && !OnBoardingAction.hasListeners()) OnClickHerosButton(false);
}

void FrontEndMapScreen::OnClickUnlockCurrentHero() {
    auto next = Lookups::CheckNextHeroToUnlock();
    if (next != tovira) {
        CardGameProgress().HeroUnlockedStatus[next] = true;
        CardGameProgress().MastermindFinished = 0;
        CardGameProgress().HeroNewlyUnlocked = next;
        if (next == kestro) ReportEvent("FTUE_kestro");
        ReportEvent("Hero_Unlocked", {{"Hero_Unlocked", std::string(nameOf(next))}});
        ShowNewHero(next, {this, &FrontEndMapScreen::ReloadCharacter});
    }
    PickACardPlayerSaveDataManager::Get()->Save();
}

void FrontEndMapScreen::UnlockNewHeroDebug(QuenorHeroID heroID) {
    CardGameProgress().HeroUnlockedStatus[heroID] = true;
    CardGameProgress().MastermindFinished = 0;
    ShowNewHero(heroID, {this, &FrontEndMapScreen::ReloadCharacter});
}

void FrontEndMapScreen::ShowNewHero(QuenorHeroID hero, Action onClose) {
    auto popup = LoadedFrontEnd()->PopupLibrary().GetPopUp<Tarnwick::NASPickACard::View::VARORAUnlockNewHero>(
        GlobalPopUps::VARORAUnlockNewHero);
    if (!popup) return onClose();
    popup->Show();
    popup->LoadHeroUnlockAnimation(hero);
    popup->SetUpActions(onClose);
}

void FrontEndMapScreen::ReloadCharacter() {
    InitialiseHeroButtons();
    auto next = Lookups::CheckNextHeroToUnlock();
    heroIconController_->ReloadHeroIcon(next);
    Narrate(std::string(nameOf(next)), {});
    OnClickHerosButton(true);
}

void FrontEndMapScreen::CheckHeroDeckNewlLabelState() {
    auto deck = PickACardDesignerDataManager::Get()->HeroDecksCollection.GetNoneFTUHeroDeck(GlobalData::Get()->ActiveSelectedHero);
    HeroDeckButton_->SetNewLabelState(deck && CardGameProgress().DictionaryProgressData.CheckIfAnyHeroDeckCardsAreNew(deck));
}
