// All comics that can be found in runs, by hero, each as far as it was found. The heroes below lead to their comics; a touched comic is
// seen close.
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
    Ref<Graphic> Sheet_;                       // rare ones lie on gold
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
    void LoadHeroComic(FrontEndCharacterSelectButton_PAC& key);
    void OnClickCard(Ref<Cover> cover);

    Ref<Object> ContentRoot_;
    Ref<ScrollToItem> ScrollRect_;
    Ref<FullScreenCollectablePopUp> CollectablePopUp_;
    std::vector<Ref<FrontEndCharacterSelectButton_PAC>> Keys() const;         // the heroes' buttons, in the order of the list
    engine::Map<QuenorHeroID, Ref<Object>> mHeroTransform = EMPTY;     // the first comic of each
    DESCRIBED(FrontEndCollectableScreen);
};
