// The parents' settings: their e-mail address, and how long the child may play.
#pragma once
#include "game/kernel/VelmoSingleton.h"
#include "game/persistence/DateAndTime.h"
#include "game/persistence/SaveFile.h"

ENUM(GameLengthPreset, NotSet = -1, Short, Normal, Long, UnlimitedTime, Total)

struct ParentsCornerSettings {
    Text EmailAddress;
    Array<int> PINNumbers = {-1, -1, -1, -1};              // unused; older files contain it
    bool PinLocked = false;                                // unused; older files contain it
    bool AllowNotifications = false;
    GameLengthPreset GameLength = GameLengthPreset::UnlimitedTime;
    DateAndTime LastSessionAt;                             // when the play time that the parents have set started

    static constexpr float GameLengthMins[] = {600, 1200, 1800, -1}; // seconds, not minutes, for each GameLengthPreset; -1: no limit
    static constexpr float DAYS_TO_RESET_AGE_VERIFICATION_LOCK_TIMER = 1.01f;
    DESCRIBED(ParentsCornerSettings);
};

// Loads and saves the settings. All code reads and changes the same record.
class ParentsCornerSaveDataManager : public VelmoSingleton<ParentsCornerSaveDataManager> {
public:
    static constexpr auto PARENTS_CORNER_SETTINGS = "ParentsCornerSettings.xml";

    ParentsCornerSettings Settings;
    void LoadSettings();
    void SaveSettings() { mFile.Save(); }
    void ChooseGameLength(GameLengthPreset);               // sets the length of the play time, which starts now
    // If the device's clock was set back, moves the start of the play time back as well, so that the time already played still counts.
    void AdjustToClockChange();

private:
    void Created() override;
    void Destroyed() override;
    SaveFile<ParentsCornerSettings, SerializationPersistent> mFile{Settings, PARENTS_CORNER_SETTINGS, "ParentsCornerSaveDataManager"};
    DESCRIBED(ParentsCornerSaveDataManager);
};
