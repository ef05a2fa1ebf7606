#include "game/nas_1_5/street/SpeakerTail.h"
#include "engine/core/Describe.h"
#include "engine/screen/Screen.h"
#include "game/world/player/VelmoPlayerController.h"
#include <algorithm>

DESCRIBE(SpeakerTail, REQUIRED(Tail_))

void SpeakerTail::LateStep(float) {
    auto hero = Tarnwick::PlayerController::VelmoPlayerController::Get();
    auto seen = hero ? screen().toScreen(hero->object(), hero->GetPosition()) : std::nullopt;
    if (!seen) return;
    constexpr float rim = 170;
    auto place = Tail_->transform.worldPosition();
    Tail_->transform.setWorldPosition({std::clamp(seen->x, rim, screen().size().x - rim * 2), place.y, place.z});
}
