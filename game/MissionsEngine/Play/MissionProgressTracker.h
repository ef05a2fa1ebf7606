// The progress of the current act. An act has two parts, each with its own story points: the first part ends with the alter ego's event,
// the second part with the act's last event. All progress is in the act's save data, so an interrupted act continues where it was.
#pragma once
#include "game/MissionsEngine/SeriesIssue.h"
#include "game/MissionsEngine/UserIssueProfiles.h"

class MissionProgressTracker : public Component {
public:
    void Begin(std::shared_ptr<const SeriesIssue> issue, const std::string& heroId);
    static UserIssueProfile& Act();                            // the act's save data; without a story, a record that is never saved
    const std::vector<Text>& AlterEgoEvents() const { return mAlterEgoEvents; }            // ids of the events with the hero's alter ego

    int CurrentStoryPoints() const { return Act().StoryPoint; }
    int MaximumStoryPoints() const;            // number of points that the current part needs; further points are ignored
    // Adds story points. If there are enough points for the event at the end of the act's current part, sets AlterEgoEventSpawned or
    // StoryBeatSpawned.
    void RecordStoryPoints(int points);
    void CompleteAlterEgo();

private:
    std::shared_ptr<const SeriesIssue> mIssue;
    std::vector<Text> mAlterEgoEvents;
    DESCRIBED(MissionProgressTracker);
};
