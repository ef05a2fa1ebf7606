#include "game/NAS_PickACard/GamePlay/VARORAAnalytics.h"
#include "game/NAS_PickACard/Controller/PickACardDesignerDataManager.h"
#include "game/NAS_PickACard/Controller/PickACardPlayerSaveDataManager.h"
#include "game/NAS_PickACard/GamePlay/RoundData.h"
#include "game/NAS_PickACard/GamePlay/VARORARunManager.h"
#include "game/kernel/GlobalData.h"
#include "game/kernel/IAchievements.h"
#include "game/kernel/IAnalytics.h"
#include "game/kernel/QuenorHeroID.h"
#include "game/onboarding/flags/OnBoardingManagerPAC.h"

namespace Tarnwick::NASPickACard::GamePlay {

namespace {

// Returns the number of the current run, if it is one of the first three on the map. Returns 0 before the player has seen the map, and
// after the third run.
int introRun() {
    using enum OnBoardingEventUniqueId;
    if (!IsOnboardingDone(FrontendMap)) return 0;
    int run = 1;
    for (auto flag : {FirstGeneralRun, SecondGeneralRun, ThirdGeneralRun}) {
        if (!IsOnboardingDone(flag)) return run;
        ++run;
    }
    return 0;
}

int eventsFinished() { return VARORARunManager::Get()->EventsFinished; }

bool isOneOfThree(int event) { return event >= 1 && event <= 3; }

std::string introEvent(int run, int event, const char* suffix) {
    return "IntroRun" + std::to_string(run) + "_Event" + std::to_string(event) + "_" + suffix;
}
std::string firstRunEvent(int event, const char* suffix) { return "FTUE_general_run_1_event_" + std::to_string(event) + "_" + suffix; }
std::string name(QuenorHeroID hero) { return std::string(nameOf(hero)); }

}

void VARORAAnalytics::LogFirstGeneralRun(QuenorHeroID hero) {
    if (int run = introRun()) ReportEvent("FTUE_general" + std::to_string(run) + "_started", {{"Hero_ID", name(hero)}});
}

void VARORAAnalytics::LogIntroEventAnalytics() {
    int run = introRun(), event = eventsFinished() + 1;
    if (!run || !isOneOfThree(event)) return;
    if (run == 1) ReportEvent(firstRunEvent(event, "started"));
    if (run > 1 || event == 1) ReportEvent(introEvent(run, event, "Started"));
}

void VARORAAnalytics::LogIntroActionSelected(const RuntimeCardBase& card, bool isSecondTarget) {
    int run = introRun(), event = eventsFinished() + 1;
    bool isAction = card.CardType() == NASCardType::Action;
    if (!run || (!isAction && card.CardType() != NASCardType::Target)) return;
    std::vector<AnalyticsParameter> words{{"Words_Used", card.CardId().str()}};
    if (run == 1) return ReportEvent(introEvent(1, 1, isAction ? "Attack" : "Thief"), words);
    if (!isOneOfThree(event)) return;
    bool hasTwoTargets = (run == 2 && event == 2) || (run == 3 && event == 1);
    ReportEvent(introEvent(run, event, isAction ? "Action" : isSecondTarget && hasTwoTargets ? "Target" : "Object"), words);
}

void VARORAAnalytics::LogPlayCard(const std::string& sentence, int adverbCount) {
    int run = introRun(), event = run == 1 ? 1 : eventsFinished() + 1;
    if (run && isOneOfThree(event))
        ReportEvent(introEvent(run, event, "PlayCards"), {{"Sentence", sentence}, {"AdverbCount", std::int64_t(adverbCount)}});
}

void VARORAAnalytics::LogWildCard(const std::string& cardId, const std::string& sentence) {
    int event = eventsFinished() + 1;
    if (introRun() == 3 && (event == 2 || event == 3))
        ReportEvent(introEvent(3, event, "Wildcard"), {{"Words_Used", cardId}, {"Sentence", sentence}});
}

void VARORAAnalytics::LogEventCompleted() {
    int run = introRun(), event = eventsFinished();
    if (!run || !isOneOfThree(event)) return;
    if (run > 1 || event == 1)
        ReportEvent(introEvent(run, event, "Completed"), {{"HeroID", name(GlobalData::Get()->ActiveSelectedHero)}});
    if (run == 1) ReportEvent(firstRunEvent(event, "completed"));
}

void VARORAAnalytics::LogStoryEvent(const std::string& runId, bool isEventStart, int eventNumber, QuenorHeroID hero) {
    struct Story { const char* word; const char* title; bool isNumbered; };
    for (auto& story :
        {Story{"Brevok", "BrevokInvasion", true}, {"Cadrel", "Cadrel", true}, {"Sarnel", "Sarnel", false}, {"Vantor", "Vantor", true}}) {
        if (runId.find(story.word) == std::string::npos || (story.isNumbered && !isOneOfThree(eventNumber))) continue;
        ReportEvent(std::string("Story_") + story.title + "_Mission" + std::to_string(story.isNumbered ? eventNumber : 1)
                + (isEventStart ? "Started" : "Complete"),
            {{"Hero_ID", name(hero)}});
    }
}

void VARORARunUserAnalyticsController::RegisterNASEventCardInteraction(NASCardType type, const std::string& cardId) {
    if (cardId.empty()) return;
    if (type == NASCardType::Adjective) {
        auto card = Controller::PickACardDesignerDataManager::Get()->AdjectiveCardsCollection.GetAdjectiveInfo(cardId);
        if (!card || !card->AvailableToEndUsers) return;
    }
    CardsInteracted[type].insert(cardId);
}

void VARORARunUserAnalyticsController::OnFinishRun() const {
    auto save = Quenor_2_0::PlayerData::Controller::PickACardPlayerSaveDataManager::Get();
    for (auto& [type, ids] : CardsInteracted)
        for (auto& id : ids) save->ActiveData.DictionaryProgressData.TryRegisterNewlyDiscoverdCard(type, id);
}

void ReportSentence(const EventRoundChainDataContainer& sentence) {
    using namespace AchievementIDS;
    bool soundsAlike = std::ranges::any_of(
        sentence.ActiveAdverbChains, [](auto& chain) { return chain->ChainComplete && chain->ChainType == AdverbChainType::Alliteration; });
    if (soundsAlike) ReportProgress(USE_ALLITERATION);
    if (!sentence.SelectedHeroFinishers.empty()) ReportProgress(USE_HERO_ACTION);
}

void ReportSolvedEvent(const EventRoundDataContainer& lastRound) {
    using namespace AchievementIDS;
    static const std::map<ActionCardType, const char*> achievements = {{ActionCardType::Attack, COMPLETED_COMBAT_EVENT_1},
        {ActionCardType::Throw, COMPLETED_COMBAT_EVENT_1}, {ActionCardType::Examine, COMPLETED_INVESTIGATION_EVENT_1},
        {ActionCardType::Talk, COMPLETED_NAS_RESCUE_1}, {ActionCardType::Give, COMPLETED_NAS_RESCUE_1},
        {ActionCardType::Use, COMPLETED_SCIENCE_EVENT_1}};
    if (auto& action = lastRound.ActiveChain().SelectedAcionCard) {
        ReportProgress(achievements.at(action->ActionCardType()));
        if (action->ActionCardType() == ActionCardType::Throw) ReportProgress(THROW_OBJECT);
    }
    ReportProgress(COMPLETED_50_EVENTS);
}

}
