#include "game/frontend/hub/OpenOtherModes.h"
#include "game/frontend/hub/FrontEndUIView.h"
#include "game/kernel/GameContextManager.h"
#include "game/kernel/IAnalytics.h"
#include "game/onboarding/OnboardingManager.h"
#include "game/services/cloud/VelmoCloudStorageClient.h"
#include "game/services/news/ReadersNewsDataController.h"
#include "game/services/parents/AgeVerificationPopup.h"
#include "game/ui/UIPopupCollection.h"
#include <algorithm>

bool CanRenderNewsUI() {
    auto news = ReadersNewsDataController::Get();
    if (!news->ActiveNewsFeed || !VelmoCloudStorageClient::CanBeReached()) return false;
    auto canBeShown = [](auto& block) {
        return !block->IsNotAvailbleToPublic && ReadersNewsDataController::HaveGotAllImagesInImageCache(*block);
    };
    return std::ranges::any_of(news->ActiveNewsFeed->LayoutBlocks, canBeShown);
}

void OpenNews() {
    if (CanRenderNewsUI()) {
        ReportEvent("NewsHub_Started");
        GameContextManager::Get()->ChangeContext(GameContextId::VelmoNews);
    } else if (auto view = LoadedFrontEnd()) {
        if (auto popup = view->PopupLibrary().GetPopUp(FrontEndUIViewPopups::NoInternetPopup)) popup->Show();
    }
}

void ShowParentsCorner() { GameContextManager::Get()->ChangeContext(GameContextId::ParentCornerAndSettings); }

void StartTutorial() {
    ReportEvent("Onboarding_Screen_Traversal");
    UserSaveDataManager::Get()->LoadDummyDataForOnboarding();
    Onboarding::OnboardingManager::Get()->ResetOnboarding();
    GameContextManager::Get()->ChangeContext(GameContextId::OnboardingTraversal);
}

void AskForGrownUp(Action whenPassed) {
    auto gate = FindPopup<AgeVerificationPopup>(GlobalPopUps::AgeVerificationPopup);
    if (!gate) return;
    gate->ShowPopup(whenPassed);
    gate->SetAnalyticsCallBack();
}
