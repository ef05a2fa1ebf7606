// The scripted tutorial in the first encounter, for players who have never played and perhaps can't read yet. At each step, it explains one
// thing, and enables only the card that the player should choose next. A hand points at this card. The rules of the game stay the same. If
// a card isn't in the hand of cards, the script skips this card.
//
// The tutorial starts with the encounter's state OnBoardingIntro, and ends after the second hero's sentence at the latest. After that,
// the encounter is like any other.
#pragma once
#include "game/NAS_PickACard/GamePlay/States/States.h"

namespace Tarnwick::NASPickACard::GamePlay {

class VARORAOnBoardingIntroState : public EncounterState<VARORAManagerStates::OnBoardingIntro> {
    void OnEnterState() override { start(Introduce()); }
    Routine Introduce();
    DESCRIBED(VARORAOnBoardingIntroState);
};

class VAROraCoreGameOnBoarding : public Component, public IFirstEncounterTutorial {
public:
    void SetUp(IVARORAStateHolder& manager) override;          // starts the script from the beginning

private:
    // One step: the narrator's dialog, and the card that the player should choose after it.
    struct Line { const char* dialog; NASCardType type; const char* card; };

    Routine Play();
    Routine AskForCard(Line);
    Routine AskForPlay(const char* dialog, const char* report);
    Routine AskUserToFocusOnThresholdBar();
    Routine WaitForRound();                    // waits until the player can choose cards
    Routine OpenHand();

    ActiveEventDataContainer* event() const { return mManager ? mManager->Event() : nullptr; }
    EventRoundChainDataContainer& chain() const { return event()->ActiveRoundData->ActiveChain(); }
    View::INASPickACardScreen& screen() const { return mManager->UIScreen(); }
    bool IsState(VARORAManagerStates state) const { return mManager->CurrentState() == state; }
    bool IsChosen(const RuntimeCardBase&) const;
    void DisableCards() const;
    void EndScript();                          // ends the tutorial's script; from now on, the player can choose any card

    Ref<IVARORAStateHolder> mManager;
    DESCRIBED(VAROraCoreGameOnBoarding);
};

// Shows a dialog. The routine ends when the player has closed it, or immediately if there is no narrator.
Routine Say(std::string dialogId, NarratorLocation = NarratorLocation::Left_Middle);

}
