// A hero effect card strengthens an action of the player's choice, or weakens one by chance, for the rest of the encounter.
#pragma once
#include "game/NAS_PickACard/ModelRuntime/ActiveDecks.h"

namespace Tarnwick::NASPickACard::GamePlay {

using namespace Model;

struct HeroEffectStrategy {
    // Asks or tells the player, applies it, and then calls onFinishAction, once.
    static void ProcessHeroEffectCardStrategy(const InPlay<RuntimeHeroEffectCard>&, const ActiveEventDeck&, Action onFinishAction);
};

}
