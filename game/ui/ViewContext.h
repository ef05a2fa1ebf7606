// A mode that loads scenes and opens a view, as most do. It needs no class, only a row in "05_GlobalManagers":
//
//   <object><ViewContext ContextId="ComicViewer" Scenes="16_ComicViewer" ActiveScene="16_ComicViewer" View="ComicViewerView"/></object>
//
// What is left empty isn't loaded or opened. A mode with more to do derives from it, and awaits these routines in its own.
#pragma once
#include "game/kernel/GameContext.h"

class ViewContext : public Component, public IGameContext {
public:
    Routine OnEnterContextIEnu() override;                 // throws when a scene can't be loaded
    Routine OnExitContextIEnu(EnumName nextContext) override;
    EnumName GetContextId() const override { return ContextId_; }

private:
    EnumName ContextId_, View_;
    List<std::string> Scenes_;                             // in their order
    std::string ActiveScene_;                              // new objects belong to it
    DESCRIBED(ViewContext);
};
