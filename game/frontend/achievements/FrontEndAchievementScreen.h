// The room with the player's prizes, on two pages: what there is to achieve, and the old comic covers that lie about in the city.
#pragma once
#include "game/frontend/collections/CollectionsSubScreen.h"
#include "game/frontend/hub/HubScreen.h"
#include "game/frontend/hub/NewBanners.h"

namespace Achievements { struct Achievement; }
namespace engine { class Graphic; class Image; class Label; class Slider; }

class AchievementNewBanner : public UINewBannerBase {          // something was achieved, and not looked at
    bool HasNew() const override;
    DESCRIBED(AchievementNewBanner);
};

class AchievementUIObject : public Component {                 // a row of the list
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

class AchievementUIObjectNewBanner : public UINewBannerBase {  // beside a row
    bool HasNew() const override;
    DESCRIBED(AchievementUIObjectNewBanner);
};

class FrontEndAchievementScreen : public HubScreen {
public:
    EnumName GetScreenId() const override { return FrontEndUIViewScreens::AchievementScreen; }
    void Show() override;
    void Back() override;                      // from a cover to its group, and from there to all groups, before it leads out
    void ShowAchievements();
    void ShowCollection();

private:
    void PopulateAchievementsScreen();
    void OpenPage(bool isCollection);

    Ref<Object> ContentRoot_, Row_;            // of the list, and its template
    Ref<Object> AchievementsSubScreen_;
    Ref<CollectionsSubScreen> CollectionSubScreen_;
    Ref<Object> AchievementsButton_, CollectionButton_;
    Vector3 ButtonSelectedSize_{1, 1, 1}, ButtonDeselectedSize_{0.85f, 0.85f, 1};
    DESCRIBED(FrontEndAchievementScreen);
};
