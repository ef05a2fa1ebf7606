// Asks families to rate the game. The app store from which the game was installed asks the question. If the store can't do this, the game's
// page in the store opens instead (STORE_PAGE_URL in Deployment.xml). If there is no such page either, nobody is asked.
#pragma once
#include "game/kernel/VelmoSingleton.h"
#include <functional>
#include <memory>

// Interface to the app store. Both functions return immediately. They always call back on the main thread, also if they fail.
struct IReviewService {
    using Ticket = std::shared_ptr<const void>;
    virtual ~IReviewService() = default;
    virtual void RequestReviewFlow(std::function<void(Ticket)> whenDone) = 0;                     // a null ticket: the request failed
    virtual void LaunchReviewFlow(Ticket, std::function<void()> whenDone) = 0; // the game isn't told what the family has answered
};

class VelmoReviewManager : public VelmoSingleton<VelmoReviewManager> {
public:
    static inline std::shared_ptr<IReviewService> Service;     // null if there is no app store
    static bool CanAsk() { return Get() && Service; }

    void ShowReview() { start(ShowReviewFlow()); }
    void Initialize();

private:
    void Created() override;
    Routine LoadReviewInfo();
    Routine ShowReviewFlow();

    std::shared_ptr<IReviewService> reviewManager_;
    IReviewService::Ticket reviewTicket_;                      // can only be used for one question
    DESCRIBED(VelmoReviewManager);
};
