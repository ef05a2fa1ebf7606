// Pictures of core words, acted out by the player's own hero. Sentences, cards and word games use the same pictures, so that children who
// can't read yet can match words with the same meaning.
#pragma once
#include "game/minigames/CoreWords.h"

namespace engine { class Puppet; }
class CardPicture;

engine::Ref<engine::Object> PictureOfVerb(const std::string& id); // the verb's picture, or a similar verb's; null if there is neither
void ShowMeaning(CardPicture&, const CoreWord&, float raised = 0); // `raised`: moves the picture up, for frames that are taller than a card
void ShowHero(Puppet&);                        // shows the player's hero, standing still
void ActOut(Puppet&, const CoreWord&);         // gives a figure only the pose and the face from the word's picture
