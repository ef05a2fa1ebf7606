// A mode says where the player is: in the front end, in a run, in a comic and so on. Once it has started, the game is always in one mode. A
// mode is a component on the object of GameContextManager, or on one of its descendants. The enter routine of a mode loads the scenes and
// opens the view that the mode needs; the exit routine closes and unloads them. Simple modes don't need their own class: see ViewContext.
#pragma once
#include "game/kernel/EnumName.h"

// The names of the modes. Don't add new modes here: write a separate enumeration for them (see EnumName.h).
ENUM(GameContextId, FrontEnd, ParentCornerAndSettings, NASVersion01, NASVersion02, Theater, Explore, CharacterMod, TheaterEvent,
    WordGame, StoryBeatIntro, StoryBeatEvent, StoryBeatOutro, IntroPanels, VelmoNews, ComicViewer, OnboardingTraversal,
    InitialLoading, PAC_Run, OnboardingPACEvent)

struct IGameContext {
    virtual ~IGameContext() = default;
    virtual Routine OnEnterContextIEnu() = 0;
    // Called in each frame while the game is in this mode, also while the mode is being entered or left.
    virtual void OnUpdateContext() {}
    virtual Routine OnExitContextIEnu(EnumName nextContext) = 0;
    virtual EnumName GetContextId() const = 0;
    virtual bool IsAvailable() const { return true; }      // false: the game doesn't have this mode; buttons that lead to it are hidden
    // Called when the game starts directly in this mode, or when a LeadsToMode button with a Page opens the mode. Players usually make
    // choices before they come here, such as the choice of a hero. This function makes them instead. It gets the choices as `words`, and
    // removes those that it has used.
    virtual void ChooseForShortcut(std::vector<std::string>& /*words*/) {}
};
