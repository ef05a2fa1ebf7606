// Counts the player's progress in achievements (see game/kernel/IAchievements.h), and shows a popup when one is unlocked.
#pragma once
#include "game/kernel/IAchievements.h"
#include "game/kernel/VelmoSingleton.h"
#include "game/persistence/SaveFile.h"
#include "game/ui/UIPopupBase.h"
#include <deque>

namespace engine { class Image; class Label; }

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

// Tells the player that an achievement was unlocked. The popup slides in at the right edge of the screen, where no speech bubbles, goals or
// questions are, and disappears by itself. On narrow screens, a figure can be there: then only the achievement's picture stays.
class AchievementPopup : public UIPopupBase {
public:
    void Fill(const Achievement&);
    void ShowAchievementPopup();
    void HideAchievementPopup();

private:
    void Step(float seconds) override;
    bool CoversFigure() const;
    void Shrink(float share);                  // 0: the whole notice; 1: only the picture

    Ref<Image> AchievementIcon;
    Ref<Label> AchievementName;
    float mShrunk = 0;                         // see Shrink()
    DESCRIBED(AchievementPopup);
};

class AchievementManager : public VelmoSingleton<AchievementManager>, public IAchievements {
public:
    static constexpr auto FILEPATH = "UserSaveData/UserSaveData.xml";
    static constexpr float POPUPSECONDS = 3;

    bool HasInitialised = false;
    void Initialise();                         // discards the data in memory, and reads the files again
    void LoadAchievementData();
    void SaveAchievementData();

    // Adds progress to this achievement, and to all others with the same GroupID. Each achievement that is unlocked by this gets a popup.
    // Exception: if another achievement of the group has no record in the player's save file yet, because it is newer than the file, this
    // call only creates an empty record for it. Later calls add progress to it, too.
    void MakeProgress(const std::string& id, int progress) override;
    void SetAchievementsToSeen();

    // If no achievement has the given id, the functions that need its definition log an error, and return null, -1 or an empty text.
    const Achievement* GetAchievementByID(const std::string& id) const;
    std::vector<std::string> AchievementIds() const;
    int AchievementScriptablesAmount() const { return int(mAchievementScriptables.size()); }
    bool HasNewAchievements() const;
    bool IsAchievementNew(const std::string& id) const;
    bool IsAchievementUnlocked(const std::string& id) const;
    int GetAchievementCurrentProgress(const std::string& id) const;            // -1 before Initialise() is called
    // Progress that unlocks the achievement; -1 before Initialise() is called
    int GetAchievementTotalProgress(const std::string& id) const;
    std::string GetAchievementName(const std::string& id) const { return TextOf(id, &Achievement::Name); }
    std::string GetAchievementDescription(const std::string& id) const { return TextOf(id, &Achievement::Description); }
    std::string GetAchievementIconPath(const std::string& id) const { return TextOf(id, &Achievement::ImagePath); }
    std::string GetAchievementGroupID(const std::string& id) const { return TextOf(id, &Achievement::GroupID); }

    void AddAchievementPopupToQueue(const std::string& id);    // does nothing if the achievement is locked or was queued before
    Routine ShowAchievementPopup();                            // shows the next popup of the queue

private:
    void Created() override;
    void Step(float) override;
    std::string TextOf(const std::string& id, Text Achievement::*) const;
    const AchievementSaveData* Find(const std::string& id) const;
    AchievementSaveData& RecordOf(const std::string& id);
    void AddFreshRecords();
    void AddProgress(const std::string& id, int progress);

    Map<std::string, std::shared_ptr<const Achievement>> mAchievementScriptables;
    AchievementSaveDataHolder mAchievementSaveData;
    SaveFile<AchievementSaveDataHolder> mFile{mAchievementSaveData, FILEPATH, "AchievementManager"};
    std::deque<std::string> mAchievementPopupQueue;
    Ref<Run> mShowing;
    Ref<Achievements::AchievementPopup> AchievementPopup;
    DESCRIBED(AchievementManager);
};

}
