// Describes the comic panel for a sentence that the player has built: its words, and the props and characters in the panel.
#pragma once
#include "game/VelmoTheater/TheaterPropSizes.h"
#include "game/nas/EventDialogue.h"

namespace Tarnwick::NAS {

struct PanelActor {                        // somebody or something in the panel; things have no Rig
    Text Id, Rig, State;
    TheaterPropFootprint Footprint{};
    TheaterPropHeight Height{};
};

struct ActionPanelVariables {
    Text Action, AdverbCategory, Hero;
    Text ActionSynonym, AdverbSynonym;                         // the words that the player chose
    // UsedObjects: ids of the props in the panel. Characters: rigs of the characters (their figures in comics). Both lists are in the order
    // of the panel's slots.
    List<Text> UsedObjects, Characters;
    // States of the UsedObjects, in the same order; the list can be shorter or longer. If UsedObjects is empty, the first state is that of
    // the character with whom the hero does something (the sentence's object).
    List<Text> ObjectStates;
    List<ActionPanelDialogue> Dialogue;                        // empty: the panel builder chooses the lines
    List<TheaterPropFootprint> Footprints;                     // Footprints and Heights are in the order of UsedObjects
    List<TheaterPropHeight> Heights;
    List<Text> Names;         // names of the sentence's object and target with their articles, for the dialogue: "the oven"
    bool IsReaction = false, Success = false, Fail = false;
    bool IsInVain = false;                                     // true: the action succeeded, but changed nothing
    bool LeavesTrace = false;                                  // true: the trace of the action, such as a stripe of paint, is still visible
    // True: if this is the last panel of the comic, the comic waits here until the player has finished the sentence's game.
    bool UseReadyToCloseTrigger = false;

    // Adds the sentence's object, and then its target, if the panel shows it. The slots of a panel are filled in this order, but things come
    // before people. So if the sentence has a target, a person who comes first counts as a thing: "put Pim on the bus".
    void Add(const PanelActor& actor, bool isTargetNext = false) {
        ObjectStates.push_back(actor.State);
        if (!actor.Rig.empty() && !isTargetNext) return Characters.push_back(actor.Rig);
        UsedObjects.push_back(actor.Id);
        Footprints.push_back(actor.Footprint);
        Heights.push_back(actor.Height);
    }
};

}
