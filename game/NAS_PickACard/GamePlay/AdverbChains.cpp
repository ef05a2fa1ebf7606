#include "game/NAS_PickACard/GamePlay/AdverbChains.h"
#include "game/NAS_PickACard/GamePlay/EncounterStage.h"
#include "game/onboarding/flags/OnBoardingManagerPAC.h"

namespace Tarnwick::NASPickACard::GamePlay {

void RuntimeChainInfo::AddCardToChain(InPlay<RunTimeAdverbCard> card) {
    newCards = {std::move(card)};
    ChainComplete = true;
}

void RuntimeChainInfo::MoveNewCardsToChainingCards() {
    ChainingCards.insert(ChainingCards.end(), newCards.begin(), newCards.end());
    newCards.clear();
}

bool AdverbChainController::TryToCompleteChain(AdverbChainType type, const AdverbList& cards) {
    for (auto& card : cards)
        for (auto& other : cards)
            if (card != other && !card->CheckIfAdverbInChain(type, other->CardId())) return false;
    return true;
}

ChainList AdverbChainController::OnPlayerSelectCard(const InPlay<RunTimeAdverbCard>& card) {
    SelectedAdverbCards.push_back(card);
    CheckIfSelectedCardsCompletesChain(card);
    CheckOnBoarding();
    return mAvailableChains;
}

ChainList AdverbChainController::OnPlayerDeselectCard(const InPlay<RunTimeAdverbCard>& card) {
    std::erase(SelectedAdverbCards, card);
    for (auto& chain : mAvailableChains) chain->RemovedCardFromChain(card);
    CheckIfSelectedCardsCompletesChain(nullptr);
    CheckOnBoarding();
    return mAvailableChains;
}

void AdverbChainController::CleanUp() { std::erase_if(mAvailableChains, [](auto& chain) { return !chain->ChainComplete; }); }

void AdverbChainController::CheckIfSelectedCardsCompletesChain(const InPlay<RunTimeAdverbCard>& addedCard) {
    for (auto type : {AdverbChainType::Synonym, AdverbChainType::Alliteration}) {
        auto chain = std::ranges::find(mAvailableChains, type, [](auto& c) { return c->ChainType; });
        bool exists = chain != mAvailableChains.end();
        if (SelectedAdverbCards.size() < 2 || !TryToCompleteChain(type, SelectedAdverbCards)) {
            if (exists) (*chain)->ChainComplete = false;
        } else if (!exists) {
            mAvailableChains.push_back(std::make_shared<RuntimeChainInfo>(type, SelectedAdverbCards));
        } else if (addedCard) {
            (*chain)->AddCardToChain(addedCard);
        }
    }
}

void AdverbChainController::CheckOnBoarding() const {
    using enum OnBoardingEventUniqueId;
    for (auto& chain : mAvailableChains) {
        bool isSynonym = chain->ChainType == AdverbChainType::Synonym;
        auto flag = isSynonym ? FirstSynonymChain : FirstAlliterationChain;
        if (IsOnboardingDone(flag)) continue;
        Narrate(isSynonym ? "FTUE_SynonymChain" : "FTUE_AlliterationChain", {.location = NarratorLocation::Left_Bottom,
            .onHide = [flag] { MarkOnboardingDone(flag); }});
    }
}

}
