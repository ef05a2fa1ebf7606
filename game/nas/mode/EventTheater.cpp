#include "game/nas/mode/EventTheater.h"
#include "engine/core/Describe.h"
#include "game/VelmoTheater/Assembly/SequenceCreator.h"
#include "game/VelmoTheater/Playback/TheaterManager.h"
#include "game/kernel/VelmoSceneManager.h"

namespace Tarnwick::NAS {

DESCRIBE(EventTheater)

void EventTheater::SetCallbacks(engine::Action onFinish, engine::Action onReadyToClose) {
    auto theater = TheaterManager::Get();
    if (!theater) throw std::runtime_error("the comic theater isn't loaded");
    theater->OnFinishEvents.removeAll(this);
    theater->OnReadyToCloseEvent.removeAll(this);
    theater->OnFinishEvents.add(this, &EventTheater::OnFinish);
    theater->OnReadyToCloseEvent.add(this, [this] { mOnReadyToClose(); });
    mOnFinish = onFinish;
    mOnReadyToClose = onReadyToClose;
}

void EventTheater::OnFinish() {
    mOnReadyToClose = {};
    std::exchange(mOnFinish, {})();
}

void EventTheater::Pause() { TheaterManager::Get()->PauseTheater(); }

void EventTheater::Resume() {
    auto theater = TheaterManager::Get();
    theater->UnpauseTheater();
    theater->GoOn();
}

Routine EventTheater::ReloadTheater() {
    if (auto theater = TheaterManager::Get()) theater->CleanTheater();
    auto sceneManager = VelmoSceneManager::Get();
    scenes().setActive(VelmoSceneManager::NAS);
    if (!sceneManager) co_return;
    co_await sceneManager->UnloadAdditiveScene(VelmoSceneManager::VelmoTheatre);
    co_await sceneManager->LoadSceneAdditivelyAsync(VelmoSceneManager::VelmoTheatre);
    if (auto theater = TheaterManager::Get()) theater->CleanTheater();         // otherwise the comic's page would cover the room
}

std::string EventTheater::ActorOf(QuenorWritersToolTag role) const { return SequenceCreator::GetCharacterFromTag(role); }

}
