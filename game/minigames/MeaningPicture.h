// Pictures of core words, acted out by the player's own hero. Sentences, cards and word games use the same pictures, so that children who
// can't read yet can match words with the same meaning. Pictures of verbs are parts of their comic panels.
#pragma once
#include "game/minigames/CoreWords.h"

namespace engine { class Puppet; }
class CardPicture;

void ShowMeaning(CardPicture&, const CoreWord&, float raised = 0); // `raised`: moves adverbs' pictures up, for frames taller than a card
void ShowHero(Puppet&);                        // shows the player's hero, standing still
void ActOut(Puppet&, const CoreWord&);         // gives a figure the pose and the face for a word
