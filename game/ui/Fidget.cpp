#include "game/ui/Fidget.h"
#include "engine/core/Describe.h"
#include "engine/screen/Rest.h"
#include <algorithm>
#include <cmath>

DESCRIBE(Fidget, MEMBER(every), MEMBER(seconds), MEMBER(hops), MEMBER(swells), MEMBER(sways), MEMBER(strays), MEMBER(starts))

void Fidget::LateStep(float passed) {
    auto& place = transform();
    if (!mIsKnown) {
        mPlace = place.position();
        mScale = place.scale();
        mTurn = place.rotation();
        mIsKnown = true;
    }
    float next = mTime + passed, begin = starts + std::floor((next - starts) / every) * every;
    mTime = isNobodyThere() && mTime <= begin ? begin : next;          // back where it stands, it stays
    float now = mTime < starts ? 1 : std::fmod(mTime - starts, every) / seconds, part = std::min(now, 1.f);
    float up = std::sin(part * 3.14159f), aside = std::sin(part * 2 * 3.14159f);
    place.setPosition(mPlace + Vector3(strays * up + Vector2{0, hops * up}));
    place.setScale({mScale.x * (1 + swells * up), mScale.y * (1 + swells * up), mScale.z});
    place.setRotation(mTurn * Quaternion::euler({0, 0, sways * aside}));
}
