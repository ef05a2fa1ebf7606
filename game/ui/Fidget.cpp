#include "game/ui/Fidget.h"
#include "engine/core/Describe.h"
#include "engine/screen/Rest.h"
#include <algorithm>
#include <cmath>

DESCRIBE(Fidget, MEMBER(every), MEMBER(seconds), MEMBER(hops), MEMBER(swells), MEMBER(sways), MEMBER(strays), MEMBER(starts))

void Fidget::LateStep(float passed) {
    auto& place = transform();
    if (!mHasRestPose) {
        mPosition = place.position();
        mScale = place.scale();
        mRotation = place.rotation();
        mHasRestPose = true;
    }
    float next = mTime + passed, begin = starts + std::floor((next - starts) / every) * every;
    mTime = isNobodyThere() && mTime <= begin ? begin : next;          // if there was no input for a minute, no new movement starts
    float now = mTime < starts ? 1 : std::fmod(mTime - starts, every) / seconds, part = std::min(now, 1.f);
    float up = std::sin(part * 3.14159f), aside = std::sin(part * 2 * 3.14159f);
    place.setPosition(mPosition + Vector3(strays * up + Vector2{0, hops * up}));
    place.setScale({mScale.x * (1 + swells * up), mScale.y * (1 + swells * up), mScale.z});
    place.setRotation(mRotation * Quaternion::euler({0, 0, sways * aside}));
}
