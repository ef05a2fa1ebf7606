// Shown when the hero finds a piece of an old comic: the comic appears, a piece of its wrapper is torn off, and the popup closes by itself.
// The first time, Pim explains the comics, and the popup stays open until he has finished.
#pragma once
#include "game/NAS_PickACard/GamePlay/EncounterStage.h"
#include "game/ui/UIPopupBase.h"

namespace engine { class Label; class Specks; }
class IVelmoUITweenBase;

namespace Tarnwick::NASPickACard::View {

class VARORACollectableController;

class NASCollectableFoundPopUp : public UIPopupBase, public GamePlay::ICollectableFound {
public:
    void ShowFoundCollectable(const std::string& collectableId) override;
    // Call this before the new piece is added to the player's save
    void SetUpPopUpCollectable(const std::string& collectableId);
    void Show() override;                      // also pauses the hero
    void Hide() override;

private:
    void ExplainFirstOne();
    void AnimateComicUnwrap();
    void AnimateClosePopUpWithDelay();
    Routine CloseLater(float seconds);
    void AnimateClosePopUp();

    Ref<Object> Parent_;
    Ref<IVelmoUITweenBase> PopUpTween_;         // makes the comic grow and shrink
    Ref<Label> BannerText_;
    Ref<Specks> Stars_;
    float CloseDelay_ = 1.6f;                  // seconds between tearing off the piece and closing; longer for a complete rare comic
    Ref<VARORACollectableController> mCollectableControllerOnDisplay;
    bool mFtueDialogueBeingShown = false;
    DESCRIBED(NASCollectableFoundPopUp);
};

}
