// Opens the popups that the rules of runs and encounters need. These popups must be descendants of the object with this component.
#pragma once
#include "game/NAS_PickACard/GamePlay/EncounterStage.h"

namespace Tarnwick::NASPickACard::View {

using namespace Model;

class RunPopups : public Component, public GamePlay::IRunPopups {
public:
    void ShowMastermindsCards(const CardList& cards, MastermindId, Action onContinue) override;
    void ShowUnlockedCards(const CardList& cards, Action onConfirm) override;
    void ShowPowerUp(const CardList& candidates, const InPlay<RuntimeHeroEffectCard>&, ActionOf<InPlay<RuntimeCardBase>> onSelect) override;
    void ShowPowerDown(const CardList& candidates, const InPlay<RuntimeCardBase>& chosen, Action onClose) override;
    void ShowSuccess(const std::string& objective, const std::string& chapter, Action onClose) override;
    void ShowFail(const std::string& advice, Action onRetry, Action onBackToMap) override;
    void ShowCardUpgrade(const CardList& offer, Action onOk) override;
    DESCRIBED(RunPopups);
};

}
