#include "game/ui/PageTurnBook.h"
#include "engine/core/Describe.h"
#include "engine/screen/Screen.h"
#include <algorithm>
#include <cmath>
#include <utility>

DESCRIBE(PageTurnBook, MEMBER(Pages_), MEMBER(Spread_), MEMBER(Left_), MEMBER(Right_), MEMBER(Fold_), MEMBER(Front_), MEMBER(Back_),
    MEMBER(Shade_), MEMBER(Shadow_), OPERATION(TurnForward), OPERATION(TurnBack))

namespace {

Vector2 turned(Vector2 v, float angle) {
    return {v.x * std::cos(angle) - v.y * std::sin(angle), v.x * std::sin(angle) + v.y * std::cos(angle)};
}

void put(Ref<Object> object, Vector2 at, float angle) {
    object->transform.setLocalPosition({at.x, at.y, 0});
    object->transform.setRotation(Quaternion::euler({0, 0, angle * 57.29578f}));
}

Vector2 clampDistance(Vector2 point, Vector2 middle, float distance) {
    Vector2 away = point - middle;
    return away.length() > distance ? middle + away * (distance / away.length()) : point;
}

}

void PageTurnBook::Created() {
    mPages = Pages_->children();
    Arrange();
}

void PageTurnBook::SetPages(std::vector<Ref<Object>> pages) {
    mPages = std::move(pages);
    mPaper = 0;
    mTurning = -1;
    Arrange();
}

Vector2 PageTurnBook::PageSize() const { return Right_->transform.rectangle().size; }

Vector2 PageTurnBook::PositionOf(const Pointer& pointer) const {
    auto world = screen().toWorld(*Spread_, pointer.position);
    return world ? Spread_->transform.toLocal(*world).xy() : mCornerTarget;
}

// ---- input

void PageTurnBook::DragStarted(const Pointer& pointer) {
    if (mFinger) return;
    mFinger = pointer.number;
    mDragSeconds = 0;
    bool isRight = PositionOf(pointer).x > 0;
    if (IsTurning()) Settle();
    mIsHeld = Lift(isRight ? mPaper : mPaper - 1);
    Dragged(pointer);
}

void PageTurnBook::Dragged(const Pointer& pointer) { if (mFinger == pointer.number) mCornerTarget = PositionOf(pointer); }

// A quick swipe turns a page in the direction of the swipe, even if it is short or starts on the other page.
void PageTurnBook::DragEnded(const Pointer& pointer) {
    constexpr float quick = 0.4f;
    if (mFinger != pointer.number) return;
    mFinger.reset();
    ReleasePage();
    Vector2 swipe = pointer.position - pointer.start;
    if (mDragSeconds > quick || std::abs(swipe.x) < std::abs(swipe.y)) return;
    mFallsLeft = swipe.x < 0;
    if (IsTurning() && mTurning == (mFallsLeft ? mPaper : mPaper - 1)) return;
    if (mFallsLeft) TurnForward(); else TurnBack();
}

void PageTurnBook::Disabled() {
    mFinger.reset();                           // the book is being disabled, so the finger lets go of the page
    ReleasePage();
}

void PageTurnBook::Clicked(const Pointer& pointer) {
    if (PositionOf(pointer).x > 0) TurnForward(); else TurnBack();
}

void PageTurnBook::DragRightPageToPoint(Vector2 point) {
    if (mFinger || (IsTurning() && !mIsHeld)) return;
    if (!IsTurning()) Lift(mPaper);
    mIsHeld = IsTurning();
    mCornerTarget = point;
}

void PageTurnBook::ReleasePage() {
    if (mFinger || !std::exchange(mIsHeld, false)) return;
    mFallsLeft = mCorner.x < 0;
}

void PageTurnBook::TurnForward() {
    if (mFinger) return;
    if (IsTurning()) Settle();
    if (Lift(mPaper)) mFallsLeft = true;
}

void PageTurnBook::TurnBack() {
    if (mFinger) return;
    if (IsTurning()) Settle();
    if (Lift(mPaper - 1)) mFallsLeft = false;
}

// ---- the turning sheet

