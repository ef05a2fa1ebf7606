#include "game/services/VelmoReviewManager.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include <utility>

DESCRIBE(VelmoReviewManager)

void VelmoReviewManager::Created() {
    VelmoSingleton::Created();
    Initialize();
}

void VelmoReviewManager::Initialize() {
    mReviewManager = Service;
    if (mReviewManager) start(LoadReviewInfo());
}

Routine VelmoReviewManager::LoadReviewInfo() {
    struct Answer { bool isThere = false; IReviewService::Ticket ticket; };
    auto answer = std::make_shared<Answer>();
    mReviewManager->RequestReviewFlow([answer](IReviewService::Ticket ticket) { *answer = {true, std::move(ticket)}; });
    auto isThere = [answer] { return answer->isThere; };
    co_await until(isThere);
    mReviewTicket = answer->ticket;
}

Routine VelmoReviewManager::ShowReviewFlow() {
    if (!mReviewManager) {
        logInfo("There is no shop here that could ask for a review");
        co_return;
    }
    auto isOver = std::make_shared<bool>(false);
    mReviewManager->LaunchReviewFlow(mReviewTicket, [isOver] { *isOver = true; });
    auto hasEnded = [isOver] { return *isOver; };
    co_await until(hasEnded);
    mReviewTicket = nullptr;
}
