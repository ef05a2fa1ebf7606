// What a sentence's comic panel shall show.
#pragma once
#include "game/VelmoTheater/TheaterPropSizes.h"
#include "game/nas/EventDialogue.h"

namespace Tarnwick::NAS {

struct ActionPanelVariables {
    Text Action, AdverbCategory, Hero;
    Text ActionSynonym, AdverbSynonym;                         // the words that the player chose
    List<Text> UsedObjects = EMPTY, Characters = EMPTY;        // props and rigs, by slot
    List<Text> ObjectStates = EMPTY;                           // by object, or of whom it is about; may be shorter
    List<ActionPanelDialogue> Dialogue = EMPTY;
    List<TheaterPropFootprint> Footprints = EMPTY;             // by object
    List<TheaterPropHeight> Heights = EMPTY;
    List<Text> Names = EMPTY;                                  // of what the sentence is about, as it has them: "the oven"
    bool IsReaction = false, Success = false, Fail = false;
    bool IsInVain = false;                                     // it was done, and nothing came of it
    bool UseReadyToCloseTrigger = false;                       // the comic waits there
};

}
