// Asks families to rate the game, through the prompt of the shop that it came from, or on its page, the STORE_PAGE_URL of Deployment.xml.
// Where there is neither, nobody is asked.
#pragma once
#include "game/kernel/VelmoSingleton.h"
#include <functional>
#include <memory>

// The shop's side. Both calls return at once, and answer on the main thread, also when they fail.
struct IReviewService {
    using Ticket = std::shared_ptr<const void>;
    virtual ~IReviewService() = default;
    virtual void RequestReviewFlow(std::function<void(Ticket)> whenDone) = 0;                     // none: it failed
    virtual void LaunchReviewFlow(Ticket, std::function<void()> whenDone) = 0;                    // what was answered stays with the shop
};

class VelmoReviewManager : public VelmoSingleton<VelmoReviewManager> {
public:
    static inline std::shared_ptr<IReviewService> Service;     // none: there is no shop
    static bool CanAsk() { return Get() && Service; }

    void ShowReview() { start(ShowReviewFlow()); }
    void Initialize();

private:
    void Created() override;
    Routine LoadReviewInfo();
    Routine ShowReviewFlow();

    std::shared_ptr<IReviewService> reviewManager_;
    IReviewService::Ticket reviewTicket_;                      // for one prompt
    DESCRIBED(VelmoReviewManager);
};
