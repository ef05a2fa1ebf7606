#include "game/NAS_PickACard/GamePlay/AchievementReports.h"
#include "game/kernel/IAchievements.h"

namespace Tarnwick::NASPickACard::GamePlay {

using namespace AchievementIDS;

void ReportSentence(const EventRoundChainDataContainer& sentence) {
    bool soundsAlike = std::ranges::any_of(
        sentence.ActiveAdverbChains, [](auto& chain) { return chain->ChainComplete && chain->ChainType == AdverbChainType::Alliteration; });
    if (soundsAlike) ReportProgress(USE_ALLITERATION);
    if (!sentence.SelectedHeroFinishers.empty()) ReportProgress(USE_HERO_ACTION);
}

void ReportSolvedEvent(const EventRoundDataContainer& lastRound) {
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
