// The mode in which a new player starts: a card run with a single encounter, which includes a tutorial.
#pragma once
#include "game/NAS_PickACard/View/World/PACRunContext.h"

class OnboardingPACEventContext : public Tarnwick::NASPickACard::GamePlay::PACRunContext {
public:
    static constexpr auto RunId = "OnBoarding_PAC_01";

    Routine OnEnterContextIEnu() override;
    Routine OnExitContextIEnu(EnumName nextContext) override;
    EnumName GetContextId() const override { return GameContextId::OnboardingPACEvent; }

private:
    void SetUpRun();
    void StartMusic() override;
    DESCRIBED(OnboardingPACEventContext);
};
