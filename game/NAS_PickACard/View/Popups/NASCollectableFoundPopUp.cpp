#include "game/NAS_PickACard/View/Popups/NASCollectableFoundPopUp.h"
#include "engine/core/Describe.h"
#include "engine/screen/Label.h"
#include "engine/screen/Specks.h"
#include "game/NAS_PickACard/Controller/PickACardPlayerSaveDataManager.h"
#include "game/NAS_PickACard/GamePlay/VARORAEventManager.h"
#include "game/NAS_PickACard/View/Collectables/VARORACollectableController.h"
#include "game/audio/GameSFX.h"
#include "game/kernel/IAnalytics.h"
#include "game/kernel/VelmoUtils.h"
#include "game/onboarding/flags/OnBoardingManagerPAC.h"
#include "game/ui/VelmoUITweenBase.h"
#include "game/world/player/VelmoPlayerController.h"

namespace Tarnwick::NASPickACard::View {

using namespace GamePlay;
using PlayerController::VelmoPlayerController;
using Quenor_2_0::PlayerData::Controller::PickACardPlayerSaveDataManager;

DESCRIBE(NASCollectableFoundPopUp, BASE(UIPopupBase), MEMBER(Parent_), MEMBER(PopUpTween_), MEMBER(BannerText_), MEMBER(Stars_),
    MEMBER(CloseDelay_))

void NASCollectableFoundPopUp::ShowFoundCollectable(const std::string& collectableId) {
    SetUpPopUpCollectable(collectableId);
    Show();
}

void NASCollectableFoundPopUp::SetUpPopUpCollectable(const std::string& collectableId) {
    ClearChildObjects(*Parent_);
    mCollectableControllerOnDisplay = VARORACollectableController::Load(
        *PickACardPlayerSaveDataManager::Get()->ActiveData.PlayerCollectableController.GetCollectableInfo(collectableId), Parent_);
    BannerText_->text = mCollectableControllerOnDisplay->BannerText();
}

void NASCollectableFoundPopUp::Show() {
    bool isFirst = !IsOnboardingDone(OnBoardingEventUniqueId::FirstCollectable);
    ReportEvent(isFirst ? "FTUE_comic_collected" : "Comic_Collected");
    if (auto hero = VelmoPlayerController::Get()) hero->Pause();
    EndNarratorAside();                        // hides the narrator, who would cover the popup
    UIPopupBase::Show();
    if (isFirst) ExplainFirstOne();
    PopUpTween_->OnceComplete({this, &NASCollectableFoundPopUp::AnimateComicUnwrap});
    PopUpTween_->AnimateForwardWithInspectorValues();
    PlayFX(GameSFX::SFX::COLLECTABLE_COLLECTED);
}

void NASCollectableFoundPopUp::ExplainFirstOne() {
    mFtueDialogueBeingShown = true;
    Narrate("Onboarding_Collectable", {.location = NarratorLocation::Left_Bottom, .onHide = [this] {
        MarkOnboardingDone(OnBoardingEventUniqueId::FirstCollectable);
        mFtueDialogueBeingShown = false;
        auto saves = PickACardPlayerSaveDataManager::Get();
        saves->ActiveData.PlayerCollectableController.FirstCollectable = true;
        saves->Save();
        start(CloseLater(1));
    }});
}

// Tears one more piece of the wrapper off the comic. The save already counts this piece, so CollectedPieces is the piece's number.
void NASCollectableFoundPopUp::AnimateComicUnwrap() {
    if (!mCollectableControllerOnDisplay) return AnimateClosePopUp();          // there is no comic to show
    auto& comic = *mCollectableControllerOnDisplay;
    auto* data = PickACardPlayerSaveDataManager::Get()->ActiveData.PlayerCollectableController.GetCollectableInfo(
        comic.GetPlayerCollectableData().UniqueID);
    comic.AnimateWrapper(data->CollectedPieces, {this, &NASCollectableFoundPopUp::AnimateClosePopUpWithDelay});
}

void NASCollectableFoundPopUp::AnimateClosePopUpWithDelay() {
    auto& comic = mCollectableControllerOnDisplay->GetPlayerCollectableData();
    BannerText_->text = mCollectableControllerOnDisplay->BannerText();
    bool isRareOne = comic.IsFullyCollected() && comic.Rare;
    if (comic.IsFullyCollected()) {
        Stars_->burst(40);
        PlayFX(isRareOne ? GameSFX::SFX::COLLECTABLE_COMPLETE_RARE : GameSFX::SFX::COLLECTABLE_COMPLETE);
    }
    start(CloseLater(CloseDelay_ + (isRareOne ? 3 : 0)));
}

Routine NASCollectableFoundPopUp::CloseLater(float delay) {
    co_await seconds(delay);
    AnimateClosePopUp();
}

void NASCollectableFoundPopUp::AnimateClosePopUp() {
    if (mFtueDialogueBeingShown || !IsVisible() || PopUpTween_->IsAnimating()) return;
    PopUpTween_->OnceComplete({this, &NASCollectableFoundPopUp::Hide});
    PopUpTween_->AnimateReverseWithInspectorValues();
}

void NASCollectableFoundPopUp::Hide() {
    auto encounters = VARORAEventManager::Get();
    bool isEncounterOn = encounters && encounters->CurrentState() != VARORAManagerStates::Inactive;
    if (auto hero = VelmoPlayerController::Get(); hero && IsVisible()) {
        hero->Resume();
        if (isEncounterOn) hero->Deactive();   // the player gets control back when the encounter is over
    }
    UIPopupBase::Hide();
}

}
