#include "game/nas/mode/EventTheater.h"
#include "engine/core/Describe.h"
#include "engine/core/World.h"
#include "game/VelmoTheater/Assembly/SequenceCreator.h"
#include "game/VelmoTheater/Playback/TheaterManager.h"
#include "game/kernel/VelmoSceneManager.h"
#include "game/nas/mode/NASPanelBuilder.h"

namespace Tarnwick::NAS {

DESCRIBE(EventTheater)

void EventTheater::Listen(engine::Action onFinish, engine::Action onReadyToClose) {
    auto theater = TheaterManager::Get();
    if (!theater) throw std::runtime_error("there is no comic theater");
    theater->OnFinishEvents.removeAll(this);
    theater->OnReadyToCloseEvent.removeAll(this);
    theater->OnFinishEvents.add(this, &EventTheater::OnFinish);
    theater->OnReadyToCloseEvent.add(this, &EventTheater::OnReadyToClose);
    mOnFinish = onFinish;
    mOnReadyToClose = onReadyToClose;
}

void EventTheater::OnFinish() {
    mOnReadyToClose = {};
    std::exchange(mOnFinish, {})();
}

// The panel that waited for its game asks again when nothing follows it: then it was the last one.
void EventTheater::OnReadyToClose() {
    if (!mIsGoingOn) return mOnReadyToClose();
    TheaterManager::Get()->CleanTheater();
    OnFinish();
}

void EventTheater::Hold() { TheaterManager::Get()->PauseTheater(); }

void EventTheater::GoOn() {
    auto theater = TheaterManager::Get();
    theater->UnpauseTheater();
    mIsGoingOn = true;
    theater->ForceSkipPanel();
    mIsGoingOn = false;
}

namespace {
// As it looks at this place and time of day.
TheaterPanelSequence here(const TheaterPanelSequence& designed) {
    return NASPanelBuilder::GetSequenceWithReplacements(designed, {}, false);
}
}

void EventTheater::AddPanels(const TheaterPanelSequence& panels) {
    TheaterManager::Get()->AddAdditionalPanelsInRuntime(*SequenceCreator::GetSequence(here(panels), false));
}
void EventTheater::Remember(const TheaterPanelSequence& panels) { SequenceCreator::AddBridgingSequence(here(panels)); }

Routine EventTheater::LoadAnew() {
    if (auto theater = TheaterManager::Get()) theater->CleanTheater();
    auto sceneManager = VelmoSceneManager::Get();
    scenes().setActive(VelmoSceneManager::NAS);
    if (!sceneManager) co_return;
    co_await sceneManager->UnloadAdditiveScene(VelmoSceneManager::VelmoTheatre);
    co_await sceneManager->LoadSceneAdditivelyAsync(VelmoSceneManager::VelmoTheatre);
    if (auto theater = TheaterManager::Get()) theater->CleanTheater();         // its page would cover the room
}

std::string EventTheater::ActorOf(QuenorWritersToolTag role) const { return SequenceCreator::GetCharacterFromTag(role); }

}
