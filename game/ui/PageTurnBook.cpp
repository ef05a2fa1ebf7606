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

Vector2 within(Vector2 point, Vector2 middle, float distance) {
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

Vector2 PageTurnBook::At(const Pointer& pointer) const {
    auto world = screen().toWorld(*Spread_, pointer.position);
    return world ? Spread_->transform.toLocal(*world).xy() : mWanted;
}

// ---- what the player does

void PageTurnBook::DragStarted(const Pointer& pointer) {
    if (mFinger) return;
    mFinger = pointer.number;
    mSwipe = 0;
    bool isRight = At(pointer).x > 0;
    if (IsTurning()) Settle();
    mIsHeld = Lift(isRight ? mPaper : mPaper - 1);
    Dragged(pointer);
}

void PageTurnBook::Dragged(const Pointer& pointer) { if (mFinger == pointer.number) mWanted = At(pointer); }

// A quick swipe need not reach the other side, nor begin at the page that it turns.
void PageTurnBook::DragEnded(const Pointer& pointer) {
    constexpr float quick = 0.4f;
    if (mFinger != pointer.number) return;
    mFinger.reset();
    ReleasePage();
    Vector2 way = pointer.position - pointer.start;
    if (mSwipe > quick || std::abs(way.x) < std::abs(way.y)) return;
    mFallsLeft = way.x < 0;
    if (IsTurning() && mTurning == (mFallsLeft ? mPaper : mPaper - 1)) return;
    if (mFallsLeft) TurnForward(); else TurnBack();
}

void PageTurnBook::Disabled() {
    mFinger.reset();                           // nobody holds what isn't there
    ReleasePage();
}

void PageTurnBook::Clicked(const Pointer& pointer) {
    if (At(pointer).x > 0) TurnForward(); else TurnBack();
}

void PageTurnBook::DragRightPageToPoint(Vector2 point) {
    if (mFinger || (IsTurning() && !mIsHeld)) return;
    if (!IsTurning()) Lift(mPaper);
    mIsHeld = IsTurning();
    mWanted = point;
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

// ---- the paper

bool PageTurnBook::Lift(int paper) {
    if (paper < 0 || paper * 2 + 1 >= int(mPages.size())) return false;
    mTurning = paper;
    mFallsLeft = paper < mPaper;               // back, unless it is turned
    mCorner = mWanted = {paper < mPaper ? -PageSize().x : PageSize().x, -PageSize().y / 2};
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
    mSwipe += seconds;
    float width = PageSize().x, height = PageSize().y;
    if (IsTurning()) {
        float end = mFallsLeft ? -width : width;
        if (!mIsHeld) {                        // on its way it rises, and comes down again
            float next = mCorner.x + std::clamp((end - mCorner.x) * 0.25f, -0.3f * width, 0.3f * width);
            mWanted = {next, -height / 2 + 0.3f * height * std::sqrt(std::max(1 - next * next / (width * width), 0.f))};
        }
        Vector2 wanted = within(within(mWanted, {0, -height / 2}, width), {0, height / 2}, std::hypot(width, height));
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
        int place = i - left;                  // turning: left, front, back, right; otherwise left, right
        auto to = place == 0 ? Left_
            : !IsTurning()   ? (place == 1 ? Right_ : Pages_)
            : place == 1     ? Front_
            : place == 2     ? Back_
            : place == 3     ? Right_
                             : Pages_;
        auto page = mPages[std::size_t(i)];
        if (page->parent() != to) page->setParent(to);
        page->setSiblingIndex(0);              // below the shadows
    }
    Left_->setActive(left >= 0);
    Right_->setActive(left + (IsTurning() ? 3 : 1) < int(mPages.size()));
}

// The crease is half way between where the corner lay and where it is now. On the spine's side of it, the page lies as it lay, and over
// it its back, as in a mirror.
void PageTurnBook::Fold() {
    Vector2 size = PageSize(), corner{size.x, -size.y / 2}, middle{size.x / 2, 0};
    Vector2 way = corner - mCorner;
    bool isFolded = IsTurning() && way.length() > 1;
    Fold_->setActive(IsTurning());
    Shadow_->setActive(isFolded);
    Back_->setActive(isFolded);
    if (!IsTurning()) return;
    if (!isFolded) way = {1, 0};
    way = way * (1 / way.length());
    float angle = std::atan2(way.y, way.x);
    Vector2 crease = (corner + mCorner) * 0.5f, toMiddle = middle - crease;
    Vector2 mirrored = middle - way * (2 * (toMiddle.x * way.x + toMiddle.y * way.y));

    put(Fold_, crease, angle);
    put(Front_, turned(toMiddle, -angle), -angle);
    put(Back_, turned(mirrored - crease, -angle), angle);
    put(Shade_, turned(crease - mirrored, -2 * angle), -angle);
    put(Shadow_, crease - middle, angle);
}
