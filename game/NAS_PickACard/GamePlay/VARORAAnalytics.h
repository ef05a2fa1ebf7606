// What is reported about the player's way through the three tutorial runs and the story runs, and which cards a run has shown.
#pragma once
#include "game/NAS_PickACard/ModelRuntime/RuntimeCards.h"
#include <set>

enum class QuenorHeroID : int;

namespace Tarnwick::NASPickACard::GamePlay {

using namespace Model;

// The encounter's number is the run manager's EventsFinished.
struct VARORAAnalytics {
    static void LogFirstGeneralRun(QuenorHeroID);
    static void LogIntroEventAnalytics();
    static void LogIntroActionSelected(const RuntimeCardBase&, bool isSecondTarget);
    static void LogPlayCard(const std::string& sentence, int adverbCount);
    static void LogWildCard(const std::string& cardId, const std::string& sentence);
    static void LogEventCompleted();
    // Of every story whose name the id holds
    static void LogStoryEvent(const std::string& runId, bool isEventStart, int eventNumber, QuenorHeroID);
};

class VARORARunUserAnalyticsController {
public:
    void RegisterNASEventCardInteraction(NASCardType, const std::string& cardId);
    void OnFinishRun() const;                  // they enter the player's dictionary
    Map<NASCardType, std::set<std::string>> CardsInteracted;
};

}
