// The old comics whose pieces can be found in runs of the card game, sorted by hero. Each comic shows the pieces that the player has found.
// Below the comics, there is a button for each of these heroes, which scrolls to their comics. It doesn't react while the hero is locked.
// A touch on a comic enlarges it.
#pragma once
#include "game/frontend/hub/HubScreen.h"
#include "game/frontend/map/FrontEndHeroButtons.h"

namespace engine { class Graphic; }
class ScrollToItem;
namespace Tarnwick::NASPickACard::Model { struct PACCollectable; }
namespace Tarnwick::NASPickACard::View { class VARORACollectableController; }
namespace Quenor_2_0::PlayerData::Model { struct PlayerCollectableSaveData; }

class FullScreenCollectablePopUp : public Component {
public:
    void SetUp(const Tarnwick::NASPickACard::Model::PACCollectable&, const Quenor_2_0::PlayerData::Model::PlayerCollectableSaveData&);
    void OnClickClose() { object().setActive(false); }

private:
    Ref<Label> CollectableTitle_, CollectableSynopsis_, CollectableIssue_, BannerText_;
    Ref<Object> CollectableCover_;
    Ref<Graphic> Sheet_;                       // background of this popup; golden for rare comics
    DESCRIBED(FullScreenCollectablePopUp);
};

class FrontEndCollectableScreen : public HubScreen {
public:
    using Cover = Tarnwick::NASPickACard::View::VARORACollectableController;

    EnumName GetScreenId() const override { return FrontEndUIViewScreens::CollectionScreen; }
    void Show() override;
    void Back() override;
    void SnapTo(QuenorHeroID hero);

private:
    void InitializeScreen();
    void LoadHeroComic(FrontEndCharacterSelectButton_PAC& button);
    void OnClickCard(Ref<Cover> cover);

    Ref<Object> ContentRoot_;
    Ref<ScrollToItem> ScrollRect_;
    Ref<FullScreenCollectablePopUp> CollectablePopUp_;
    std::vector<Ref<FrontEndCharacterSelectButton_PAC>> HeroButtons() const;   // the comics are sorted in the order of these buttons
    engine::Map<QuenorHeroID, Ref<Object>> mHeroTransform;             // for each hero, the object of their first comic
    DESCRIBED(FrontEndCollectableScreen);
};
