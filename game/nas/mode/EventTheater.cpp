// Plays the comics of events in rooms. These comics wait for games, and get more panels while they play.
#include "engine/core/Describe.h"
#include "game/VelmoTheater/Assembly/SequenceCreator.h"
#include "game/VelmoTheater/Playback/TheaterManager.h"
#include "game/kernel/VelmoSceneManager.h"
#include "game/nas/controller/EventStage.h"

namespace Tarnwick::NAS {

class EventTheater : public VelmoSingleton<EventTheater>, public IEventTheater {
public:
    void SetCallbacks(engine::Action onFinish, engine::Action onReadyToClose) override {
        auto theater = TheaterManager::Get();
        if (!theater) throw std::runtime_error("the comic theater isn't loaded");
        theater->OnFinishEvents.removeAll(this);
        theater->OnReadyToCloseEvent.removeAll(this);
        theater->OnFinishEvents.add(this, &EventTheater::OnFinish);
        theater->OnReadyToCloseEvent.add(this, [this] { mOnReadyToClose(); });
        mOnFinish = onFinish;
        mOnReadyToClose = onReadyToClose;
    }
    void Pause() override { TheaterManager::Get()->PauseTheater(); }
    void Resume() override {
        auto theater = TheaterManager::Get();
        theater->UnpauseTheater();
        theater->GoOn();
    }
    void Reload() override { start(ReloadTheater()); }
    std::string ActorOf(QuenorWritersToolTag role) const override { return SequenceCreator::GetCharacterFromTag(role); }

private:
    void OnFinish() {
        mOnReadyToClose = {};
        std::exchange(mOnFinish, {})();
    }

    Routine ReloadTheater() {
        if (auto theater = TheaterManager::Get()) theater->CleanTheater();
        auto sceneManager = VelmoSceneManager::Get();
        scenes().setActive(VelmoSceneManager::NAS);
        if (!sceneManager) co_return;
        co_await sceneManager->UnloadAdditiveScene(VelmoSceneManager::VelmoTheatre);
        co_await sceneManager->LoadSceneAdditivelyAsync(VelmoSceneManager::VelmoTheatre);
        if (auto theater = TheaterManager::Get()) theater->CleanTheater();     // otherwise the comic's page would cover the room
    }

    engine::Action mOnFinish, mOnReadyToClose;
    DESCRIBED(EventTheater);
};

DESCRIBE(EventTheater)

}
