// What a sentence's comic panel shall show.
#pragma once
#include "game/VelmoTheater/TheaterPropSizes.h"
#include "game/nas/EventDialogue.h"

namespace Tarnwick::NAS {

struct ActionPanelVariables {
    Text Action, AdverbCategory, Hero;
    List<Text> UsedObjects = EMPTY, Characters = EMPTY;        // props and rigs, by slot
    List<Text> ObjectStates = EMPTY;                           // by object; may be shorter
    List<ActionPanelDialogue> Dialogue = EMPTY;
    List<TheaterPropFootprint> Footprints = EMPTY;             // by object
    List<TheaterPropHeight> Heights = EMPTY;
    bool Success = false, Fail = false, UseReadyToCloseTrigger = false;
};

}
