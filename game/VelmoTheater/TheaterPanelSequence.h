// A comic sequence that designers write as a resource. It may hold roles in place of actors, and lines of its own for each hero;
// it becomes a ComicPanelSequence when it is played.
//
//   std::shared_ptr<const TheaterPanelSequence> Intro;      // in a resource: Intro="VelmoTheater/Sequences/Harbour"
#pragma once
#include "game/Game.h"
#include "game/VelmoTheater/BlendShapeSetting.h"
#include "game/VelmoTheater/SpeechBubbleStyle.h"
#include "game/VelmoTheater/WritersToolBubbleTail.h"
#include <memory>

enum class QuenorHeroID : int;

struct TheaterPanelSequenceDialogueOverrideText {              // what this hero says instead
    QuenorHeroID heroID{};
    Text overriderText = "";
    DESCRIBED(TheaterPanelSequenceDialogueOverrideText);
};

struct TheaterPanelSequenceDialogue {
    int Column = 0, Row = 0;
    engine::Text Text = "";
    List<TheaterPanelSequenceDialogueOverrideText> overriderTexts = EMPTY;
    QuenorSpeechBubbleType Type = UsualBubble;
    WritersToolBubbleTail Tail;
    DESCRIBED(TheaterPanelSequenceDialogue);
};

struct TheaterPanelOverride {
    Text PanelID;                          // the designed panel
    List<Text> Characters = EMPTY;         // by slot: an actor, a role's name, or "HERO" for the active one
    List<Text> Props = EMPTY;
    Text Background, Decal;                // as ComicPanel has them
    int Picture = 0;                       // what it looks like, of all that show the same; 0: by its words
    List<TheaterPanelSequenceDialogue> Dialogue = EMPTY;
    Map<int, List<BlendShapeSetting>> FacialExp = EMPTY;       // by character slot
    DESCRIBED(TheaterPanelOverride);
};

struct TheaterPanelSequence {
    Text SequenceID;
    List<TheaterPanelOverride> Panels = EMPTY;
    DESCRIBED(TheaterPanelSequence);
};

using DesignedSequence = std::shared_ptr<const TheaterPanelSequence>;
const Type& describe(Tag<DesignedSequence>);
