// Reports the player's progress in the first three runs on the map and in the story runs, and collects which cards a run has shown.
#pragma once
#include "game/NAS_PickACard/ModelRuntime/RuntimeCards.h"
#include <set>

enum class QuenorHeroID : int;

namespace Tarnwick::NASPickACard::GamePlay {

using namespace Model;
class EventRoundChainDataContainer;
class EventRoundDataContainer;

// Most of these functions calculate the number of the encounter from VARORARunManager::EventsFinished. So call LogEventCompleted after the
// win was counted, and the other functions before it is counted. LogStoryEvent gets the number from its caller.
struct VARORAAnalytics {
    static void LogFirstGeneralRun(QuenorHeroID);
    static void LogIntroEventAnalytics();
    static void LogIntroActionSelected(const RuntimeCardBase&, bool isSecondTarget);
    static void LogPlayCard(const std::string& sentence, int adverbCount);
    static void LogWildCard(const std::string& cardId, const std::string& sentence);
    static void LogEventCompleted();
    // Reports the start or the end of an encounter in a story run, once for each story whose name is part of runId.
    static void LogStoryEvent(const std::string& runId, bool isEventStart, int eventNumber, QuenorHeroID);
};

class VARORARunUserAnalyticsController {
public:
    void RegisterNASEventCardInteraction(NASCardType, const std::string& cardId);
    void OnFinishRun() const;                  // adds the cards that the run has shown to the player's dictionary
    Map<NASCardType, std::set<std::string>> CardsInteracted;
};

// For the achievements: what players do with their sentences.
void ReportSentence(const EventRoundChainDataContainer& sentence); // reports alliterations and finishers (special moves)
void ReportSolvedEvent(const EventRoundDataContainer& lastRound); // counts the win, both in general and for the last round's verb

}
