// The modes for two comics of a story: the comic before the story's last event, and the comic at the story's end. After the second comic,
// the city shows the screen that ends the issue.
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
