#include "game/services/parents/VelmoReviewManager.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/system/Network.h"
#include "game/kernel/ApplicationSpecific.h"
#include "game/services/parents/AgeVerificationPopup.h"
#include "game/ui/UIPopupCollection.h"
#include <utility>

DESCRIBE(VelmoReviewManager)

// For app stores that can't ask for a rating themselves: opens the game's page in the store after an age check.
class ShopPage : public IReviewService, public Target {
    void RequestReviewFlow(std::function<void(Ticket)> whenDone) override { whenDone(nullptr); }
    void LaunchReviewFlow(Ticket, std::function<void()> whenDone) override {
        if (auto gate = FindPopup<AgeVerificationPopup>(GlobalPopUps::AgeVerificationPopup)) gate->ShowPopup(Action(this, &ShopPage::Open));
        whenDone();
    }
    void Open() {
        auto& page = ApplicationSpecific::Get().STORE_PAGE_URL;
        if (!openAddress(page)) logWarning("This device can't open " + page);
    }
};

void VelmoReviewManager::Created() {
    VelmoSingleton::Created();
    Initialize();
}

void VelmoReviewManager::Initialize() {
    if (!Service && !ApplicationSpecific::Get().STORE_PAGE_URL.empty()) Service = std::make_shared<ShopPage>();
    reviewManager_ = Service;
    if (reviewManager_) start(LoadReviewInfo());
}

Routine VelmoReviewManager::LoadReviewInfo() {
    struct Answer { bool isThere = false; IReviewService::Ticket ticket; };
    auto answer = std::make_shared<Answer>();
    reviewManager_->RequestReviewFlow([answer](IReviewService::Ticket ticket) { *answer = {true, std::move(ticket)}; });
    auto isThere = [answer] { return answer->isThere; };
    co_await until(isThere);
    reviewTicket_ = answer->ticket;
}

Routine VelmoReviewManager::ShowReviewFlow() {
    if (!reviewManager_) {
        logInfo("There is no app store that could ask for a review");
        co_return;
    }
    auto isOver = std::make_shared<bool>(false);
    reviewManager_->LaunchReviewFlow(reviewTicket_, [isOver] { *isOver = true; });
    auto hasEnded = [isOver] { return *isOver; };
    co_await until(hasEnded);
    reviewTicket_ = nullptr;
}
