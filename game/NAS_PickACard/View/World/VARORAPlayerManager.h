// Lets encounters control the hero in the street.
#pragma once
#include "game/NAS_PickACard/GamePlay/EncounterStage.h"

namespace Tarnwick::NASPickACard::GamePlay {

class VARORAPlayerManager : public Component, public IEncounterHero {
public:
    void BookMarkEventEnterdPos() override;
    void ResetToEventEnterdPosAndRotation() override;
    void MoveToDefaultPos(Ref<Object> standPoint, Action onArrival) override;
    void LockUserControl() override;
    void UnlockUserControl() override;
    void Pause() override;
    bool EnableDamageEffect(bool) override;
    void ShowHero(QuenorHeroID) override;

private:
    Vector3 mEventEnteredPos;
    Quaternion mEventEnteredRot;
    DESCRIBED(VARORAPlayerManager);
};

}
