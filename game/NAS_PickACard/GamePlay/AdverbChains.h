// Adverbs that are chosen together form a chain when each lists each other one as a partner: a chain of synonyms, of words that
// begin alike, or both at once. A chain of two or three makes the hero stronger.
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
    void MoveNewCardsToChainingCards();        // once the player has seen them join

    AdverbChainType ChainType;
    AdverbList ChainingCards;                  // only these count
    AdverbList newCards;                       // of the last change
    bool ChainComplete = true;
};
using ChainList = std::vector<std::shared_ptr<RuntimeChainInfo>>;

// Lives as long as one choice of cards. Its owner shows the chains it answers, and then calls CleanUp.
class AdverbChainController {
public:
    ChainList OnPlayerSelectCard(const InPlay<RunTimeAdverbCard>&);
    ChainList OnPlayerDeselectCard(const InPlay<RunTimeAdverbCard>&);
    void CleanUp();                            // forgets broken chains

    static bool TryToCompleteChain(AdverbChainType, const AdverbList&);

private:
    void CheckIfSelectedCardsCompletesChain(const InPlay<RunTimeAdverbCard>& added);
    void CheckOnBoarding() const;              // the first chain of each kind is explained

    AdverbList SelectedAdverbCards;
    ChainList mAvailableChains;                // at most one of each kind
};

}
