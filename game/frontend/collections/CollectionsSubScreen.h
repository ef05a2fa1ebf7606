// The covers of old comics that the player finds in the city, piece by piece. At first there is a card for each group of them. A touched
// one turns the cards round: on their backs are the group's covers, and some that are still to come. A whole cover can be seen close.
#pragma once
#include "game/frontend/hub/NewBanners.h"

namespace engine { class Label; }
namespace Tarnwick::NASPickACard::View { class WrapperAnimationTool; }
class CollectionsSubScreen;
struct CollectableComicBookCover;
struct CollectableGroup;

class CollectionUIObject : public Component {                  // a card
public:
    void ShowGroup(const CollectableGroup&);
    void ShowCover(const CollectableComicBookCover&, const CollectableGroup&);
    void ShowPlaceholder();
    void OnTap();

    std::string ID;                            // of a group, or of a cover; a placeholder has none
    bool IsShowingHeroSpecificCollectable = false;             // no group
    bool IsNew() const;

private:
    void SetUp(const std::string& id, const Text& heroId, const std::string& caption, const std::string& pictures);

    Ref<Object> Picture_, ComingSoonText_, Number_, Rare_, Pieces_;
    Ref<Label> Title_, Text_, NumberText_, PiecesText_;
    Ref<Tarnwick::NASPickACard::View::WrapperAnimationTool> Wrapper_;          // paper over what is still to be found
    DESCRIBED(CollectionUIObject);
};

class CollectionUIObjectNewBanner : public UINewBannerBase {   // beside a card
    bool HasNew() const override;
    DESCRIBED(CollectionUIObjectNewBanner);
};

class CollectionsNewBanner : public UINewBannerBase {          // a cover is whole, and wasn't looked at
    bool HasNew() const override;
    DESCRIBED(CollectionsNewBanner);
};

class CollectionsSubScreen : public Component {
public:
    void Show();
    void Hide();
    bool StepBack();                           // false: it was at its beginning
    void OnTap(CollectionUIObject& card);
    void OnClickExitFullScreenButton();

private:
    static constexpr int Placeholders = 6;
    static constexpr float CardRotationSpeed = 200;            // degrees a second

    void Step(float seconds) override;
    void PopulateCollectionUIWithGroupCards();
    void PopulateCollectionUIWithCollectables();
    CollectionUIObject& CreateCard();
    void ClearCollectionUI();
    void SetCardsAnimating() { mIsAnimating = true; }
    void TurnCards(float degrees);
    void ShowEnlarged(const std::string& id);

    Ref<Object> FullScreenCollectableUI_, CollectableEnlargedImage_;
    Ref<Label> ComicNameText_, ComicTitleText_, ComicVariantText_, CollectableDescription_;
    Ref<Object> CollectableTemplate_, CollectableParent_;
    std::vector<Ref<CollectionUIObject>> mCollectionUI;
    std::string mGroupSelected;
    bool mIsShowingHeroSpecificCards = false;  // the covers of one group
    bool mIsAnimating = false, mHaveCardsFlipped = false;
    float mAngle = 0;
    DESCRIBED(CollectionsSubScreen);
};
