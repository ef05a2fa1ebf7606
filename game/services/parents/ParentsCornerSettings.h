// What grown-ups have set: their address, and how long the game may be played.
#pragma once
#include "game/kernel/VelmoSingleton.h"
#include "game/persistence/DateAndTime.h"
#include "game/persistence/SaveFile.h"

ENUM(GameLengthPreset, NotSet = -1, Short, Normal, Long, UnlimitedTime, Total)

struct ParentsCornerSettings {
    Text EmailAddress;
    Array<int> PINNumbers = {-1, -1, -1, -1};              // kept for older files
    bool PinLocked = false;                                // likewise
    bool AllowNotifications = false;
    GameLengthPreset GameLength = GameLengthPreset::UnlimitedTime;
    DateAndTime LastSessionAt;                             // from when on the time is counted

    static constexpr float GameLengthMins[] = {600, 1200, 1800, -1};           // seconds, by preset
    static constexpr float DAYS_TO_RESET_AGE_VERIFICATION_LOCK_TIMER = 1.01f;
    DESCRIBED(ParentsCornerSettings);
};

// Holds the one record that everybody reads and changes.
class ParentsCornerSaveDataManager : public VelmoSingleton<ParentsCornerSaveDataManager> {
public:
    static constexpr auto PARENTS_CORNER_SETTINGS = "ParentsCornerSettings.xml";

    ParentsCornerSettings Settings;
    void LoadSettings();
    void SaveSettings() { mFile.Save(); }
    void ChooseGameLength(GameLengthPreset);               // counted from now on
    // One that was set back takes the time's start along: what was played stays played
    void FollowClock();

private:
    void Created() override;
    void Destroyed() override;
    SaveFile<ParentsCornerSettings, SerializationPersistent> mFile{Settings, PARENTS_CORNER_SETTINGS, "ParentsCornerSaveDataManager"};
    DESCRIBED(ParentsCornerSaveDataManager);
};
