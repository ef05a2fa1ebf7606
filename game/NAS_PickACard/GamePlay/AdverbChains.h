// The chosen adverbs form a chain if each of them lists all the others as synonyms, or as words that begin with the same sound. If both
// conditions are true, they form two chains. Each chain of two or three adverbs makes the hero stronger.
#pragma once
#include "game/NAS_PickACard/ModelRuntime/RuntimeCards.h"

namespace Tarnwick::NASPickACard::GamePlay {

using namespace Model;

using AdverbList = std::vector<InPlay<RunTimeAdverbCard>>;

struct RuntimeChainInfo {
    RuntimeChainInfo(AdverbChainType type, AdverbList cards) : ChainType(type), newCards(std::move(cards)) {}
    void AddCardToChain(InPlay<RunTimeAdverbCard> card);
    void RemovedCardFromChain(const InPlay<RunTimeAdverbCard>& card) { std::erase(ChainingCards, card); }
    bool ContainAdverbCard(const InPlay<RunTimeAdverbCard>& card) const { return std::ranges::count(ChainingCards, card); }
    void MoveNewCardsToChainingCards();        // from then on, the new cards count for the chain's bonus, too

    AdverbChainType ChainType;
    AdverbList ChainingCards;                  // only these cards count for the chain's bonus
    AdverbList newCards;                       // cards that the last change has added to the chain; they don't count for the bonus yet
    bool ChainComplete = true;
};
using ChainList = std::vector<std::shared_ptr<RuntimeChainInfo>>;

// Finds the chains while the player chooses the cards of one sentence. The caller shows the returned chains, and then calls CleanUp().
class AdverbChainController {
public:
    ChainList OnPlayerSelectCard(const InPlay<RunTimeAdverbCard>&);
    ChainList OnPlayerDeselectCard(const InPlay<RunTimeAdverbCard>&);
    void CleanUp();                            // removes chains that the chosen cards no longer form

    static bool TryToCompleteChain(AdverbChainType, const AdverbList&);

private:
    void CheckIfSelectedCardsCompletesChain(const InPlay<RunTimeAdverbCard>& addedCard);
    void CheckOnBoarding() const;              // the narrator explains the first synonym chain and the first alliteration chain

    AdverbList SelectedAdverbCards;
    ChainList mAvailableChains;                // at most one synonym chain and one alliteration chain
};

}
