// Plays the comics of events in rooms. These comics wait for games, and get more panels while they play.
#pragma once
#include "game/kernel/VelmoSingleton.h"
#include "game/nas/controller/EventStage.h"

namespace Tarnwick::NAS {

class EventTheater : public VelmoSingleton<EventTheater>, public IEventTheater {
public:
    void SetCallbacks(engine::Action onFinish, engine::Action onReadyToClose) override;
    void Pause() override;
    void Resume() override;
    void Reload() override { start(ReloadTheater()); }
    std::string ActorOf(QuenorWritersToolTag role) const override;

private:
    void OnFinish();
    Routine ReloadTheater();

    engine::Action mOnFinish, mOnReadyToClose;
    DESCRIBED(EventTheater);
};

}
