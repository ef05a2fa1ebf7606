// Plays the first encounter with somebody who has never played, and may not read yet: it says one thing at a time, opens one card, and
// points at it. The rules stay the rules; whatever the script doesn't find in the hand, it leaves out.
//
// The encounter's state OnBoardingIntro begins it. It ends with the second hero's sentence: from then on the encounter is like any other.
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
    void SetUp(IVARORAStateHolder& manager) override;          // begins anew

private:
    struct Line { const char* dialog; NASCardType type; const char* card; };       // what is said, and then asked for

    Routine Play();
    Routine Ask(Line);
    Routine AskForPlay(const char* dialog, const char* report);
    Routine AskUserToFocusOnThresholdBar();
    Routine Round();                           // when its cards can be chosen
    Routine OpenHand();

    ActiveEventDataContainer* event() const { return mManager ? mManager->Event() : nullptr; }
    EventRoundChainDataContainer& chain() const { return event()->ActiveRoundData->ActiveChain(); }
    View::INASPickACardScreen& screen() const { return mManager->UIScreen(); }
    bool Is(VARORAManagerStates state) const { return mManager->CurrentState() == state; }
    bool IsChosen(const RuntimeCardBase&) const;
    void AskToRead() const;
    void CloseHand() const;
    void LetGo();                              // the rest is the player's own

    Ref<IVARORAStateHolder> mManager;
    DESCRIBED(VAROraCoreGameOnBoarding);
};

// Ends when the player has heard it; at once when there is nobody to say it.
Routine Say(std::string dialogId, NarratorLocation = NarratorLocation::Left_Middle);

}
