#include "game/ui/Behaviours.h"
#include "engine/core/Describe.h"
#include "engine/screen/Camera.h"
#include "engine/screen/Screen.h"

DESCRIBE(Spinner, MEMBER(spinRate))
DESCRIBE(BillboardLabel)
DESCRIBE(HideInAndroidPlatform)

void Spinner::Step(float seconds) {
    transform().setRotation(transform().rotation() * Quaternion::euler({0, spinRate * seconds, 0}));
}

void BillboardLabel::Step(float) {
    if (auto camera = screen().mainCamera())
        transform().setWorldRotation(Quaternion::look(transform().worldPosition() - camera->transform().worldPosition()));
}

void HideInAndroidPlatform::Created() { object().setActive(false); }
