// The game is always in one mode. A mode is a component beside or below the GameContextManager; it loads and unloads what it
// needs, and opens and closes its view, in its enter and exit routines. Most need no class of their own: see ViewContext.
#pragma once
#include "game/kernel/EnumName.h"

// The modes by name. One that is added later is named by an enumeration beside it.
ENUM(GameContextId, FrontEnd, ParentCornerAndSettings, NASVersion01, NASVersion02, Theater, Explore, CharacterMod, TheaterEvent,
    WordGame, StoryBeatIntro, StoryBeatEvent, StoryBeatOutro, IntroPanels, VelmoNews, ComicViewer, OnboardingTraversal,
    InitialLoading, PAC_Run, OnboardingPACEvent)

struct IGameContext {
    virtual ~IGameContext() = default;
    virtual Routine OnEnterContextIEnu() = 0;
    virtual void OnUpdateContext() {}                      // every frame from the start of its entry to the end of its exit
    virtual Routine OnExitContextIEnu(EnumName nextContext) = 0;
    virtual EnumName GetContextId() const = 0;
    virtual bool IsOnOffer() const { return true; }        // false: this game does without it, and no button leads there
    // A game that starts right here: chooses what players choose on their way, and takes the words that tell it.
    virtual void ChooseForShortcut(std::vector<std::string>& /*words*/) {}
};
