// What there is to achieve, and how far the player has come.
#pragma once
#include "game/Game.h"

namespace Achievements {

struct Achievement {                           // written in resources/Achievements/
    Text UniqueID;
    int ID = 0;
    Text GroupID;                              // those of one group go on together
    Text Name, Description;
    Text ImagePath;                            // of its icon
    int TotalProgress = 1;
    bool IsActive = true;                      // listed on the achievements screen
    DESCRIBED(Achievement);
};

struct AchievementSaveData {
    Text UniqueID;
    int ID = 0;                                // kept for older files
    int CurrentProgress = 0;                   // may go beyond the total
    bool PopupHasBeenShown = false;
    bool IsNew = false;                        // reached, and not yet seen in the list
    DESCRIBED(AchievementSaveData);
};

struct AchievementSaveDataHolder {
    List<AchievementSaveData> Achievements = EMPTY;
    DESCRIBED(AchievementSaveDataHolder);
};

}
