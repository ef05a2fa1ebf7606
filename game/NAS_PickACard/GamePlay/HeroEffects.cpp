#include "game/NAS_PickACard/GamePlay/HeroEffects.h"
#include "game/NAS_PickACard/GamePlay/EncounterStage.h"
#include "game/kernel/ListExtensions.h"

namespace Tarnwick::NASPickACard::GamePlay {

void HeroEffectStrategy::ProcessHeroEffectCardStrategy(
    const InPlay<RuntimeHeroEffectCard>& effect, const ActiveEventDeck& deck, Action onFinishAction) {
    bool isPowerUp = effect->CardId() == "Hero_Effect_PowerUp";
    if (!isPowerUp && !(effect->CardId() == "Hero_Effect_PowerDown")) {
        logError("Unhandled switch branch. - Pradil: " + effect->CardId().str());
        logError("controller instance is null, Returning early");
        return onFinishAction();
    }
    CardList candidates;
    for (auto& card : deck.GetCardList(NASCardType::Action))
        if (std::static_pointer_cast<RunTimeActionCard>(card)->CanApplyHeroPower(*effect)) candidates.push_back(card);
    auto popups = manager<IRunPopups>();
    if (candidates.empty() || !popups) return onFinishAction();

    auto apply = [effect, onFinishAction](InPlay<RuntimeCardBase> chosen) {
        std::static_pointer_cast<RunTimeActionCard>(chosen)->ApplyHeroPower(effect);
        onFinishAction();
    };
    auto* owner = onFinishAction.owner().get();
    if (isPowerUp) return popups->ShowPowerUp(candidates, effect, {owner, apply});
    auto chosen = RandomItem(candidates);
    popups->ShowPowerDown(candidates, chosen, {owner, [apply, chosen] { apply(chosen); }});
}
}
