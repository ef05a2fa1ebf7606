// A mode that loads scenes and opens a view. Modes that only do this don't need their own class, only an object in the scene
// "05_GlobalManagers":
//
//   <object><ViewContext ContextId="ComicViewer" Scenes="16_ComicViewer" ActiveScene="16_ComicViewer" View="ComicViewerView"/></object>
//
// Each of the settings can be left out, except ContextId. For a mode that does more, write a class that derives from ViewContext. Its enter
// and exit routines must await those of ViewContext.
#pragma once
#include "game/kernel/GameContext.h"

class ViewContext : public Component, public IGameContext {
public:
    Routine OnEnterContextIEnu() override;                 // throws an exception if a scene can't be loaded
    Routine OnExitContextIEnu(EnumName nextContext) override;
    EnumName GetContextId() const override { return ContextId_; }

private:
    EnumName ContextId_, View_;
    List<std::string> Scenes_;                             // scenes that the mode loads, in this order
    std::string ActiveScene_;                              // the scene to which new objects are added while the mode is active
    DESCRIBED(ViewContext);
};
