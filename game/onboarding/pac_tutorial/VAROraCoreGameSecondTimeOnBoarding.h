// Helps in every encounter that no script leads through: a hand points at the cards of a sentence that works, one after the other. It
// comes to who has lost the encounter twice, and to who does nothing for a while, and may not read yet.
#pragma once
#include "game/NAS_PickACard/GamePlay/VARORAEventManager.h"

namespace Tarnwick::NASPickACard::GamePlay {

class VAROraCoreGameSecondTimeOnBoarding : public Component, public ILaterEncounterTutorial {
public:
    void SetUp(IVARORAStateHolder& manager) override;

private:
    void Step(float seconds) override;
    void Begin();                              // cards can be chosen
    void End();
    void Advise();
    void PointAt(InPlay<RuntimeCardBase>);     // none: at nothing
    void PointAtPlay(bool);
    void PointAtNext();
    void OnUserChange(View::OnSelectCardActionEventParm) {
        mRest = 0;
        PointAtNext();
    }

    EventRoundDataContainer& round() { return *mNasManager->Event()->ActiveRoundData; }
    View::INASHandOfCard& hand() { return mNasManager->UIScreen().HandOfCards(); }
    View::IVARORAPlayButton& playButton() { return mNasManager->UIScreen().PlayButtonHandler(); }

    Ref<IVARORAStateHolder> mNasManager;
    bool IsOnboardingActive = false;
    CardList mAdvice;
    InPlay<RuntimeCardBase> mShown;
    bool mIsAtPlay = false;
    float mRest = 0;                           // seconds since a card was touched, or the last comic read
    DESCRIBED(VAROraCoreGameSecondTimeOnBoarding);
};

}
