// Saved schedules for events. Each saved schedule replaces the schedule with the same id that designers have made.
#pragma once
#include "game/MissionsEngine/ScheduleData.h"
#include "game/kernel/VelmoSingleton.h"
#include "game/persistence/SaveFile.h"

struct ScheduleDataJson {
    List<ScheduleData> data;
    DESCRIBED(ScheduleDataJson);
};

class EventScheduleSaveData : public VelmoSingleton<EventScheduleSaveData> {
public:
    ScheduleDataJson SavedScheduleData;

    void LoadScheduleData() { mFile.Load(); }
    void SaveScheduleData(const ScheduleDataJson& data);
    const ScheduleData& Find(const ScheduleData& designed) const;              // the saved schedule, or else `designed`

private:
    void Created() override;
    SaveFile<ScheduleDataJson> mFile{SavedScheduleData, "UserSaveData/EventScheduleSaveData.xml"};
    DESCRIBED(EventScheduleSaveData);
};
