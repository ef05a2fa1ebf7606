#include "game/MissionsEngine/Play/EventSchedules.h"
#include "engine/core/Describe.h"
#include <algorithm>

DESCRIBE(ScheduleDataJson, MEMBER(data))
DESCRIBE(EventScheduleSaveData)

void EventScheduleSaveData::Created() {
    VelmoSingleton::Created();
    LoadScheduleData();
}

void EventScheduleSaveData::SaveScheduleData(const ScheduleDataJson& data) {
    SavedScheduleData = data;
    mFile.Save();
}

const ScheduleData& EventScheduleSaveData::Find(const ScheduleData& designed) const {
    auto saved = std::ranges::find(SavedScheduleData.data, designed.ID, &ScheduleData::ID);
    return saved == SavedScheduleData.data.end() ? designed : *saved;
}
