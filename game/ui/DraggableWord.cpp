#include "game/ui/DraggableWord.h"
#include "engine/core/Describe.h"
#include "engine/screen/Canvas.h"
#include <algorithm>
#include <cmath>

DESCRIBE(DraggableWord, MEMBER(Tile), MEMBER(Target), MEMBER(Field), MEMBER(Reach), MEMBER(IsAvailable), MEMBER(OnPress), MEMBER(OnTap), MEMBER(OnDrop), MEMBER(OnMiss))

namespace {

constexpr Vector2 aboveFinger{0, 64};

Vector2 middleOf(const Object& o) { return o.transform.toWorld(Vector3(o.transform.rectangle().centre())).xy(); }

Rectangle boxOf(const Object& o) {
    auto corners = o.transform.worldCorners();
    return {corners[0].xy(), corners[2].xy() - corners[0].xy()};
}

}

void DraggableWord::Pressed(const Pointer&) {
    if (!IsAvailable || mIsCaught) return;
    mIsPressed = true;
    OnPress();
}

void DraggableWord::Clicked(const Pointer&) { if (IsAvailable && !mIsCaught) OnTap(); }

void DraggableWord::DragStarted(const Pointer& pointer) {
    if (!IsAvailable || mIsCaught) return;
    if (!mIsAway) mPlace = middleOf(object());
    mIsDragged = mIsAway = true;
    mFinger = pointer.position;
}

void DraggableWord::Dragged(const Pointer& pointer) { mFinger = pointer.position; }

void DraggableWord::DragEnded(const Pointer&) {
    if (!mIsDragged) return;
    mIsDragged = mIsPressed = false;
    mIsCaught = IsCaught();
    if (!mIsCaught) OnMiss();
}

void DraggableWord::GoHome() { mIsCaught = mIsDropped = false; }

Vector2 DraggableWord::TargetPlace() const { return middleOf(*Target); }

// Of the finger and the tile, which comes a little later, the better one counts.
bool DraggableWord::IsCaught() const {
    if (!Target || !Target->isActive()) return false;
    auto box = boxOf(*Target);
    auto isNear = [&](Vector2 p) {
        Vector2 nearest{std::clamp(p.x, box.min.x, box.max().x), std::clamp(p.y, box.min.y, box.max().y)};
        return (p - nearest).length() <= Reach || (Field && boxOf(*Field).contains(p));
    };
    return isNear(mFinger) || isNear(mPlace);
}

void DraggableWord::LateStep(float seconds) {
    if (!Tile) return;
    if (mIsCaught && !Target) GoHome();        // its place has gone
    auto part = [&](float pace) { return 1 - std::exp(-seconds * pace); };
    Vector2 home = middleOf(object()), wanted = home;
    float size = mIsPressed ? 1.12f : 1, turn = 0;
    if (mIsDragged) {
        wanted = mFinger + aboveFinger;
        turn = std::clamp((mPlace.x - wanted.x) * 0.08f, -12.f, 12.f);
        if (IsCaught()) size = 1;
    } else if (mIsCaught) {
        wanted = TargetPlace();
        size = 0.8f;
    }
    mPlace = mIsAway ? mPlace + (wanted - mPlace) * part(mIsDragged ? 26 : 13) : home;
    auto& tile = Tile->transform;
    float now = tile.scale().x;
    now += (size - now) * part(14);
    tile.setScale({now, now, 1});
    tile.setRotation(Quaternion::euler({0, 0, turn}));
    if (mIsAway) tile.setWorldPosition(Vector3(mPlace, tile.worldPosition().z));
    if (auto layer = Tile->get<Canvas>()) layer->order = mIsAway ? 5 : 0;

    if (mIsDragged || (wanted - mPlace).length() > 2) return;
    if (mIsCaught && !mIsDropped) {
        mIsDropped = true;
        OnDrop();
    } else if (!mIsCaught && mIsAway) {
        mIsAway = false;
        tile.setPosition(Vector2{});
    }
}
