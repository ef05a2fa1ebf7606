// What happens when the player chooses a card or takes it back: the chain records it, other cards open or close, and the meter,
// the sentence and the buttons follow.
//
// An action opens the adverbs of its colours and all wild cards. Enough adverbs open the hero's finisher. Taking the action back
// takes back everything that hangs on it, except mastermind and narrative cards.
#pragma once
#include "game/NAS_PickACard/GamePlay/AdverbChains.h"
#include "game/NAS_PickACard/ModelRuntime/RunTimeCardNASTarget.h"

namespace Tarnwick::NASPickACard::View { struct INASHandOfCard; struct IThreholdMeterManagerV2; }

namespace Tarnwick::NASPickACard::GamePlay {

class ActiveEventDataContainer;
class EventRoundChainDataContainer;
struct IVARORAStateHolder;

class NASCardSelectDeselectStrategy {          // a new one each time that cards can be chosen
public:
    explicit NASCardSelectDeselectStrategy(IVARORAStateHolder& encounter) : mStateHolder(encounter) {}
    void OnSelectCard(const InPlay<RuntimeCardBase>&);
    void OnDeselectCard(const InPlay<RuntimeCardBase>&);

private:
    void SelectAction(InPlay<RunTimeActionCard>);
    void DeselectAction();
    void SelectTarget(InPlay<RunTimeCardNASTarget>);
    void DeselectTarget(const InPlay<RunTimeCardNASTarget>&);
    void ChangeAdverbs(const InPlay<RunTimeAdverbCard>&, bool isSelected);

    void UpdateHeroFinishers();
    void UpdateThreholdBar();
    void UpdateButtonsAndSentence();
    void UpdateIntroAnimation(const RuntimeCardBase&);
    void ShowTargetAdjective();
    void OpenTargets();                                        // who goes with what was chosen so far
    void DeselectTargets();
    template<class L> void TakeBack(L& cards);                 // all of them, from the chain and in the hand

    ActiveEventDataContainer& event();         // asked for each time: an encounter may be started anew meanwhile
    EventRoundChainDataContainer& chain();
    View::INASHandOfCard& hand();
    View::IThreholdMeterManagerV2& meter();

    IVARORAStateHolder& mStateHolder;
    AdverbChainController mChainController;
};

}
