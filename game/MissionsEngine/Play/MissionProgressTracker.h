// How far the story is. It has two parts, each with points of its own: until the hero's alter ego has had their turn, and from there to
// the story's last event. All of it lies in the act's save, so a story that was interrupted goes on from the same place.
#pragma once
#include "game/MissionsEngine/SeriesIssue.h"
#include "game/MissionsEngine/UserIssueProfiles.h"

class MissionProgressTracker : public Component {
public:
    void Begin(std::shared_ptr<const SeriesIssue> issue, const std::string& heroId);
    static UserIssueProfile& Act();                            // the save; throws while no story is played
    bool HasAlterEgoEvents() const { return !mAlterEgoEvents.empty(); }
    const std::vector<Text>& AlterEgoEvents() const { return mAlterEgoEvents; }            // this hero's

    int CurrentStoryPoints() const { return Act().StoryPoint; }
    int MaximumStoryPoints() const;            // of the part that is played; more don't count
    // Enough of them, and the part's great event is due: AlterEgoEventSpawned, StoryBeatSpawned
    void RecordStoryPoints(int points);
    void CompleteAlterEgo();

private:
    std::shared_ptr<const SeriesIssue> mIssue;
    std::vector<Text> mAlterEgoEvents;
    DESCRIBED(MissionProgressTracker);
};
