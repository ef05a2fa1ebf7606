// Watches the story that is being played, and shows what happens in a StoryDebuggerUI. If no game is running, starts the first story.
#pragma once
#include "game/MissionsEngine/Play/MissionController.h"
#include "game/tools/writers/StoryDebuggerUI.h"

class StoryTeller : public Component {
    void Started() override;
    void Step(float) override;
    Routine BeginStory();
    void ReportStory(Tarnwick::MissionSystem::MissionController&);
    void ReportEvents(Tarnwick::MissionSystem::MissionController&);
    void PlayEvent(int choice);

    Ref<StoryDebuggerUI> Panel_;

    // ---- what StoryDebuggerUI shows now; a difference from the story is a change to be shown
    std::shared_ptr<const SeriesIssue> mAct;
    std::vector<std::string> mEventsOnMap;     // ids of the events that are on the map
    std::vector<std::string> mChoices;         // ids of the events that can be started with a button
    std::string mPlayedEvent;
    int mPoints = 0, mEvents = 0, mStoryBeats = 0;
    DESCRIBED(StoryTeller);
};
