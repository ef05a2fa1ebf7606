// Helps players in all encounters, but not while the scripted tutorial runs. If the player has lost an encounter twice, or does nothing for
// a while (perhaps because the player can't read yet), a hand points at the cards of a good sentence, one card after the other. A good
// sentence defeats its target, or at least costs few hearts.
#pragma once
#include "game/NAS_PickACard/GamePlay/VARORAEventManager.h"

namespace Tarnwick::NASPickACard::GamePlay {

class VAROraCoreGameSecondTimeOnBoarding : public Component, public ILaterEncounterTutorial {
public:
    void SetUp(IVARORAStateHolder& manager) override;

private:
    void Step(float seconds) override;
    void Begin();                              // starts to help, when the player can choose cards
    void End();
    void Advise();
    void PointAt(InPlay<RuntimeCardBase>);     // null: points at nothing
    void PointAtPlay(bool);
    void PointAtNext();
    void OnUserChange(View::OnSelectCardActionEventParm) {
        mIdleSeconds = 0;
        PointAtNext();
    }

    EventRoundDataContainer& round() { return *mNasManager->Event()->ActiveRoundData; }
    View::INASHandOfCard& hand() { return mNasManager->UIScreen().HandOfCards(); }
    View::IVARORAPlayButton& playButton() { return mNasManager->UIScreen().PlayButtonHandler(); }

    Ref<IVARORAStateHolder> mNasManager;
    bool IsOnboardingActive = false;
    CardList mAdvice;
    InPlay<RuntimeCardBase> mShown;
    bool mPointsAtPlay = false;
    float mIdleSeconds = 0;                    // seconds since the player last touched the screen, or saw a comic or a hint
    DESCRIBED(VAROraCoreGameSecondTimeOnBoarding);
};

}
