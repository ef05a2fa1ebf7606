// The page with the player's prizes. It has two parts: the list of achievements, and the old comic covers that are hidden in the city.
#pragma once
#include "game/frontend/collections/CollectionsSubScreen.h"
#include "game/frontend/hub/HubScreen.h"
#include "game/frontend/hub/NewBanners.h"

namespace Achievements { struct Achievement; }
namespace engine { class Graphic; class Image; class Label; class Slider; }

class AchievementNewBanner : public UINewBannerBase {          // shown if there is an unlocked achievement that the player hasn't seen yet
    bool HasNew() const override;
    DESCRIBED(AchievementNewBanner);
};

class AchievementUIObject : public Component {                 // a row in the list of achievements
public:
    void SetUp(const Achievements::Achievement&);
    const std::string& ID() const { return mID; }

private:
    Ref<Image> AchievementIcon;
    Ref<Slider> AchievementProgress;
    Ref<Label> Name, Description, AchievementProgressNumeric;
    Ref<Object> CompletedTick;
    Colour NotStartedColour;
    std::string mID;
    DESCRIBED(AchievementUIObject);
};

class AchievementUIObjectNewBanner : public UINewBannerBase {  // belongs on a row of the list; marks the row if its achievement is new
    bool HasNew() const override;
    DESCRIBED(AchievementUIObjectNewBanner);
};

class FrontEndAchievementScreen : public HubScreen {
public:
    EnumName GetScreenId() const override { return FrontEndUIViewScreens::AchievementScreen; }
    void Show() override;
    void Back() override;                      // closes the first of these that is open: the enlarged cover, a group of covers, the page
    void ShowAchievements();
    void ShowCollection();

private:
    void PopulateAchievementsScreen();
    void OpenPage(bool isCollection);

    Ref<Object> ContentRoot_, Row_;            // ContentRoot_ is the parent of the list's rows; Row_ is their template
    Ref<Object> AchievementsSubScreen_;
    Ref<CollectionsSubScreen> CollectionSubScreen_;
    Ref<Object> AchievementsButton_, CollectionButton_;
    Vector3 ButtonSelectedSize_{1, 1, 1}, ButtonDeselectedSize_{0.85f, 0.85f, 1};
    DESCRIBED(FrontEndAchievementScreen);
};
