// A mode that shows one comic of the current story, and then changes to the city. If the comic or the theater is missing, the mode changes
// to the city immediately, so that the story can go on.
#pragma once
#include "game/VelmoTheater/ComicPanelSequence.h"
#include "game/ui/ViewContext.h"

class StoryComicContext : public ViewContext {
public:
    Routine OnEnterContextIEnu() override;
    void OnUpdateContext() override;
    void Skip();

protected:
    virtual Tarnwick::MissionSystem::ComicPanelSequence Comic() = 0;           // the comic to show; if it has no panels, nothing is shown
    virtual void PlayMusic() = 0;
    virtual void OnComicOver() {}              // called once, after the change to the city has begun

private:
    void Play();                               // plays Comic(); throws if there is no TheaterManager
    bool mHasEntered = false, mIsOver = false, mIsLeaving = false;
    DESCRIBED(StoryComicContext);
};
