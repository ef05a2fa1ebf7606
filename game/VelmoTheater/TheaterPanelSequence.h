// A comic sequence that designers write as a resource. It can contain roles instead of actors, and different lines for each hero. To be
// played, it is converted to a ComicPanelSequence.
//
//   std::shared_ptr<const TheaterPanelSequence> Intro;      // in a resource: Intro="VelmoTheater/Sequences/AfterYou_Intro"
#pragma once
#include "game/Game.h"
#include "game/VelmoTheater/BlendShapeSetting.h"
#include "game/VelmoTheater/SpeechBubbleStyle.h"
#include "game/VelmoTheater/WritersToolBubbleTail.h"
#include <memory>

enum class QuenorHeroID : int;

struct TheaterPanelSequenceDialogueOverrideText {              // one hero's own version of a line; replaces the usual words
    QuenorHeroID heroID{};
    Text overriderText = "";
    DESCRIBED(TheaterPanelSequenceDialogueOverrideText);
};

struct TheaterPanelSequenceDialogue {
    int Column = 0, Row = 0;
    engine::Text Text = "";
    List<TheaterPanelSequenceDialogueOverrideText> overriderTexts;
    QuenorSpeechBubbleType Type = UsualBubble;
    WritersToolBubbleTail Tail;
    DESCRIBED(TheaterPanelSequenceDialogue);
};

struct TheaterPanelOverride {
    Text PanelID;                          // id of the designed panel
    List<Text> Characters;                 // for each slot: an actor, a role's name, or "HERO" for the current hero
    List<Text> Props;
    Text Background, Decal;                // they have the same meaning as in ComicPanel
    List<TheaterPanelSequenceDialogue> Dialogue;
    Map<int, List<BlendShapeSetting>> FacialExp;               // expressions, by the number of the character's slot
    DESCRIBED(TheaterPanelOverride);
};

struct TheaterPanelSequence {
    Text SequenceID;
    List<TheaterPanelOverride> Panels;
    DESCRIBED(TheaterPanelSequence);
};

using DesignedSequence = std::shared_ptr<const TheaterPanelSequence>;
const Type& describe(Tag<DesignedSequence>);
