// Counts what the player achieves (see game/kernel/IAchievements.h), and tells when something is reached.
#pragma once
#include "game/frontend/achievements/Achievement.h"
#include "game/kernel/IAchievements.h"
#include "game/kernel/VelmoSingleton.h"
#include "game/persistence/SaveFile.h"
#include "game/ui/UIPopupBase.h"
#include <deque>

namespace engine { class Image; class Label; }

namespace Achievements {

// Slides in over whatever the player does, and needs no answer. The manager leads it.
class AchievementPopup : public UIPopupBase {
public:
    EnumName GetPopupId() const override { return GlobalPopUps::AchievementPopup; }
    void Fill(const Achievement&);
    void ShowAchievementPopup();
    void HideAchievementPopup();

private:
    Ref<Image> AchievementIcon;
    Ref<Label> AchievementName;
    DESCRIBED(AchievementPopup);
};

class AchievementManager : public VelmoSingleton<AchievementManager>, public IAchievements {
public:
    static constexpr auto FILEPATH = "UserSaveData/UserSaveData.xml";
    static constexpr float POPUPSECONDS = 3;

    bool HasInitialised = false;
    void Initialise();                         // drops what is in memory, and reads it anew
    void LoadAchievementData();
    void SaveAchievementData();

    // Of it, and of its group; each is announced when it is reached
    void MakeProgress(const std::string& id, int progress) override;
    void SetAchievementsToSeen();

    // What is asked of an id that nobody defined is logged, and answered with nothing.
    const Achievement* GetAchievementByID(const std::string& id) const;
    std::vector<std::string> AchievementIds() const;
    int AchievementScriptablesAmount() const { return int(mAchievementScriptables.size()); }
    bool HasNewAchievements() const;
    bool IsAchievementNew(const std::string& id) const;
    bool IsAchievementUnlocked(const std::string& id) const;
    int GetAchievementCurrentProgress(const std::string& id) const;            // -1 before the start
    int GetAchievementTotalProgress(const std::string& id) const;              // likewise
    std::string GetAchievementName(const std::string& id) const { return TextOf(id, &Achievement::Name); }
    std::string GetAchievementDescription(const std::string& id) const { return TextOf(id, &Achievement::Description); }
    std::string GetAchievementIconPath(const std::string& id) const { return TextOf(id, &Achievement::ImagePath); }
    std::string GetAchievementGroupID(const std::string& id) const { return TextOf(id, &Achievement::GroupID); }

    void AddAchievementPopupToQueue(const std::string& id);    // once in the life of a save
    Routine ShowAchievementPopup();                            // the next one

private:
    void Created() override;
    void Step(float) override;
    std::string TextOf(const std::string& id, Text Achievement::*) const;
    const AchievementSaveData* Find(const std::string& id) const;
    AchievementSaveData& RecordOf(const std::string& id);
    void AddFreshRecords();
    void Count(const std::string& id, int progress);

    Map<std::string, std::shared_ptr<const Achievement>> mAchievementScriptables = EMPTY;
    AchievementSaveDataHolder mAchievementSaveData;
    SaveFile<AchievementSaveDataHolder> mFile{mAchievementSaveData, FILEPATH, "AchievementManager"};
    std::deque<std::string> mAchievementPopupQueue;
    std::string mCutOff;                       // the last one that nobody had time to read
    Ref<Run> mShowing;
    float mCalm = 0;                           // seconds in which nothing was to be read
    Ref<Achievements::AchievementPopup> AchievementPopup;
    DESCRIBED(AchievementManager);
};

}
