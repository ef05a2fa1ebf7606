// The comic scenes that writers make for a series: strips of designed panels, filled with bubbles, characters and props.
#pragma once
#include "game/Game.h"
#include "game/VelmoTheater/BlendShapeSetting.h"
#include "game/VelmoTheater/SpeechBubbleStyle.h"
#include "game/VelmoTheater/TheaterPanelSequence.h"
#include "game/VelmoTheater/WritersToolBubbleTail.h"

ENUM(WritersToolSceneType, Issue1Intro, Issue1StoryEventIntro, Issue1Outro, Issue2Intro, Issue2StoryEventIntro, Issue2Outro, Issue3Intro,
    Issue3StoryEventIntro, Issue3Outro, Outro)

struct WritersToolSpeechBubble {           // at the anchor RowID of the panel's set ColumnID
    int ColumnID = 0, RowID = 0;
    Text BubbleText = "";                  // an empty one is not shown
    QuenorSpeechBubbleType BubbleType = UsualBubble;
    WritersToolBubbleTail Tail;
    List<TheaterPanelSequenceDialogueOverrideText> overriderTexts = EMPTY;         // what some heroes say instead
    DESCRIBED(WritersToolSpeechBubble);
};

struct WritersToolProp {
    Text GenericObjectID = "";             // "macGuffin" stands for the story's own object
    Text UniqueObjectID = "";
    Text ObjectState = "";

    std::string CalculatedObjectID() const;                    // with its state, unless that is the default
    DESCRIBED(WritersToolProp);
};

struct WritersToolScenePanel {
    Text TheatrePanelID;                   // the designed panel; "ComicPanel_Talk~Near": seen from there
    List<WritersToolSpeechBubble> SpeechBubbles = EMPTY;
    List<Text> Characters = EMPTY;         // by slot: an actor, a rig, or the name of a role; none or empty leaves it empty
    Map<int, List<BlendShapeSetting>> FacialExp = EMPTY;       // by character slot
    List<Own<WritersToolProp>> Props = EMPTY;                  // by slot
    Text Background = "", Decal;
    int Picture = 0;                       // as TheaterPanelOverride has it

    WritersToolSpeechBubble* GetSpeechBubbleAtPosition(int column, int row);       // or none
    std::string Kind() const;              // "ComicPanel_Talk", from wherever it is seen
    std::string Camera() const;            // a PanelCamera's name; empty: any will do
    void SetKind(const std::string& kind, const std::string& camera);
    DESCRIBED(WritersToolScenePanel);
};

struct WritersToolScene {
    Map<int, WritersToolScenePanel> ScenePanels = EMPTY;       // 0, 1, 2 ... in the order of the strip
    WritersToolSceneType SceneType{};      // nobody sets it: the key under which a series holds the scene tells its type
    DESCRIBED(WritersToolScene);
};
