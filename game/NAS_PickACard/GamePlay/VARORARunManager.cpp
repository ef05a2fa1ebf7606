#include "game/NAS_PickACard/GamePlay/VARORARunManager.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "game/MissionsEngine/HeroSettingsManager.h"
#include "game/NAS_PickACard/Controller/PickACardDesignerDataManager.h"
#include "game/NAS_PickACard/Controller/PickACardPlayerSaveDataManager.h"
#include "game/NAS_PickACard/Controller/PickACardRunTimeDataManager.h"
#include "game/NAS_PickACard/GamePlay/EncounterStage.h"
#include "game/NAS_PickACard/GamePlay/VARORAEventManager.h"
#include "game/audio/QuenorSpecificAudio.h"
#include "game/kernel/GameContextManager.h"
#include "game/kernel/GlobalData.h"
#include "game/kernel/IAchievements.h"
#include "game/kernel/IAnalytics.h"
#include "game/kernel/QuenorHeroID.h"
#include "game/onboarding/flags/OnBoardingManagerPAC.h"

namespace Tarnwick::NASPickACard::GamePlay {

using Controller::PickACardDesignerDataManager;
using Controller::PickACardRunTimeDataManager;
using Quenor_2_0::PlayerData::Controller::PickACardPlayerSaveDataManager;

DESCRIBE(VARORARunDesignerData, MEMBER(HeroPointsAwarded_GeneralRun), MEMBER(HeroPointsAwarded_EmergencyRun),
    MEMBER(HeroPointsAwarded_MastermindRun), MEMBER(EmergencyRunTimeLimit), MEMBER(AdverbChainBonusDamage_BaseChain),
    MEMBER(AdverbChainBonusDamage_ExtraCardModifier), MEMBER(EmergencyRunCurrentMastermindChance), MEMBER(EmergencyRunNextMastermindChance),
    MEMBER(CollectableSpawnChance), MEMBER(MaxiumRunAtSameTime))
DESCRIBE(VARORARunManager, MEMBER(DesignerData_), MEMBER(TempEventRoot_))

void RegisterSeenCard(NASCardType type, const std::string& cardId) {
    if (auto runs = VARORARunManager::Get()) runs->UserAnalyticsController.RegisterNASEventCardInteraction(type, cardId);
}

int VARORARunDesignerData::GetHeroPoints(RunType type) const {
    return type == RunType::Mastermind ? HeroPointsAwarded_MastermindRun
        : type == RunType::Emergency   ? HeroPointsAwarded_EmergencyRun
                                       : HeroPointsAwarded_GeneralRun;
}

int VARORARunDesignerData::GetChainBonusPoints(int cardCount) const {
    return cardCount == 2 ? AdverbChainBonusDamage_BaseChain
        : cardCount == 3  ? AdverbChainBonusDamage_BaseChain + AdverbChainBonusDamage_ExtraCardModifier
                          : 0;
}

void VARORARunManager::Created() {
    VelmoSingleton::Created();
    ShuffleRunOptions();
}

void VARORARunManager::Step(float seconds) {
    UpdateEmergencyCountDown(seconds);
    timeInRun += seconds;
}

// ---- setting up a run

void VARORARunManager::SetUpRun(RunType type, const std::string& runId, QuenorHeroID hero, const std::string& heroDeckId) {
    LoadRun(type, runId, hero, heroDeckId);
    StoreInGlobalData();
    LoadEventPrefabs();
    EventsFinished = 0;
    timeInRun = 0;
    mRunCompleted = IsOnboardingRun = IsUpgradeOffered = false;
    ReportEvent(
        "mission_Started", {{"MissionName", runId}, {"HeroID", std::string(nameOf(hero))}, {"MissionType", std::string(nameOf(type))}});
    VARORAAnalytics::LogFirstGeneralRun(hero);
    ReportScreen(runId, PACScreenClass::Traversal);
}

void VARORARunManager::SetUpOnBordingRun(RunType type, const std::string& runId, QuenorHeroID hero, const std::string& heroDeckId) {
    SetUpRun(type, runId, hero, heroDeckId);
    IsOnboardingRun = true;
    ReportEvent("Tutorial_Begin");
}

void VARORARunManager::SetUpEventPlaygroundRun(RunType type, const std::string& runId, QuenorHeroID hero, const std::string& heroDeckId) {
    IsEventPlaygroundRunThrough = true;
    LoadRun(type, runId, hero, heroDeckId);
}

void VARORARunManager::LoadRun(RunType type, const std::string& runId, QuenorHeroID hero, const std::string& heroDeckId) {
    ActiveHeroDeckId = heroDeckId;
    ActiveHeroId = hero;
    ActiveRun = PickACardDesignerDataManager::Get()->RunCollection.GetRun(type, runId);
    ActiveRuntimeHeroDeck = PickACardRunTimeDataManager::Get()->LoadPlayerHeroDeck(heroDeckId);
    LoadActiveRunDeck();
    UserAnalyticsController = {};
}

// Stores the hero, the deck and the run where other parts of the game read them: in GlobalData, and the hero also in HeroSettingsManager.
void VARORARunManager::StoreInGlobalData() {
    HeroSettingsManager::Get()->SetHero(std::string(nameOf(ActiveHeroId)));
    auto global = GlobalData::Get();
    global->ActiveSelectedHero = ActiveHeroId;
    global->ActiveSelectedDeckId = ActiveHeroDeckId;           // in the tutorial's run, this isn't the hero's normal deck
    global->ActiveRun = ActiveRun;
}

void VARORARunManager::LoadActiveRunDeck() {
    if (!ActiveRun) return;
    ActiveRunDeck = {};
    if (auto* run = dynamic_cast<const MastermindRun*>(ActiveRun.get()))
        for (auto& card : PickACardRunTimeDataManager::Get()->LoadRuntimeNarativeCards(*run))
            ActiveRunDeck.AddRuntimeCard(NASCardType::Narrative, card);
}

// Creates the run's events. An event that can't be placed in the street is left out, which makes the run shorter.
void VARORARunManager::LoadEventPrefabs() {
    if (!ActiveRun || ActiveRun->RunUniqueId.empty()) return logWarning("Active event data is null returning early !");
    for (auto& [id, event] : EventSpawned) if (event) event->destroy();       // removes events that are left over from an earlier run
    EventSpawned = {};
    for (auto& id : ActiveRun->EventIds) {
        auto prefab = PacEventUtils::GetEventPrefab(id);
        if (!prefab) {
            logError("The event " + id.str() + " of " + ActiveRun->RunUniqueId.str() + " can't be placed");
            continue;
        }
        auto event = EventSpawned[id] = instantiate(prefab, TempEventRoot_);
        if (auto encounter = event->findBelow<IEventInStreet>(Find::All)) encounter->SetEventId(id);
    }
}

bool VARORARunManager::CanBePlayed() const {
    bool hasEvents = IsEventPlaygroundRunThrough || !EventSpawned.empty();
    return hasEvents && ActiveRuntimeHeroDeck && !ActiveRuntimeHeroDeck->GetRuntimeCardList(NASCardType::Action).empty();
}

void VARORARunManager::SetEventLocations(const std::vector<Ref<Object>>& locations) {
    if (int(locations.size()) < NumberOfEvents())
        return logError("EEEK array mismatch. " + ActiveRun->RunUniqueId.str() + " has " + std::to_string(NumberOfEvents())
            + " events, and its street has room for " + std::to_string(locations.size()));
    std::size_t i = 0;
    for (auto& [id, event] : EventSpawned) {
        event->setParent(locations[i++]);
        event->transform.setPosition(Vector3{});
        event->transform.setRotation(Quaternion{});
    }
}

// ---- the comics before and after a run

void VARORARunManager::LoadIntro(Action onEnd) { PlayRunComic(ActiveRun ? ActiveRun->IntroSequence : Text(), onEnd); }
void VARORARunManager::LoadOutro(Action onEnd) { PlayRunComic(ActiveRun ? ActiveRun->OutroSequence : Text(), onEnd); }

void VARORARunManager::PlayRunComic(const Text& sequence, Action onEnd) {
    FinishedIntroOutro = false;
    auto end = [this, onEnd] {
        OnComicOver();
        onEnd();
    };
    PlayComic(sequence, ActiveHeroDeckId, {this, end});
    if (!FinishedIntroOutro && ActiveRun->OnBoardingRun && !IsOnboardingDone(OnBoardingEventUniqueId::TraversalHeroControl))
        ReportEvent("FTUE_intro_panel");
}

void VARORARunManager::OnComicOver() {
    FinishedIntroOutro = true;
    if (mRunCompleted && !IsOnboardingRun) ShowCardUpgradePopup();
}

// ---- the end of an encounter, and of the run

void VARORARunManager::CountWin() {
    using enum OnBoardingEventUniqueId;
    if (IsEventPlaygroundRunThrough || !ActiveRun || mRunCompleted) return;
    ++EventsFinished;
    VARORAAnalytics::LogEventCompleted();
    if (ActiveRun->GetRunType() == RunType::Story)
        VARORAAnalytics::LogStoryEvent(ActiveRun->RunUniqueId, false, EventsFinished, ActiveHeroId);
    if (EventsFinished < NumberOfEvents()) return;

    UserAnalyticsController.OnFinishRun();
    mRunCompleted = true;
    if (IsOnboardingRun) {
        ReportProgress(AchievementIDS::COMPLETED_TUTORIAL);
        MarkOnboardingDone(CoreGamePlay);
        MarkOnboardingDone(TraversalHeroControl);
    } else {
        OnCompleteRun();
    }
    PickACardPlayerSaveDataManager::Get()->Save();             // saves all progress of this win together
}

void VARORARunManager::CheckRunFinished() {
    if (!ActiveEventSuccess || IsEventPlaygroundRunThrough || !ActiveRun) return;
    if (!mRunCompleted) {
        auto encounter = VARORAEventManager::Get();
        auto* event = encounter && encounter->ActiveEventData ? EventSpawned.find(encounter->ActiveEventData->ActiveEventId()) : nullptr;
        if (event && *event) (*event)->destroy();
        return;
    }
    if (!IsOnboardingRun) return LoadOutro();
    if (auto audio = GameAudio()) {
        audio->StopFX(GameSFX::SFX::CityAmbience);
        audio->StopFX(GameSFX::SFX::CiryRoofAmbience);
    }
    ReturnToFrontEnd();
}

void VARORARunManager::OnCompleteRun() {
    using enum OnBoardingEventUniqueId;
    auto& player = PickACardPlayerSaveDataManager::Get()->ActiveData;
    player.DeckToUpgrade = ActiveHeroDeckId;
    if (auto& chosen = GlobalData::Get()->ActiveRun) ActiveRun = chosen;
    UpdateRunProgress();
    mCurrentFinishedRun = ActiveRun;
    auto type = ActiveRun->GetRunType();
    player.HeroPoints += DesignerData_.GetHeroPoints(type);
    if (type == RunType::General) {
        int number = 1;
        for (auto flag : {FirstGeneralRun, SecondGeneralRun, ThirdGeneralRun}) {
            if (!IsOnboardingDone(flag)) {
                MarkOnboardingDone(flag);
                ReportEvent("FTUE_general" + std::to_string(number) + "_completed");
                break;
            }
            ++number;
        }
    }
    if (type == RunType::Story && ActiveRun->RunUniqueId == "VantorStory3")
        PickACardPlayerSaveDataManager::Get()->ActiveStoryData.VantorStoryFinished = true;
    char time[40];
    std::snprintf(time, sizeof time, "%g Seconds ", double(timeInRun));
    ReportEvent("Mission_Complete", {{"MissionName", ActiveRun->RunUniqueId.str()}, {"FinishTime", std::string(time)}});
    timeInRun = 0;

    if (type == RunType::General && player.StoryProgressionStep >= int(player.GeneralRunFinished.size()))
        player.GeneralRunFinished.push_back(ActiveRun->RunUniqueId);
    if (type == RunType::Mastermind) mCurrentMasterMindRun = nullptr;
    if (type == RunType::Emergency) mCurrentEmergencyRun = nullptr;
}

void VARORARunManager::UpdateRunProgress() {
    using enum OnBoardingEventUniqueId;
    auto save = PickACardPlayerSaveDataManager::Get();
    auto& player = save->ActiveData;
    switch (ActiveRun->GetRunType()) {
    case RunType::Mastermind:
        ++player.MastermindFinished;
        player.StoryProgressionStep = 0;
        player.GeneralRunFinished = {};        // forgets the general runs that led to the mastermind, who is now defeated
        MasterMindDefeated();
        if (ActiveRun->OnBoardingRun && !IsOnboardingDone(OnboardingMastermindRunComplete))
            MarkOnboardingDone(OnboardingMastermindRunComplete);
        break;
    case RunType::General:
        player.StoryProgressionStep = std::min(player.StoryProgressionStep + 1, 3);
        break;
    case RunType::Story: {
        auto& story = save->ActiveStoryData;
        if (!std::ranges::count(story.CompletedStoryRun, ActiveRun->RunUniqueId)) story.CompletedStoryRun.push_back(ActiveRun->RunUniqueId);
        auto* run = dynamic_cast<const StoryRun*>(ActiveRun.get());
        story.CurrentStoryRun = run ? run->NextStoryRun : Text("");
        break;
    }
    case RunType::Emergency: break;
    }
}

void VARORARunManager::MasterMindDefeated() {
    auto save = PickACardPlayerSaveDataManager::Get();
    auto& mastermind = save->ActiveData.CurrentMasterMind;
    ReportProgress(AchievementIDS::DEFEAT_SUPERVILLAIN);
    ReportEvent("Mastermind_Defeated", {{"Mastermind_Name", std::string(nameOf(mastermind))}});
    mastermind = MastermindId((int(mastermind) + 1) % 4);
    if (mastermind == MastermindId::Vantor && !save->ActiveStoryData.VantorStoryFinished) mastermind = MastermindId::Mordrake;
}

void VARORARunManager::ShowCardUpgradePopup() {
    auto popups = manager<IRunPopups>();
    if (!popups) return void(start(ReturnLater()));
    IsUpgradeOffered = true;
    if (auto hero = manager<IEncounterHero>()) hero->Pause();
    popups->ShowCardUpgrade(GetCardToUpgrade(), {this, &VARORARunManager::ReturnToFrontEnd});
}

void VARORARunManager::OfferOwedUpgrade() {
    auto popups = manager<IRunPopups>();
    std::string deck = PickACardPlayerSaveDataManager::Get()->ActiveData.DeckToUpgrade.str();
    if (deck.empty() || !popups) return;
    ActiveHeroDeckId = deck;
    ActiveRuntimeHeroDeck = PickACardRunTimeDataManager::Get()->LoadPlayerHeroDeck(deck);
    popups->ShowCardUpgrade(GetCardToUpgrade(), {this, &VARORARunManager::OnUpgradeOver});
}

void VARORARunManager::OnUpgradeOver() {
    IsUpgradeOffered = false;
    PickACardPlayerSaveDataManager::Get()->ActiveData.DeckToUpgrade = {};
}

// Returns up to five random cards that can still reach a higher level. The drop rates of the run's type decide how often an action or an
// adverb is chosen. If no actions are left, adverbs are used instead, and the other way round.
CardList VARORARunManager::GetCardToUpgrade() const {
    auto data = PickACardRunTimeDataManager::Get();
    auto upgradable = [](const auto& cards) {
        CardList all;
        for (auto& card : cards) if (card->CardLevelInfo && card->CardLevelInfo->Level <= 4) all.push_back(card);
        return all;
    };
    auto actions = upgradable(data->GetRuntimeActionCardsList(ActiveHeroDeckId)),
         adverbs = upgradable(data->GetRuntimeAdverbCardsList(ActiveHeroDeckId));
    auto* rate = PickACardDesignerDataManager::Get()->CardLevelingDataCollection.RunCardDropRateDataCollection.find(
        ActiveRun ? ActiveRun->GetRunType() : RunType::General);
    float actionRate = rate ? float(rate->ActionCardDropRate) : 1, adverbRate = rate ? float(rate->AdverbCardDropRate) : 1;
    CardList offer;
    while (int(offer.size()) < CardLevelingDataCollection::CardDropNumber && !(actions.empty() && adverbs.empty())) {
        // `roll` is a random number. If it is below the lower one of the two rates, the kind of card with this rate is chosen.
        float roll = host().chance.real(0, actionRate + adverbRate);
        bool isAction = actionRate < adverbRate ? roll < actionRate : roll >= adverbRate;
        auto& pool = isAction ? (actions.empty() ? adverbs : actions) : (adverbs.empty() ? actions : adverbs);
        auto i = std::size_t(host().chance.between(0, int(pool.size())));
        offer.push_back(pool[i]);
        pool.erase(pool.begin() + std::ptrdiff_t(i));
    }
    return offer;
}

Routine VARORARunManager::ReturnLater() {
    co_await nextFrame();
    ReturnToFrontEnd();
}

void VARORARunManager::ReturnToFrontEnd() {
    OnUpgradeOver();
    GameContextManager::Get()->ChangeContext(GameContextId::FrontEnd);
    ShuffleRunOptions();
}

}
