// Creates the cards in play from the designer tables and the player's save. This class has no state.
#pragma once
#include "game/NAS_PickACard/Model/PlayerHeroDeck.h"
#include "game/NAS_PickACard/Model/Runs.h"
#include "game/NAS_PickACard/ModelRuntime/CardStore.h"
#include "game/NAS_PickACard/ModelRuntime/RunTimeCardNASTarget.h"
#include "game/kernel/VelmoSingleton.h"

namespace Tarnwick::NASPickACard::Controller {

using namespace Model;

class PickACardRunTimeDataManager : public VelmoSingleton<PickACardRunTimeDataManager> {
public:
    // Returns the hero deck with this id, or null if there is none. A saved card is left out if the designer tables don't have the card or
    // its level. If this would remove all actions, they get the highest level that exists.
    InPlay<RuntimePlayerHeroDeck> LoadPlayerHeroDeck(const std::string& heroDeckId) const;
    std::vector<InPlay<RunTimeActionCard>> GetRuntimeActionCardsList(const std::string& heroDeckId) const;
    std::vector<InPlay<RunTimeAdverbCard>> GetRuntimeAdverbCardsList(const std::string& heroDeckId) const;
    std::vector<InPlay<RunTimeHeroFinisherCard>> GetRuntimeHeroFinisherCardsList(const std::string& heroDeckId) const;
    Text GetSelectedHerDeckHeroFinisherCard(const std::string& heroDeckId) const;
    void OnSelectHeroFinisher(const Text& cardId);                 // selects the finisher in the current deck; doesn't write the save file

    // These functions return the cards that the dictionary shows. AvailableToEndUsers has opposite effects: adverbs with the value `true`
    // are left out, but adjectives with this value are included.
    std::vector<InPlay<RunTimeAdverbCard>> GetRunTimeAdverbsCardList() const;
    std::vector<InPlay<RunTimeAdjectiveCard>> GetRuntimeAdjectiveList(bool includeDesingerCards) const;
    std::vector<InPlay<RunTimeCardNASTarget>> GetRuntimeNASTargetList() const;

    // These functions return a single card, or null if the id is unknown.
    InPlay<RunTimeCardNASTarget> PopulateNasTargetData(const std::string& id, const Text& reactionBundleId, const Text& adjectiveId) const;
    InPlay<RuntimeMastermindCard> CreateRunTimeMastermindCardInstance(const std::string& id) const;
    InPlay<RunTimeWildCard> CreateRunTimeWildCardInstance(const std::string& id) const;
    InPlay<RuntimeHeroEffectCard> CreateRunTimeActionAddonCardInstance(const std::string& id) const;
    std::vector<InPlay<RuntimeNarativeCard>> LoadRuntimeNarativeCards(const MastermindRun&) const;

private:
    DESCRIBED(PickACardRunTimeDataManager);
};

}
