#include "game/MissionsEngine/Play/MissionProgressTracker.h"
#include "engine/core/Describe.h"
#include "game/MissionsEngine/UserSaveDataManager.h"
#include <algorithm>

DESCRIBE(MissionProgressTracker)

UserIssueProfile& MissionProgressTracker::Act() { return *UserSaveDataManager::Get()->ActiveUserActData(); }

// If the hero has no alter ego events in this act, the act begins with its second part.
void MissionProgressTracker::Begin(std::shared_ptr<const SeriesIssue> issue, const std::string& heroId) {
    mIssue = std::move(issue);
    mAlterEgoEvents.clear();
    for (auto& event : mIssue->AlterEgoEvents) if (event.HeroID == heroId) mAlterEgoEvents.push_back(event.AlterEgoEvent);
    if (mAlterEgoEvents.empty()) {
        Act().AlterEgoEvenCompleted = true;
        Act().IsPlayingAlterEgo = false;
    }
    RecordStoryPoints(0);
}

int MissionProgressTracker::MaximumStoryPoints() const {
    return Act().AlterEgoEvenCompleted ? mIssue->StoryPoints : mIssue->AlterEgoEventStoryPoint;
}

void MissionProgressTracker::RecordStoryPoints(int points) {
    auto& act = Act();
    act.StoryPoint = std::min(act.StoryPoint + points, MaximumStoryPoints());
    if (act.StoryPoint < MaximumStoryPoints()) return;
    (act.AlterEgoEvenCompleted ? act.StoryBeatSpawned : act.AlterEgoEventSpawned) = true;
}

void MissionProgressTracker::CompleteAlterEgo() {
    Act().IsPlayingAlterEgo = false;
    Act().AlterEgoEvenCompleted = true;
    Act().StoryPoint = 0;
}
