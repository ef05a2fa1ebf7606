// A book of paper that is leafed through. The page folds where the finger holds it, and falls to the side where it is let go; a tap
// or a quick swipe turns it by itself. One finger leafs at a time, and what it holds nothing else turns. Closed, the book lies in the
// middle, and it moves aside as it opens.
//
// Prefabs/UI/Comics/Book has all that it is made of. Pages, in reading order, are the children of Pages: the first one is the cover.
#pragma once
#include "engine/screen/Input.h"
#include "game/Game.h"
#include "game/ui/ButtonFader.h"
#include <optional>

class PageTurnBook : public Component, public IPageTurnBook, public DragHandler, public ClickHandler {
public:
    void SetPages(std::vector<Ref<Object>> pages);             // others than those in the template; the book is closed
    int CurrentPaper() const override { return mPaper; }
    int LastPaper() const override { return int(mPages.size()) / 2; }

    // Holds the right page's lower corner at a point, seen from the middle of the book; released, it falls to the nearer side.
    void DragRightPageToPoint(Vector2 point);
    void ReleasePage();
    void TurnForward();
    void TurnBack();

    void DragStarted(const Pointer&) override;
    void Dragged(const Pointer&) override;
    void DragEnded(const Pointer&) override;
    void Clicked(const Pointer&) override;

private:
    void Created() override;
    void Disabled() override;
    void LateStep(float seconds) override;
    Vector2 At(const Pointer&) const;
    bool Lift(int paper);                      // begins to turn it, from the side where it lies
    void Settle();                             // the paper in the air lies down
    void Arrange();                            // every page to where it is seen, or away
    void Fold();
    bool IsTurning() const { return mTurning >= 0; }
    Vector2 PageSize() const;

    Ref<Object> Pages_, Spread_, Left_, Right_, Fold_, Front_, Back_, Shade_, Shadow_;
    std::vector<Ref<Object>> mPages;
    int mPaper = 0, mTurning = -1;             // papers that lie on the left; the one in the air
    std::optional<int> mFinger;                // that leafs
    float mSwipe = 0;                          // seconds since it began
    bool mIsHeld = false, mFallsLeft = false;
    Vector2 mCorner, mWanted;                  // of the paper in the air, from the middle of the book
    DESCRIBED(PageTurnBook);
};
