// The achievements, and the player's progress in them.
#pragma once
#include "game/Game.h"

namespace Achievements {

struct Achievement {                           // the achievements are in resources/Achievements/
    Text UniqueID;
    int ID = 0;
    Text GroupID;                              // if the player makes progress in one achievement, it counts for all with the same GroupID
    Text Name, Description;
    Text ImagePath;                            // path of the icon
    int TotalProgress = 1;
    bool IsActive = true;                      // false: isn't listed on the achievements screen
    DESCRIBED(Achievement);
};

struct AchievementSaveData {
    Text UniqueID;
    int ID = 0;                                // not used; older save files contain it
    int CurrentProgress = 0;                   // can exceed TotalProgress
    bool PopupHasBeenShown = false;
    bool IsNew = false;                        // true: the achievement is unlocked, but the player hasn't seen it in the list yet
    DESCRIBED(AchievementSaveData);
};

struct AchievementSaveDataHolder {
    List<AchievementSaveData> Achievements;
    DESCRIBED(AchievementSaveDataHolder);
};

}
