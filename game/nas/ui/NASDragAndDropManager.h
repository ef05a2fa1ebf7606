// Shows the words that the player can choose for a sentence, in rooms and in the street: names beside the objects, and a column of verbs or
// adverbs at the side. Connects each word to its gap in the sentence.
//
//   <NASDragAndDropManager NASSentenceUI="Bubble" ObjectMarkers="ObjectMarkers" ButtonParent="Buttons"/>
#pragma once
#include "game/nas/ui/NASWordButtons.h"

class ObjectMarkers;
class RoomThing;

namespace Tarnwick::NAS {

class NASSentenceUI;

class NASDragAndDropManager : public Component {
public:
    // Adds a label with this name beside the thing. If `place` is neither null nor the thing itself, the label stays at `place`.
    Ref<NASObjectButton> SetObjectButtonTarget(NASWordType, Ref<RoomThing>, const std::string& name, Ref<Object> place = nullptr);
    // Adds a button for the word, as a copy of `original`. But synonyms can share a button: if the word fits on the button that was added
    // last, adds it there and returns null.
    Ref<NASActionButton> SetActionButtonTarget(NASWordType, const NASActionButton::Offer&, Ref<Object> original);
    void Reset();                              // removes all words

private:
    Ref<NASSentenceUI> NASSentenceUI_;
    Ref<ObjectMarkers> ObjectMarkers_;
    Ref<Object> ButtonParent_;
    std::vector<Ref<NASActionButton>> mButtons;
    DESCRIBED(NASDragAndDropManager);
};

}
