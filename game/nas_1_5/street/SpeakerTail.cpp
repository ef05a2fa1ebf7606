// Keeps the tail of the hero's speech bubble below the hero, who moves in the street.
#include "engine/core/Describe.h"
#include "engine/screen/Screen.h"
#include "game/world/player/VelmoPlayerController.h"
#include <algorithm>

class SpeakerTail : public Component {
    void LateStep(float) override {
        auto hero = Tarnwick::PlayerController::VelmoPlayerController::Get();
        auto screenPosition = hero ? screen().toScreen(hero->object(), hero->GetPosition()) : std::nullopt;
        if (!screenPosition) return;
        constexpr float margin = 170;
        auto place = Tail_->transform.worldPosition();
        Tail_->transform.setWorldPosition({std::clamp(screenPosition->x, margin, screen().size().x - margin * 2), place.y, place.z});
    }
    Ref<Object> Tail_;
    DESCRIBED(SpeakerTail);
};

DESCRIBE(SpeakerTail, REQUIRED(Tail_))
