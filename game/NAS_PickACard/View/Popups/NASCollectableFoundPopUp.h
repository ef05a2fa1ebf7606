// A piece of an old comic was found: the comic comes up, a piece of its wrapper is torn off, and it goes again by itself. The first
// time Pim tells what it is about, and it stays for as long as he speaks.
#pragma once
#include "game/NAS_PickACard/GamePlay/EncounterStage.h"
#include "game/ui/UIPopupBase.h"

namespace engine { class Label; class Specks; }
class IVelmoUITweenBase;

namespace Tarnwick::NASPickACard::View {

class VARORACollectableController;

class NASCollectableFoundPopUp : public UIPopupBase, public GamePlay::ICollectableFound {
public:
    EnumName GetPopupId() const override;
    void ShowFoundCollectable(const std::string& collectableId) override;
    void SetUpPopUpCollectable(const std::string& collectableId);              // as it is before the piece counts
    void Show() override;                      // the hero stands still meanwhile
    void Hide() override;

private:
    void ExplainFirstOne();
    void AnimateComicUnwrap();
    void AnimateClosePopUpWithDelay();
    Routine CloseLater(float seconds);
    void AnimateClosePopUp();

    Ref<Object> Parent_;
    Ref<IVelmoUITweenBase> PopUpTween_;         // the comic's way onto the screen
    Ref<Label> BannerText_;
    Ref<Specks> Stars_;
    float CloseDelay_ = 1.6f;                  // seconds
    Ref<VARORACollectableController> mCollectableControllerOnDisplay;
    bool mFtueDialogueBeingShown = false;
    DESCRIBED(NASCollectableFoundPopUp);
};

}
