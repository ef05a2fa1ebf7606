// Manages a card run: sets it up, counts its encounters, and at its end saves the progress, awards hero points and offers upgrades. It also
// decides which runs the city map offers (RunOffers.cpp), so it exists from the start of the game to its end.
#pragma once
#include "game/NAS_PickACard/GamePlay/VARORAAnalytics.h"
#include "game/NAS_PickACard/Model/Runs.h"
#include "game/NAS_PickACard/ModelRuntime/ActiveDecks.h"
#include "game/kernel/VelmoSingleton.h"

namespace Tarnwick::NASPickACard::GamePlay {

struct VARORARunDesignerData {
    int HeroPointsAwarded_GeneralRun = 1, HeroPointsAwarded_EmergencyRun = 2, HeroPointsAwarded_MastermindRun = 5;
    float EmergencyRunTimeLimit = 5;                           // seconds for which an emergency run stays on the map
    // Bonus power for a chain of two adverbs, and how much a third adverb adds to it.
    int AdverbChainBonusDamage_BaseChain = 0, AdverbChainBonusDamage_ExtraCardModifier = 0;
    // Probability, in percent, that an emergency run belongs to the current story, and the same for the next story
    int EmergencyRunCurrentMastermindChance = 0, EmergencyRunNextMastermindChance = 0;
    // Probability, in percent, that a run has pieces of comics. After four runs without such pieces, the next run has some, unless the
    // player has already found all of them.
    int CollectableSpawnChance = 50;
    int MaxiumRunAtSameTime = 0;                               // the map shows at most this number of runs

    int GetHeroPoints(RunType) const;
    int GetChainBonusPoints(int cardCount) const;
    DESCRIBED(VARORARunDesignerData);
};

class VARORARunManager : public VelmoSingleton<VARORARunManager> {
public:
    // The first three runs that the map offers after the tutorial.
    static constexpr auto Intro_Run_1 = "Run_IntroRun1", Intro_Run_2 = "Run_IntroRun2", Intro_Run_3 = "Run_IntroRun3";

    // ---- a run. SetUpRun also stores the hero, the deck and the run in GlobalData. Call it before PACRunContext loads the street.
    void SetUpRun(RunType, const std::string& uniqueRunId, QuenorHeroID, const std::string& heroDeckId);
    // Sets up the tutorial, which is the first run of the game.
    void SetUpOnBordingRun(RunType, const std::string& uniqueRunId, QuenorHeroID, const std::string& heroDeckId);
    // Sets up a test run for developers. After this call, the results of runs don't count any more.
    void SetUpEventPlaygroundRun(RunType, const std::string& uniqueRunId, QuenorHeroID, const std::string& heroDeckId);
    void SetEventLocations(const std::vector<Ref<Object>>& locations);
    // Play the comic before or after the run. `onEnd` is called in the same frame in which the comic disappears.
    void LoadIntro(Action onEnd = {});
    void LoadOutro(Action onEnd = {});
    // Counts a won encounter. The last encounter also counts as a won run. Called before the result is shown, because the player may close
    // the game at that moment.
    void CountWin();
    // Called when an encounter is over. If it was won, removes it from the street, or ends the run if this was the last encounter.
    void CheckRunFinished();
    void ReturnToFrontEnd();
    int NumberOfEvents() const { return int(EventSpawned.size()); }
    bool CanBePlayed() const;                                  // true if the run has events, and the hero has action cards
    bool IsCompleted() const { return mRunCompleted; }         // true when all encounters of the run are won
    int GetAdverbChainDamage(int cardCount) const { return DesignerData_.GetChainBonusPoints(cardCount); }
    CardList GetCardToUpgrade() const;
    void OfferOwedUpgrade(); // offers the upgrade that the player missed, for example by closing the game after a won run

    std::string ActiveHeroDeckId;
    QuenorHeroID ActiveHeroId{};
    DesignedRun ActiveRun;
    Model::ActiveRunDeck ActiveRunDeck;
    InPlay<RuntimePlayerHeroDeck> ActiveRuntimeHeroDeck;
    VARORARunUserAnalyticsController UserAnalyticsController;
    Map<std::string, Ref<Object>> EventSpawned;                // the keys are event ids, in the order in which the hero meets the events
    Text ComicPlace;                                           // the place that comics of the current encounter show
    int EventsFinished = 0;                                    // number of encounters won in this run
    Map<std::string, int> TimesLost;                           // for each event's id: number of losses since the last win
    bool IsOnboardingRun = false;                              // true: the run was started with SetUpOnBordingRun()
    bool IsEventPlaygroundRunThrough = false;                  // true from the first call of SetUpEventPlaygroundRun() on
    bool ActiveEventSuccess = false;                           // true if the hero won the most recent encounter
    bool FinishedIntroOutro = true;                            // false while the run's intro or outro comic plays
    bool IsUpgradeOffered = false;                             // true from the upgrade offer after a run until the return to the map
    bool UseShaders = true;                                    // false: cards have no light effects; developers can switch them off

    // ---- the runs that the map offers
    void ShuffleRunOptions();
    std::vector<DesignedRun> CurrentRunList;
    DesignedRun mCurrentStoryGeneralRun, mCurrentMasterMindRun, mCurrentEmergencyRun, mCurrentStoryRun, mCurrentFinishedRun;
    bool hasNewMastermindRun = false, hasNewEmergencyRun = false;      // true until the map has shown the new run
    float EmergencyRunTimeCount = 0;                           // seconds until the emergency run leaves the map
    Designed<NASPickACardStory> mCurrentStory, mNextStory;
    MastermindId NextMastermind() const;       // returns the mastermind of the current story

    VARORARunDesignerData DesignerData_;

private:
    void Created() override;
    void Step(float seconds) override;

    void LoadRun(RunType, const std::string& runId, QuenorHeroID, const std::string& heroDeckId);
    void StoreInGlobalData();
    void LoadActiveRunDeck();
    void LoadEventPrefabs();
    void PlayRunComic(const Text& sequence, Action onEnd);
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
    DesignedRun& OfferedRun(RunType);
    void UpdateEmergencyCountDown(float seconds);

    Ref<Object> TempEventRoot_;                                // parent of the encounters until the street is loaded
    bool mEmergencyRunSpawned = false, mRunCompleted = false;
    float timeInRun = 0;
    DESCRIBED(VARORARunManager);
};

void RegisterSeenCard(NASCardType, const std::string& cardId); // records a card that the current run has shown, for the player's dictionary
// Returns the target's adjective for this verb. If `isSeen` is true, also records the adjective for the dictionary.
std::string AdjectiveOf(const RunTimeCardNASTarget&, ActionCardType, bool isSeen);

}
