// Handles the selection and deselection of cards. After each of them, updates the round's chain of cards, the power meter, the sentence,
// the buttons, and which other cards can be chosen.
//
// An action makes the adverbs of its colours and all wild cards selectable. Enough adverbs make the hero's finisher selectable, if it fits
// the action. When the action is deselected, all other cards are deselected, too, except mastermind and narrative cards.
#pragma once
#include "game/NAS_PickACard/GamePlay/AdverbChains.h"
#include "game/NAS_PickACard/ModelRuntime/RunTimeCardNASTarget.h"

namespace Tarnwick::NASPickACard::View { struct INASHandOfCard; struct IThreholdMeterManagerV2; }

namespace Tarnwick::NASPickACard::GamePlay {

class ActiveEventDataContainer;
class EventRoundChainDataContainer;
struct IVARORAStateHolder;

class NASCardSelectDeselectStrategy {          // a new instance each time that the player can choose cards
public:
    explicit NASCardSelectDeselectStrategy(IVARORAStateHolder& encounter) : mStateHolder(encounter) {}
    void OnSelectCard(const InPlay<RuntimeCardBase>&);
    void OnDeselectCard(const InPlay<RuntimeCardBase>&);

private:
    void SelectAction(InPlay<RunTimeActionCard>);
    void DeselectAction();
    void SelectTarget(InPlay<RunTimeCardNASTarget>);
    void DeselectTarget(const InPlay<RunTimeCardNASTarget>&);
    void SetAdverbSelected(const InPlay<RunTimeAdverbCard>&, bool isSelected);

    void UpdateHeroFinishers();
    void UpdateThreholdBar();
    void UpdateButtonsAndSentence();
    void UpdateIntroAnimation(const RuntimeCardBase&);
    void ShowTargetAdjective();
    void UpdateSelectableTargets();                            // lets the player choose targets that fit the chosen cards
    void DeselectTargets();
    template<class L> void DeselectAll(L& cards);              // deselects these cards in the chain and in the hand

    ActiveEventDataContainer& event();
    EventRoundChainDataContainer& chain();
    View::INASHandOfCard& hand();
    View::IThreholdMeterManagerV2& meter();

    IVARORAStateHolder& mStateHolder;
    AdverbChainController mChainController;
};

}
