#include "game/frontend/hub/WaysOut.h"
#include "game/frontend/hub/FrontEndUIView.h"
#include "game/kernel/GameContextManager.h"
#include "game/kernel/IAnalytics.h"
#include "game/kernel/Manager.h"
#include "game/onboarding/OnboardingManager.h"
#include "game/services/InternetMonitor.h"
#include "game/services/parents/AgeVerificationPopup.h"
#include "game/ui/UIPopupCollection.h"

bool CanRenderNewsUI() {
    auto internet = InternetMonitor::Get();
    if (!internet || internet->InternetStatus != eInternetStatus::INTERNET_UP) return false;
    auto feed = manager<INewsFeed>();
    if (!feed) return false;
    int blocks = feed->LayoutBlocks();
    return blocks > 0 && feed->LayoutBlocksWithAllImages() / blocks > 0;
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

void StartMainTutorial() {
    ReportEvent("Onboarding_Screen_Traversal");
    UserSaveDataManager::Get()->LoadDummyDataForOnboarding();
    Onboarding::OnboardingManager::Get()->ResetOnboarding();
    GameContextManager::Get()->ChangeContext(GameContextId::OnboardingTraversal);
}

void AskForGrownUp(Action whenPassed) {
    auto view = LoadedFrontEnd();
    auto gate = view ? view->PopupLibrary().GetPopUp<AgeVerificationPopup>(FrontEndUIViewPopups::AgeVerificationPopup) : nullptr;
    if (gate) gate->ShowPopup(whenPassed);
}
