#include "game/nas_1_5/street/SpeakerTail.h"
#include "engine/core/Describe.h"
#include "engine/screen/Screen.h"
#include "game/world/player/VelmoPlayerController.h"
#include <algorithm>

DESCRIBE(SpeakerTail, REQUIRED(Tail_))

void SpeakerTail::LateStep(float) {
    auto hero = Tarnwick::PlayerController::VelmoPlayerController::Get();
    auto screenPosition = hero ? screen().toScreen(hero->object(), hero->GetPosition()) : std::nullopt;
    if (!screenPosition) return;
    constexpr float margin = 170;
    auto place = Tail_->transform.worldPosition();
    Tail_->transform.setWorldPosition({std::clamp(screenPosition->x, margin, screen().size().x - margin * 2), place.y, place.z});
}
