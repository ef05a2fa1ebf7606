// The comic scenes that writers make for a series: strips of designed panels, filled with bubbles, characters and props.
#pragma once
#include "game/Game.h"
#include "game/VelmoTheater/BlendShapeSetting.h"
#include "game/VelmoTheater/SpeechBubbleStyle.h"
#include "game/VelmoTheater/TheaterPanelSequence.h"
#include "game/VelmoTheater/WritersToolBubbleTail.h"

ENUM(WritersToolSceneType, Issue1Intro, Issue1StoryEventIntro, Issue1Outro, Issue2Intro, Issue2StoryEventIntro, Issue2Outro, Issue3Intro,
    Issue3StoryEventIntro, Issue3Outro, Outro)

struct WritersToolSpeechBubble {           // ColumnID and RowID are its location on the panel
    int ColumnID = 0, RowID = 0;
    Text BubbleText = "";                  // a bubble without text isn't shown
    QuenorSpeechBubbleType BubbleType = UsualBubble;
    WritersToolBubbleTail Tail;
    List<TheaterPanelSequenceDialogueOverrideText> overriderTexts;                 // texts for some heroes, which replace BubbleText
    DESCRIBED(WritersToolSpeechBubble);
};

struct WritersToolProp {
    Text GenericObjectID = "";             // id of an object; "macGuffin" stands for the object that the story is about
    Text UniqueObjectID = "";
    Text ObjectState = "";

    std::string CalculatedObjectID() const;                    // id with the object's state, unless that is the default state
    DESCRIBED(WritersToolProp);
};

struct WritersToolScenePanel {
    Text TheatrePanelID;                   // id of the designed panel; "ComicPanel_Talk~Near" also names the camera
    List<WritersToolSpeechBubble> SpeechBubbles;
    List<Text> Characters;                 // for each slot of the panel: an actor, a figure's rig or a role; empty: a placeholder figure
    Map<int, List<BlendShapeSetting>> FacialExp;               // expressions, by the number of the character's slot
    List<Own<WritersToolProp>> Props;                          // the panel's props, in the order of the panel's prop slots
    Text Background = "", Decal;

    WritersToolSpeechBubble* GetSpeechBubbleAtPosition(int column, int row);       // null if no bubble is there
    std::string Kind() const;              // what the panel shows, such as "ComicPanel_Talk": the part of TheatrePanelID before the camera
    std::string Camera() const;            // name of a PanelCamera; empty: any camera
    void SetKind(const std::string& kind, const std::string& camera);
    DESCRIBED(WritersToolScenePanel);
};

struct WritersToolScene {
    Map<int, WritersToolScenePanel> ScenePanels;               // the keys are 0, 1, 2 ... in the order of the strip
    WritersToolSceneType SceneType{};      // never set: the type is the scene's key in Series::Scenes
    DESCRIBED(WritersToolScene);
};
