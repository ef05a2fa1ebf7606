// The modes for two comics of an act: the comic before the act's last event, and the comic at the act's end. After the second comic, the
// city shows the screen with which the act ends.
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
