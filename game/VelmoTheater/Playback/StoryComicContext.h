// A mode that shows one comic of the story in play, and then leads to the city. Without a comic, or without the theater, it leads there
// at once: a story never ends at a missing page.
#pragma once
#include "game/VelmoTheater/ComicPanelSequence.h"
#include "game/ui/ViewContext.h"

class StoryComicContext : public ViewContext {
public:
    Routine OnEnterContextIEnu() override;
    void OnUpdateContext() override;
    void Skip();

protected:
    virtual Tarnwick::MissionSystem::ComicPanelSequence Comic() = 0;           // without panels there is none
    virtual void PlayMusic() = 0;
    virtual void OnComicOver() {}              // once, when the city is on its way

private:
    void Play();                               // throws when there is no theater
    bool mHasEntered = false, mIsOver = false, mIsLeaving = false;
    DESCRIBED(StoryComicContext);
};
