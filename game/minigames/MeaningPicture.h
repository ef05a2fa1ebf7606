// What a core word looks like when the player's own hero acts it out: one picture for sentences, cards and word games. So words that
// mean the same can be brought together before they can be read.
#pragma once
#include "game/minigames/CoreWords.h"

namespace engine { class Puppet; }
class CardPicture;

engine::Ref<engine::Object> PictureOfVerb(const std::string& id);            // or of the one it is like; none when there is neither
void ShowMeaning(CardPicture&, const CoreWord&, float raised = 0);         // for windows that are higher than a card's
void ShowHero(Puppet&);                        // at rest
void ActOut(Puppet&, const CoreWord&);         // by this figure, without the scene
