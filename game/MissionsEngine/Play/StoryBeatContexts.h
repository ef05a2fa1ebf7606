// The modes of a story's two comics after its beginning: the one that leads to its last event, and the one at its end. After that the
// city shows the screen that ends the issue.
#pragma once
#include "game/VelmoTheater/Playback/StoryComicContext.h"

class StoryBeatIntroContext : public StoryComicContext {
private:
    Tarnwick::MissionSystem::ComicPanelSequence Comic() override;
    void PlayMusic() override;
    void OnComicOver() override;
    DESCRIBED(StoryBeatIntroContext);
};

class StoryBeatOutroContext : public StoryComicContext {
private:
    Tarnwick::MissionSystem::ComicPanelSequence Comic() override;
    void PlayMusic() override;
    void OnComicOver() override;
    void CompleteCurrentIssue();
    DESCRIBED(StoryBeatOutroContext);
};
