// Tells the story that is played to a StoryDebuggerUI, as the mission controller has it. When no game runs, it begins the first story.
#pragma once
#include "game/MissionsEngine/Play/MissionController.h"
#include "game/tools/writers/StoryDebuggerUI.h"

class StoryTeller : public Component {
    void Started() override;
    void Step(float) override;
    Routine BeginStory();
    void TellStory(Tarnwick::MissionSystem::MissionController&);
    void TellEvents(Tarnwick::MissionSystem::MissionController&);
    void PlayEvent(int choice);

    Ref<StoryDebuggerUI> Panel_;
    std::shared_ptr<const SeriesIssue> mAct;   // that was told last, and so on
    std::vector<std::string> mOnMap;           // numbers of events
    std::vector<std::string> mChoices;         // those that can be played from here
    std::string mPlayed;
    int mPoints = 0, mEvents = 0, mStoryBeats = 0;
    DESCRIBED(StoryTeller);
};
