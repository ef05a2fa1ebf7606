// The guided first play: a walk along Tower Street to a thief with Pim's shoe, a second one to somebody who paints flowers, and the
// sentences that help them. "First steps" in the front end leads here. And when the first coin is found, later on: how it becomes a word.
//
// Somebody says what comes next, the hand points at it, and the script waits until it was done. Nothing is locked: who does something
// else instead gets on as well.
#pragma once
#include "game/kernel/VelmoSingleton.h"
#include "game/onboarding/OnboardingManager.h"
#include "game/world/ExploreContext.h"

namespace Onboarding {

class FirstSteps : public VelmoSingleton<FirstSteps> {
public:
    void TakeHero();                           // the same for everybody; the player's own comes back at the end
    void BeginWalk();                          // the hero stands in the street
    void LeaveWalk(EnumName nextMode);         // who goes home has seen enough
    static std::string EventOfWalk();          // that waits in the street

private:
    void Created() override;
    void Step(float seconds) override;
    Routine GuideWalk();
    Routine GuideSentence();
    Routine GuideToWord();
    void BeginEvent();
    void EndEvent();
    void Finish();
    void Remark(std::string chosen);           // on a thing or a verb that was chosen for the sentence
    void NoteTarget(std::string verb);
    void NoteTurn(bool isWordGameWon);
    void NoteResult(int isWon) { mIsWon = isWon == 1; }
    void NoteWordGame();
    static bool IsFirstEvent();

    void FindCoin();
    void EnterShop();
    void PickShelf();
    void BuyWord();
    Routine ExplainMyWords();
    void OpenMyWords();
    void CloseMyWords();
    Routine PointAtWayOut(float after);

    bool mIsWon = false, mListens = false;
    bool mKnowsShop = false;                   // it was explained today
    std::string mOwnHero;                      // none outside of the tutorial
    DESCRIBED(FirstSteps);
};

// The mode of its walks: the city's own, in Tower Street and without a story.
class OnboardingContext : public ExploreContext {
public:
    Routine OnEnterContextIEnu() override;
    Routine OnExitContextIEnu(EnumName nextContext) override;
    EnumName GetContextId() const override { return GameContextId::OnboardingTraversal; }
    void ChooseForShortcut(std::vector<std::string>&) override { OnboardingManager::Get()->ResetOnboarding(); }

private:
    DESCRIBED(OnboardingContext);
};

}