bool PageTurnBook::Lift(int paper) {
    if (paper < 0 || paper * 2 + 1 >= int(mPages.size())) return false;
    mTurning = paper;
    mFallsLeft = paper < mPaper;               // by default, the sheet falls back to the side where it was
    mCorner = mCornerTarget = {paper < mPaper ? -PageSize().x : PageSize().x, -PageSize().y / 2};
    Arrange();
    return true;
}

void PageTurnBook::Settle() {
    int before = mPaper;
    mPaper = mFallsLeft ? mTurning + 1 : mTurning;
    mTurning = -1;
    mIsHeld = false;
    Arrange();
    if (mPaper != before) OnFlip();
}

void PageTurnBook::LateStep(float seconds) {
    mDragSeconds += seconds;
    float width = PageSize().x, height = PageSize().y;
    if (IsTurning()) {
        float end = mFallsLeft ? -width : width;
        if (!mIsHeld) {                        // moves the corner of a falling sheet in an arc, up and then down
            float next = mCorner.x + std::clamp((end - mCorner.x) * 0.25f, -0.3f * width, 0.3f * width);
            mCornerTarget = {next, -height / 2 + 0.3f * height * std::sqrt(std::max(1 - next * next / (width * width), 0.f))};
        }
        Vector2 wanted = clampDistance(clampDistance(mCornerTarget, {0, -height / 2}, width), {0, height / 2}, std::hypot(width, height));
        mCorner += (wanted - mCorner) * (1 - std::exp(-26 * seconds));
        if (!mIsHeld && std::abs(end - mCorner.x) < 3) Settle();
    }
    float open = mTurning == 0 ? (width - mCorner.x) / (2 * width) : mPaper > 0 ? 1.f : 0.f;
    Spread_->transform.setPosition(Vector2{-width / 2 * (1 - open), 0});
    Fold();
}

void PageTurnBook::Arrange() {
    int left = (IsTurning() ? mTurning : mPaper) * 2 - 1;
    for (int i = 0; i < int(mPages.size()); ++i) {
        // While a sheet is turning, `place` is 0 for the left page, 1 for the front of the sheet, 2 for its back, and 3 for the right page.
        // Otherwise it is 0 for the left page, and 1 for the right one.
        int place = i - left;
        auto to = place == 0 ? Left_
            : !IsTurning()   ? (place == 1 ? Right_ : Pages_)
            : place == 1     ? Front_
            : place == 2     ? Back_
            : place == 3     ? Right_
                             : Pages_;
        auto page = mPages[std::size_t(i)];
        if (page->parent() != to) page->setParent(to);
        page->setSiblingIndex(0);              // the page becomes the first child, so that the shadows beside it are drawn over it
    }
    Left_->setActive(left >= 0);
    Right_->setActive(left + (IsTurning() ? 3 : 1) < int(mPages.size()));
}

// The crease is half way between the lower right corner of the book and the place where the corner of the sheet is now. The part of the
// page between the crease and the spine stays where it is. The other part is folded over, and shows the back of the sheet, mirrored at the
// crease.
void PageTurnBook::Fold() {
    Vector2 size = PageSize(), corner{size.x, -size.y / 2}, middle{size.x / 2, 0};
    Vector2 direction = corner - mCorner;
    bool isFolded = IsTurning() && direction.length() > 1;
    Fold_->setActive(IsTurning());
    Shadow_->setActive(isFolded);
    Back_->setActive(isFolded);
    if (!IsTurning()) return;
    if (!isFolded) direction = {1, 0};
    direction = direction * (1 / direction.length());
    float angle = std::atan2(direction.y, direction.x);
    Vector2 crease = (corner + mCorner) * 0.5f, toMiddle = middle - crease;
    Vector2 mirrored = middle - direction * (2 * (toMiddle.x * direction.x + toMiddle.y * direction.y));

    put(Fold_, crease, angle);
    put(Front_, turned(toMiddle, -angle), -angle);
    put(Back_, turned(mirrored - crease, -angle), angle);
    put(Shade_, turned(crease - mirrored, -2 * angle), -angle);
    put(Shadow_, crease - middle, angle);
}
