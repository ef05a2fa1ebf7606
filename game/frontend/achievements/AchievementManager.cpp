#include "game/frontend/achievements/AchievementManager.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/resources/Records.h"
#include "engine/screen/Image.h"
#include "engine/screen/Label.h"
#include "engine/screen/Puppet.h"
#include "engine/screen/Screen.h"
#include "engine/sound/Sound.h"
#include "game/audio/GameSFX.h"
#include "game/kernel/IAnalytics.h"
#include "game/kernel/LoadingScreen.h"
#include "game/nas/ui/ObjectMarkers.h"
#include "game/ui/UITweens.h"
#include <algorithm>
#include <set>
#include <string>

namespace Achievements {

DESCRIBE(Achievement, MEMBER(UniqueID), MEMBER(ID), MEMBER(GroupID), MEMBER(Name), MEMBER(Description), MEMBER(ImagePath),
    MEMBER(TotalProgress), MEMBER(IsActive))
DESCRIBE(AchievementSaveData, MEMBER(UniqueID), MEMBER(ID), MEMBER(CurrentProgress), MEMBER(PopupHasBeenShown), MEMBER(IsNew))
DESCRIBE(AchievementSaveDataHolder, MEMBER(Achievements))
DESCRIBE(AchievementPopup, BASE(UIPopupBase), REQUIRED(AchievementIcon), REQUIRED(AchievementName))
DESCRIBE(AchievementManager, REQUIRED(AchievementPopup))

// ---- the popup

// Prizes are often won together with an encounter, a room or a hero, which have their own fanfares. Two at once would be noise.
static bool isFanfareHeard() {
    // Names of the fanfares' objects in the scene 03_Audio
    static const std::set<std::string> fanfares{"EventSuccess", "EventComplete", "NAS150_SFX_NASActionSuccess",
        "NAS150_SFX_NASEventSuccessPopup", "SuccessSting", "HeroUnlocked", "CardUnlock", "CollectableComplete", "CollectableCompleteRare"};
    return std::ranges::any_of(World::current().findAll<Sound>(),
        [](auto& sound) { return sound->isPlaying() && fanfares.contains(sound->object().name); });
}

void AchievementPopup::Fill(const Achievement& achievement) {
    AchievementName->text = achievement.Name;
    auto icon = engine::Drawing::load(achievement.ImagePath.str());
    AchievementIcon->drawing = icon ? icon : engine::Drawing::load("UI/Icons/Trophy");
    Shrink(0);
}

// Once the notice has shrunk, it stays small: if it grew and shrank with each passer-by, it would distract from the picture.
void AchievementPopup::Step(float seconds) {
    constexpr float shrinkSeconds = 0.25f;
    if (!Root_->isActive() || mShrunk == 1) return;
    if (mShrunk > 0 || CoversFigure()) Shrink(std::min(1.f, mShrunk + seconds / shrinkSeconds));
}

// Returns true if the notice covers a large figure, or will do so once it has slid in. Covered legs don't count.
bool AchievementPopup::CoversFigure() const {
    constexpr float smallestFigure = 300;                      // in units of the screen
    constexpr float legs = 0.3f, width = 0.3f;                 // as shares of the figure's height
    auto slide = object().get<UITween2DPositionFromTo>()->To - transform().position();
    auto corners = transform().worldCorners();
    Rectangle notice{(corners[0] + slide).xy(), (corners[2] - corners[0]).xy()};
    return std::ranges::any_of(World::current().findAll<Puppet>(), [&](auto& figure) {
        auto area = figure->transform().worldCorners();
        auto feet = screen().toScreen(figure->object(), (area[0] + area[3]) * 0.5f);
        auto top = screen().toScreen(figure->object(), (area[1] + area[2]) * 0.5f);
        float height = feet && top ? top->y - feet->y : 0;
        if (height < smallestFigure) return false;
        return sharedArea(notice, {{feet->x - height * width / 2, feet->y + height * legs}, {height * width, height * (1 - legs)}}) > 0;
    });
}

void AchievementPopup::Shrink(float share) {
    constexpr Vector2 pictureSize{156, 156};
    mShrunk = share;
    auto removed = (transform().size() - pictureSize) * share;
    Root_->transform.setOffsetMin({removed.x, 0});
    Root_->transform.setOffsetMax({0, -removed.y});
    AchievementName->object().setActive(share == 0);
}

void AchievementPopup::ShowAchievementPopup() {
    if (!isFanfareHeard()) PlayFX(GameSFX::SFX::ACHIEVEMENT_UNLOCK);
    Root_->setActive(true);
}

void AchievementPopup::HideAchievementPopup() { Root_->setActive(false); }

// ---- loading and saving

void AchievementManager::Created() {
    VelmoSingleton::Created();
    Initialise();
}

void AchievementManager::Initialise() {
    mAchievementScriptables.clear();
    mAchievementSaveData = {};
    mAchievementPopupQueue.clear();
    HasInitialised = true;
    LoadAchievementData();
}

void AchievementManager::LoadAchievementData() {
    if (!HasInitialised) return;
    for (auto& achievement : recordsIn<Achievement>("Achievements")) {
        auto id = achievement->UniqueID.str();
        // Two achievements with the same id would share one saved progress. So no achievement is counted, and the save file isn't changed.
        if (mAchievementScriptables.contains(id)) {
            logError("There are two achievements '" + id + "', so none are counted. Each needs its own UniqueID.");
            mAchievementScriptables.clear();
            return;
        }
        mAchievementScriptables[id] = achievement;
    }
    bool isKnown = mFile.Load();
    auto& all = mAchievementSaveData.Achievements;
    std::erase_if(all, [](auto& record) { return record.UniqueID.empty(); });
    if (all.empty()) AddFreshRecords();
    if (!isKnown) SaveAchievementData();
}

void AchievementManager::AddFreshRecords() { for (auto& [id, achievement] : mAchievementScriptables) RecordOf(id); }

void AchievementManager::SaveAchievementData() { if (HasInitialised && !mAchievementScriptables.empty()) mFile.Save(); }

const AchievementSaveData* AchievementManager::Find(const std::string& id) const {
    auto& all = mAchievementSaveData.Achievements;
    auto found = std::find_if(all.begin(), all.end(), [&](auto& record) { return record.UniqueID == id; });
    return found == all.end() ? nullptr : &*found;
}

AchievementSaveData& AchievementManager::RecordOf(const std::string& id) {
    if (auto* known = Find(id)) return const_cast<AchievementSaveData&>(*known);
    return mAchievementSaveData.Achievements.emplace_back(AchievementSaveData{.UniqueID = id});
}

// ---- progress

void AchievementManager::MakeProgress(const std::string& id, int progress) {
    auto* reported = HasInitialised ? GetAchievementByID(id) : nullptr;
    if (!reported) return;
    RecordOf(id);
    for (auto& [other, achievement] : mAchievementScriptables) {
        if (other == id || achievement->GroupID != reported->GroupID) continue;
        if (Find(other)) AddProgress(other, progress);
        else RecordOf(other);
    }
    AddProgress(id, progress);
    SaveAchievementData();
}

// Adds progress to one achievement. If this unlocks it, marks it as new and queues its popup.
void AchievementManager::AddProgress(const std::string& id, int progress) {
    bool wasUnlocked = IsAchievementUnlocked(id);
    RecordOf(id).CurrentProgress += progress;
    if (wasUnlocked || !IsAchievementUnlocked(id)) return;
    AddAchievementPopupToQueue(id);
    RecordOf(id).IsNew = true;
    ReportEvent("SandBox_Achievement_unlocked", {{"AchievementUnlocked_Param", id}});
}

void AchievementManager::SetAchievementsToSeen() {
    for (auto& record : mAchievementSaveData.Achievements) record.IsNew = false;
    SaveAchievementData();
}

// ---- data of achievements, and the player's progress

const Achievement* AchievementManager::GetAchievementByID(const std::string& id) const {
    auto* found = mAchievementScriptables.find(id);
    if (!found) logError("No achievement in dictionary with id [" + id + "]");
    return found ? found->get() : nullptr;
}

std::string AchievementManager::TextOf(const std::string& id, Text Achievement::*member) const {
    auto* achievement = HasInitialised ? GetAchievementByID(id) : nullptr;
    return achievement ? (achievement->*member).str() : "";
}

std::vector<std::string> AchievementManager::AchievementIds() const {
    std::vector<std::string> ids;
    for (auto& [id, achievement] : mAchievementScriptables) ids.push_back(id);
    return ids;
}

bool AchievementManager::HasNewAchievements() const {
    auto& all = mAchievementSaveData.Achievements;
    return std::any_of(all.begin(), all.end(), [](auto& record) { return record.IsNew; });
}

bool AchievementManager::IsAchievementNew(const std::string& id) const {
    auto* record = Find(id);
    return record && record->IsNew;
}

bool AchievementManager::IsAchievementUnlocked(const std::string& id) const {
    auto* record = HasInitialised ? Find(id) : nullptr;
    auto* achievement = record ? GetAchievementByID(id) : nullptr;
    return achievement && record->CurrentProgress >= achievement->TotalProgress;
}

int AchievementManager::GetAchievementCurrentProgress(const std::string& id) const {
    if (!HasInitialised) return -1;
    auto* record = Find(id);
    return record ? record->CurrentProgress : 0;
}

int AchievementManager::GetAchievementTotalProgress(const std::string& id) const {
    auto* achievement = HasInitialised ? GetAchievementByID(id) : nullptr;
    return achievement ? achievement->TotalProgress : -1;
}

// ---- showing the popups one after the other

void AchievementManager::AddAchievementPopupToQueue(const std::string& id) {
    if (!IsAchievementUnlocked(id) || RecordOf(id).PopupHasBeenShown) return;
    RecordOf(id).PopupHasBeenShown = true;
    mAchievementPopupQueue.push_back(id);
}

void AchievementManager::Step(float) {
    bool wouldBeHidden = LoadingScreen::IsCovering();
    if (!mShowing && !mAchievementPopupQueue.empty() && !wouldBeHidden) mShowing = start(ShowAchievementPopup());
}

Routine AchievementManager::ShowAchievementPopup() {
    auto* achievement = GetAchievementByID(mAchievementPopupQueue.front());
    mAchievementPopupQueue.pop_front();
    if (!achievement) co_return;
    auto popup = AchievementPopup;
    auto tween = popup->object().get<UITween2DPositionFromTo>();
    popup->Fill(*achievement);
    popup->ShowAchievementPopup();
    tween->SetDelay(0);
    tween->AnimateForwardWithInspectorValues();
    co_await seconds(POPUPSECONDS);
    tween->SetDelay(POPUPSECONDS - 0.5f);      // leaves at the last moment, so that there is time to read the name aloud
    tween->AnimateReverseWithInspectorValues();
    co_await seconds(POPUPSECONDS);
    popup->HideAchievementPopup();
}

}
