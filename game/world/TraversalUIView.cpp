#include "game/world/TraversalUIView.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "game/kernel/GameContextManager.h"
#include "game/onboarding/flags/OnBoardingManagerPAC.h"
#include "game/ui/UIPopupCollection.h"
#include "game/ui/UIScreenBase.h"
#include "game/ui/VelmoUIManager.h"
#include "game/world/view/RadarManager.h"

DESCRIBE(TraversalUIView, BASE(UIOverlayViewBase), MEMBER(BackButtonRoot_))

bool IsScreenVisible(TraversalViewScreens id) {
    auto view = VelmoUIManager::ActiveOverlayView();
    auto screen = view ? view->GetActiveScreen() : nullptr;
    return screen && screen->object().isActive() && screen->GetScreenId() == id;
}

EnumName TraversalUIView::GetLandingScreenId() const {
    bool isRun = GameContextManager::IsIn(GameContextId::PAC_Run) || GameContextManager::IsIn(GameContextId::OnboardingPACEvent);
    return isRun ? TraversalViewScreens::VARORADefault : UIOverlayViewBase::GetLandingScreenId();
}

void TraversalUIView::OpenEndGameScreen() {
    if (VelmoUIManager::ActiveOverlayView() != this) return logError("We are not in TraversalView");
    ShowScreen(TraversalViewScreens::EndGame);
}

void TraversalUIView::ShowCollectableFoundPopUp() {
    if (auto popup = PopupLibrary().GetPopUp(TraversalViewPopups::CollectableFound)) popup->Show();
}

void TraversalUIView::ShowDefaultScreen() {
    ShowScreen(TraversalViewScreens::VARORADefault);
    if (GameContextManager::IsIn(GameContextId::PAC_Run)) SetBackButton(true);
}

void TraversalUIView::HideRadar() { if (auto radar = RadarManager::Get()) radar->HideRadar(); }

void TraversalUIView::SetBackButton(bool isEnable) {
    if (!BackButtonRoot_ || BackButtonRoot_->childCount() == 0) return;
    // On walks, the player can use the back button from the first walk on, because it is the only way to leave a walk.
    bool isAllowed = GameContextManager::IsIn(GameContextId::Explore) || GameContextManager::IsIn(GameContextId::OnboardingTraversal)
        || IsOnboardingDone(OnBoardingEventUniqueId::ThirdGeneralRun);
    BackButtonRoot_->child(0).setActive(isEnable && isAllowed);
}
