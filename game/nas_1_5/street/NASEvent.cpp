#include "game/nas_1_5/street/NASEvent.h"
#include "engine/core/Describe.h"
#include "game/MissionsEngine/Play/MissionController.h"
#include "game/nas_1_5/street/NASManager.h"
#include "game/world/player/VelmoPlayerController.h"

namespace Tarnwick::NAS_1_5 {

DESCRIBE(NASEvent, REQUIRED(Look_), REQUIRED(LookBesideWords_), MEMBER(Host_), MEMBER(Asks_), OPERATION(Visit))

std::shared_ptr<const NAS::EventData> NASEvent::Data() const {
    auto missions = MissionSystem::MissionController::Get();
    return missions ? missions->EventController().GetEventData(mInstanceId) : nullptr;
}

void NASEvent::ZoneEntered(Collider& who) { if (who.object().tag == "Player") mIsHeroHere = true; }

void NASEvent::ZoneLeft(Collider& who) {
    if (who.object().tag != "Player") return;
    mIsHeroHere = false;
    if (auto game = NASManager::Get()) game->ExitEvent(this);
}

// The hero may be there before the city is ready, or while a comic plays.
void NASEvent::Step(float) {
    auto game = mIsHeroHere ? NASManager::Get() : nullptr;
    if (game && !game->IsPlaying()) game->EnterEvent(this);
}

void NASEvent::BeLookedAt(bool isLookedAt) {
    Look_->setActive(isLookedAt);
    LookBesideWords_->setActive(false);
}

void NASEvent::MakeRoomForWords(bool isNeeded) { LookBesideWords_->setActive(isNeeded); }

void NASEvent::Greet() {
    auto host = object().get<NASLiveDataHandler>()->Find(Host_.str());
    if (host) host->Say(Asks_.str());
}

void NASEvent::Visit() {
    if (auto hero = PlayerController::VelmoPlayerController::Get()) hero->Teleport(transform().worldPosition() + Vector3(-3, 0, -0.6f));
}

Vector3 NASEvent::WayOut(Vector3 from) const {
    constexpr float far = 6.5f;
    auto here = transform().worldPosition();
    return {here.x + (from.x < here.x ? -far : far), 0, here.z};
}

}
