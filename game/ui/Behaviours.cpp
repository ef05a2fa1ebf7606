#include "game/ui/Behaviours.h"
#include "engine/core/Describe.h"
#include "engine/screen/Camera.h"
#include "engine/screen/Input.h"
#include "engine/screen/Screen.h"

DESCRIBE(Spinner, MEMBER(spinRate))
DESCRIBE(RotateObject, MEMBER(mRotateSpeed))
DESCRIBE(BillboardLabel)
DESCRIBE(HideInAndroidPlatform)
DESCRIBE(FrontEndTextSwitch, MEMBER(isAndroid))

void Spinner::Step(float seconds) {
    transform().setRotation(transform().rotation() * Quaternion::euler({0, spinRate * seconds, 0}));
}

void RotateObject::Step(float seconds) {
    if (!isPlayerAway()) transform().setRotation(transform().rotation() * Quaternion::euler(mRotateSpeed * seconds));
}

void BillboardLabel::Step(float) {
    if (auto camera = screen().mainCamera())
        transform().setWorldRotation(Quaternion::look(transform().worldPosition() - camera->transform().worldPosition()));
}

void HideInAndroidPlatform::Created() { object().setActive(false); }

void FrontEndTextSwitch::Enabled() {
#ifdef __ANDROID__
    constexpr bool isAndroidDevice = true;
#else
    constexpr bool isAndroidDevice = false;
#endif
    if (isAndroid != isAndroidDevice) object().setActive(false);
}
