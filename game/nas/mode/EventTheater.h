// The comic theater as a sentence event needs it: a comic that waits for the word game, grows while it plays, and always ends.
#pragma once
#include "game/kernel/VelmoSingleton.h"
#include "game/nas/controller/EventStage.h"

namespace Tarnwick::NAS {

class EventTheater : public VelmoSingleton<EventTheater>, public IEventTheater {
public:
    void Listen(engine::Action onFinish, engine::Action onReadyToClose) override;
    void Hold() override;
    void GoOn() override;
    void AddPanels(const TheaterPanelSequence&) override;
    void Remember(const TheaterPanelSequence&) override;
    void Renew() override { start(LoadAnew()); }
    std::string ActorOf(QuenorWritersToolTag role) const override;

private:
    void OnFinish();
    void OnReadyToClose();
    Routine LoadAnew();

    engine::Action mOnFinish, mOnReadyToClose;
    bool mIsGoingOn = false;
    DESCRIBED(EventTheater);
};

}
