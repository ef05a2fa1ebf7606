// The spine of a card run: sets it up, counts its encounters, and at its end saves progress, awards hero points and offers
// upgrades. It also decides which runs the city map offers (RunOffers.cpp), and so stays from start to end.
#pragma once
#include "game/NAS_PickACard/GamePlay/VARORAAnalytics.h"
#include "game/NAS_PickACard/Model/Runs.h"
#include "game/NAS_PickACard/ModelRuntime/ActiveDecks.h"
#include "game/kernel/VelmoSingleton.h"

namespace Tarnwick::NASPickACard::GamePlay {

struct VARORARunDesignerData {
    int HeroPointsAwarded_GeneralRun = 1, HeroPointsAwarded_EmergencyRun = 2, HeroPointsAwarded_MastermindRun = 5;
    float EmergencyRunTimeLimit = 5;                           // seconds that an emergency stays on the map
    int AdverbChainBonusDamage_BaseChain = 0, AdverbChainBonusDamage_ExtraCardModifier = 0;      // for two adverbs, and more for a third
    int EmergencyRunCurrentMastermindChance = 0, EmergencyRunNextMastermindChance = 0;           // percent
    int CollectableSpawnChance = 50;                           // percent
    int MaxiumRunAtSameTime = 0;                               // on the map

    int GetHeroPoints(RunType) const;
    int GetChainBonusPoints(int cardCount) const;
    DESCRIBED(VARORARunDesignerData);
};

class VARORARunManager : public VelmoSingleton<VARORARunManager> {
public:
    static constexpr auto Intro_Run_1 = "Run_IntroRun1", Intro_Run_2 = "Run_IntroRun2", Intro_Run_3 = "Run_IntroRun3";

    // ---- a run. Who sets one up has chosen the hero, the deck and the run for everybody, and then changes the game's mode.
    void SetUpRun(RunType, const std::string& uniqueRunId, QuenorHeroID, const std::string& heroDeckId);
    void SetUpOnBordingRun(RunType, const std::string& uniqueRunId, QuenorHeroID, const std::string& heroDeckId);
    // For developers: nothing counts
    void SetUpEventPlaygroundRun(RunType, const std::string& uniqueRunId, QuenorHeroID, const std::string& heroDeckId);
    void SetEventLocations(const std::vector<Ref<Object>>& locations);
    void LoadIntro();
    void LoadOutro();
    void CountWin();                           // of an encounter, and of the run with the last: the game may be closed while it is told
    void CheckRunFinished();                                   // after every encounter
    void ReturnToFrontEnd();
    void ReturnToTricks();                     // the same, to the page where the hero's tricks lie
    int NumberOfEvents() const { return int(EventSpawned.size()); }
    bool CanBePlayed() const;                                  // there is something to do, and a hero who can do it
    bool IsCompleted() const { return mRunCompleted; }         // its last encounter was won
    int GetAdverbChainDamage(int cardCount) const { return DesignerData_.GetChainBonusPoints(cardCount); }
    CardList GetCardToUpgrade() const;
    void OfferOwedUpgrade();                                   // of a run after which the game was closed too early

    std::string ActiveHeroDeckId;
    QuenorHeroID ActiveHeroId{};
    DesignedRun ActiveRun;
    Model::ActiveRunDeck ActiveRunDeck;
    InPlay<RuntimePlayerHeroDeck> ActiveRuntimeHeroDeck;
    VARORARunUserAnalyticsController UserAnalyticsController;
    Map<std::string, Ref<Object>> EventSpawned = EMPTY;        // by event id, in the course's order
    Text ComicPlace;                                           // where the course is, as comics show it
    int EventsFinished = 0;                                    // won in this run
    Map<std::string, int> TimesLost = EMPTY;                   // by encounter, until it is won
    bool IsOnboardingRun = false, IsEventPlaygroundRunThrough = false;
    bool ActiveEventSuccess = false;                           // of the encounter that just ended
    bool FinishedIntroOutro = true;                            // the run's comic is over
    bool IsUpgradeOffered = false;                             // the player chooses a card, and the hero waits
    bool UseShaders = true;

    // ---- the map's offers
    void ShuffleRunOptions();
    std::vector<DesignedRun> CurrentRunList;
    DesignedRun mCurrentStoryGeneralRun, mCurrentMasterMindRun, mCurrentEmergencyRun, mCurrentStoryRun, mCurrentFinishedRun;
    bool hasNewMastermindRun = false, hasNewEmergencyRun = false;      // until the map has shown them
    float EmergencyRunTimeCount = 0;                           // seconds left
    Designed<NASPickACardStory> mCurrentStory, mNextStory;
    MastermindId NextMastermind() const;       // who waits at the end of the way

    VARORARunDesignerData DesignerData_;

private:
    void Created() override;
    void Step(float seconds) override;

    void LoadRun(RunType, const std::string& runId, QuenorHeroID, const std::string& heroDeckId);
    void ShareChoice();
    void LoadActiveRunDeck();
    void LoadEventPrefabs();
    void PlayRunComic(const Text& sequence);
    void OnComicOver();
    void ShowCardUpgradePopup();
    void OnUpgradeOver();
    Routine ReturnLater();
    void OnCompleteRun();
    void UpdateRunProgress();
    void MasterMindDefeated();

    void SetUpStories();
    DesignedRun TryGetMasterMindRunToSpawn(int progress);
    DesignedRun TryGetEmergancyRunToSpawn();
    DesignedRun TryGetRandomRunByStory(RunType, const Designed<NASPickACardStory>&);
    DesignedRun& OnOffer(RunType);
    void RememberEvents();
    void UpdateEmergencyCountDown(float seconds);

    InPlay<RuntimeCardBase> mLearntTrick;                      // the player hasn't seen it yet
    Ref<Object> TempEventRoot_;                                // holds the encounters until the course is there
    bool mEmergencyRunSpawned = false, mRunCompleted = false;
    float timeInRun = 0;
    DESCRIBED(VARORARunManager);
};

void RegisterSeenCard(NASCardType, const std::string& cardId);       // in the running run, for the player's dictionary
std::string AdjectiveOf(const RunTimeCardNASTarget&, ActionCardType, bool isSeen);      // the word for it, under this verb

}
