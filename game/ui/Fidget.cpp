#include "game/ui/Fidget.h"
#include "engine/core/Describe.h"
#include "engine/screen/Input.h"
#include <algorithm>
#include <cmath>

DESCRIBE(Fidget, MEMBER(every), MEMBER(seconds), MEMBER(hops), MEMBER(swells), MEMBER(sways), MEMBER(strays), MEMBER(delay))

void Fidget::LateStep(float passed) {
    auto& ownTransform = transform();
    if (!mHasRestPose) {
        mPosition = ownTransform.position();
        mScale = ownTransform.scale();
        mRotation = ownTransform.rotation();
        mHasRestPose = true;
    }
    float next = mTime + passed, movementStart = delay + std::floor((next - delay) / every) * every;
    // If there was no input for a minute, the current movement still goes on to its end, but no new one starts.
    mTime = isPlayerAway() && mTime <= movementStart ? movementStart : next;
    // The progress of the current movement: 0 at its start, 1 from its end until the next one starts.
    float progress = mTime < delay ? 1 : std::min(std::fmod(mTime - delay, every) / seconds, 1.f);
    float up = std::sin(progress * 3.14159f), aside = std::sin(progress * 2 * 3.14159f);
    // An object that only swells or sways keeps its position, because a list may move it.
    if (Vector2 moved = strays + Vector2{0, hops}; moved.length() > 0) ownTransform.setPosition(mPosition + Vector3(moved * up));
    ownTransform.setScale({mScale.x * (1 + swells * up), mScale.y * (1 + swells * up), mScale.z});
    ownTransform.setRotation(mRotation * Quaternion::euler({0, 0, sways * aside}));
}
