// What is offered for a sentence, over a room and in the street: names on things, and words below each other at the side. Each has its
// place, and the gap that it belongs into.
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
    // On the thing, or at a place of its own
    Ref<NASObjectButton> SetObjectButtonTarget(NASWordType, Ref<RoomThing>, const std::string& name, Ref<Object> place = nullptr);
    // A copy of the original; none when the word lies in the last one's stack
    Ref<NASActionButton> SetActionButtonTarget(NASWordType, const NASActionButton::Offer&, Ref<Object> original);
    void Reset();                              // nothing is offered

private:
    Ref<NASSentenceUI> NASSentenceUI_;
    Ref<ObjectMarkers> ObjectMarkers_;
    Ref<Object> ButtonParent_;
    std::vector<Ref<NASActionButton>> mButtons;
    DESCRIBED(NASDragAndDropManager);
};

}
