#include "game/frontend/achievements/FrontEndAchievementScreen.h"
#include "engine/core/Describe.h"
#include "engine/screen/Image.h"
#include "engine/screen/Label.h"
#include "engine/screen/Slider.h"
#include "game/frontend/achievements/AchievementManager.h"
#include <algorithm>

using Achievements::AchievementManager;

DESCRIBE(AchievementNewBanner, BASE(UINewBannerBase))
DESCRIBE(AchievementUIObjectNewBanner, BASE(UINewBannerBase))
DESCRIBE(AchievementUIObject, REQUIRED(AchievementIcon), REQUIRED(AchievementProgress), REQUIRED(Name), REQUIRED(Description),
    REQUIRED(AchievementProgressNumeric), REQUIRED(CompletedTick), MEMBER(NotStartedColour))
DESCRIBE(FrontEndAchievementScreen, BASE(HubScreen), REQUIRED(ContentRoot_), REQUIRED(Row_), REQUIRED(AchievementsSubScreen_),
    REQUIRED(CollectionSubScreen_), REQUIRED(AchievementsButton_), REQUIRED(CollectionButton_), MEMBER(ButtonSelectedSize_),
    MEMBER(ButtonDeselectedSize_), OPERATION(ShowAchievements), OPERATION(ShowCollection))

bool AchievementNewBanner::HasNew() const {
    auto all = AchievementManager::Get();
    return all && all->HasNewAchievements();
}

bool AchievementUIObjectNewBanner::HasNew() const {
    auto all = AchievementManager::Get();
    auto& id = object().get<AchievementUIObject>()->ID();
    return !id.empty() && all->IsAchievementNew(id) && all->IsAchievementUnlocked(id);
}

void AchievementUIObject::SetUp(const Achievements::Achievement& achievement) {
    auto all = AchievementManager::Get();
    mID = achievement.UniqueID;
    int progress = all->GetAchievementCurrentProgress(mID), total = achievement.TotalProgress;
    Name->text = achievement.Name;
    Description->text = achievement.Description;
    AchievementProgress->highest = float(total);
    AchievementProgress->setQuietly(float(progress));
    AchievementProgressNumeric->text = std::to_string(std::min(progress, total)) + " / " + std::to_string(total);
    CompletedTick->setActive(all->IsAchievementUnlocked(mID));
    AchievementIcon->drawing = engine::Drawing::load(achievement.ImagePath);
    if (progress == 0) AchievementIcon->colour = NotStartedColour;
    object().get<AchievementUIObjectNewBanner>()->ShowBannerIfNew();
}

// ---- the page with the player's prizes

void FrontEndAchievementScreen::Show() {
    HubScreen::Show();
    if (ContentRoot_->children().empty()) PopulateAchievementsScreen();
    ShowAchievements();
}

void FrontEndAchievementScreen::PopulateAchievementsScreen() {
    auto all = AchievementManager::Get();
    for (auto& id : all->AchievementIds())
        if (auto* achievement = all->GetAchievementByID(id); achievement->IsActive)
            instantiate(Row_, ContentRoot_)->get<AchievementUIObject>()->SetUp(*achievement);
}

// Marks all achievements as seen, because the player sees the list.
void FrontEndAchievementScreen::ShowAchievements() {
    OpenPage(false);
    if (auto all = AchievementManager::Get(); all->HasNewAchievements()) all->SetAchievementsToSeen();
    for (auto& mark : mViewBaseContainer->object().findAllBelow<AchievementNewBanner>()) mark->ShowBannerIfNew();
}

void FrontEndAchievementScreen::ShowCollection() {
    OpenPage(true);
    CollectionButton_->get<CollectionsNewBanner>()->HideBanner();
}

void FrontEndAchievementScreen::OpenPage(bool isCollection) {
    AchievementsSubScreen_->setActive(!isCollection);
    if (isCollection) CollectionSubScreen_->Show();
    else CollectionSubScreen_->Hide();
    AchievementsButton_->transform.setScale(isCollection ? ButtonDeselectedSize_ : ButtonSelectedSize_);
    CollectionButton_->transform.setScale(isCollection ? ButtonSelectedSize_ : ButtonDeselectedSize_);
    CollectionButton_->get<CollectionsNewBanner>()->ShowBannerIfNew();
}

void FrontEndAchievementScreen::Back() {
    if (!CollectionSubScreen_->StepBack()) HubScreen::Back();
}
