// A hero effect card strengthens an action that the player chooses, or weakens a random one, for the rest of the encounter. A later
// effect on the same action replaces the earlier one.
#pragma once
#include "game/NAS_PickACard/ModelRuntime/ActiveDecks.h"

namespace Tarnwick::NASPickACard::GamePlay {

using namespace Model;

struct HeroEffectStrategy {
    // Shows the effect in a popup, applies it, and then calls onFinishAction. If there is no action that the effect can change, only calls
    // onFinishAction.
    static void ProcessHeroEffectCardStrategy(const InPlay<RuntimeHeroEffectCard>&, const ActiveEventDeck&, Action onFinishAction);
};

}
