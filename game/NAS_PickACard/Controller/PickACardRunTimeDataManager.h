// Makes cards in play from what is designed and what the player has reached. Keeps nothing itself.
#pragma once
#include "game/NAS_PickACard/Model/PlayerHeroDeck.h"
#include "game/NAS_PickACard/Model/Runs.h"
#include "game/NAS_PickACard/ModelRuntime/RunTimeCardNASTarget.h"
#include "game/NAS_PickACard/ModelRuntime/RuntimePlayerHeroDeck.h"
#include "game/kernel/VelmoSingleton.h"

namespace Tarnwick::NASPickACard::Controller {

using namespace Model;

class PickACardRunTimeDataManager : public VelmoSingleton<PickACardRunTimeDataManager> {
public:
    // A hero's deck, by its id. Cards that are no longer designed are left out. None when there is no such deck.
    InPlay<RuntimePlayerHeroDeck> LoadPlayerHeroDeck(const std::string& heroDeckId) const;
    std::vector<InPlay<RunTimeActionCard>> GetRuntimeActionCardsList(const std::string& heroDeckId) const;
    std::vector<InPlay<RunTimeAdverbCard>> GetRuntimeAdverbCardsList(const std::string& heroDeckId) const;
    std::vector<InPlay<RunTimeHeroFinisherCard>> GetRuntimeHeroFinisherCardsList(const std::string& heroDeckId) const;
    Text GetSelectedHerDeckHeroFinisherCard(const std::string& heroDeckId) const;
    void OnSelectHeroFinisher(const Text& cardId);                 // for the selected deck; saved with the next save

    // For the dictionary
    std::vector<InPlay<RunTimeAdverbCard>> GetRunTimeAdverbsCardList() const;      // those that players aren't offered
    std::vector<InPlay<RunTimeAdjectiveCard>> GetRuntimeAdjectiveList(bool includeDesingerCards) const;
    std::vector<InPlay<RunTimeCardNASTarget>> GetRuntimeNASTargetList() const;

    // Single cards. None for an unknown id.
    InPlay<RunTimeCardNASTarget> PopulateNasTargetData(const std::string& id, const Text& reactionBundleId, const Text& adjectiveId) const;
    InPlay<RuntimeMastermindCard> CreateRunTimeMastermindCardInstance(const std::string& id) const;
    InPlay<RunTimeWildCard> CreateRunTimeWildCardInstance(const std::string& id) const;
    InPlay<RuntimeHeroEffectCard> CreateRunTimeActionAddonCardInstance(const std::string& id) const;
    std::vector<InPlay<RuntimeNarativeCard>> LoadRuntimeNarativeCards(const MastermindRun&) const;

private:
    DESCRIBED(PickACardRunTimeDataManager);
};

}
