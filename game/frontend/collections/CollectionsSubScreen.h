// The covers of old comics that the player finds in the city, piece by piece. At first, there is a card for each group of covers. When the
// player touches one of these cards, all cards turn over, and show the covers of that group, with placeholders for covers that will come
// later. A touch on a complete cover enlarges it.
#pragma once
#include "game/frontend/hub/NewBanners.h"

namespace engine { class Label; }
namespace Tarnwick::NASPickACard::View { class WrapperAnimationTool; }
class CollectionsSubScreen;
struct CollectableComicBookCover;
struct CollectableGroup;

class CollectionUIObject : public Component {                  // a card that shows a group of covers, a cover or a placeholder
public:
    void ShowGroup(const CollectableGroup&);
    void ShowCover(const CollectableComicBookCover&, const CollectableGroup&);
    void ShowPlaceholder();
    void OnTap();

    std::string ID;                            // id of a group or a cover; empty for a placeholder
    bool IsShowingHeroSpecificCollectable = false;             // true for a cover or a placeholder, false for a group
    bool IsNew() const;

private:
    void SetUp(const std::string& id, const Text& heroId, const std::string& caption, const std::string& pictures);

    Ref<Object> Picture_, ComingSoonText_, Number_, Rare_, Pieces_;
    Ref<Label> Title_, Text_, NumberText_, PiecesText_;
    Ref<Tarnwick::NASPickACard::View::WrapperAnimationTool> Wrapper_; // paper over the picture; it hides the pieces that weren't found yet
    DESCRIBED(CollectionUIObject);
};

class CollectionUIObjectNewBanner : public UINewBannerBase {   // belongs on the object of a card; marks new covers
    bool HasNew() const override;
    DESCRIBED(CollectionUIObjectNewBanner);
};

class CollectionsNewBanner : public UINewBannerBase {          // shown if there is a complete cover that the player hasn't looked at
    bool HasNew() const override;
    DESCRIBED(CollectionsNewBanner);
};

class CollectionsSubScreen : public Component {
public:
    void Show();
    void Hide();
    bool StepBack();                           // closes the enlarged cover, or else the open group; returns false if neither is open
    void OnTap(CollectionUIObject& card);
    void OnClickExitFullScreenButton();

private:
    static constexpr int Placeholders = 6;
    static constexpr float CardRotationSpeed = 200;            // in degrees per second

    void Step(float seconds) override;
    void PopulateCollectionUIWithGroupCards();
    void PopulateCollectionUIWithCollectables();
    CollectionUIObject& CreateCard();
    void ClearCollectionUI();
    void SetCardsAnimating() { mIsAnimating = true; }
    void ShowEnlarged(const std::string& id);

    Ref<Object> FullScreenCollectableUI_, CollectableEnlargedImage_;
    Ref<Label> ComicNameText_, ComicTitleText_, ComicVariantText_, CollectableDescription_;
    Ref<Object> CollectableTemplate_, CollectableParent_;
    std::vector<Ref<CollectionUIObject>> mCollectionUI;
    std::string mGroupSelected;
    bool mIsShowingHeroSpecificCards = false;  // true: the cards show the covers of one group; false: they show all groups
    bool mIsAnimating = false, mHaveCardsFlipped = false;
    float mAngle = 0;
    DESCRIBED(CollectionsSubScreen);
};
