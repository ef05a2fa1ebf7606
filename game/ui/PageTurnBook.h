// A book whose pages the player turns. The corner of the page follows the finger, so that the page folds. When the finger lets go, the page
// falls to the nearer side. After a tap or a quick swipe, a page turns by itself. Only one finger at a time can turn pages, and while it
// holds a page, taps and buttons can't turn it. The closed book is in the middle of its object. When it opens, it moves to the right, so
// that its spine is in the middle.
//
// The template Prefabs/UI/Comics/Book has all objects that the book needs. Its pages, in reading order, are the children of the object
// Pages. The first page is the cover.
#pragma once
#include "engine/screen/Input.h"
#include "game/Game.h"
#include <optional>

class PageTurnBook : public Component, public DragHandler, public ClickHandler {
public:
    void SetPages(std::vector<Ref<Object>> pages);             // replaces the pages of the template, and closes the book
    int CurrentPaper() const { return mPaper; }                // number of sheets that have been turned; 0: the book is closed
    int LastPaper() const { return int(mPages.size()) / 2; }   // value of CurrentPaper() at the end of the book
    Event<> OnFlip;

    // Holds the lower corner of the right page at this point, which is relative to the middle of the book. After ReleasePage(), the page
    // falls to the nearer side.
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
    Vector2 PositionOf(const Pointer&) const;
    bool Lift(int paper);                      // lifts a sheet, so that it starts to turn; returns false if there is no such sheet
    void Settle();                             // puts the turning sheet down on the side to which it falls
    void Arrange();                            // puts each visible page where it belongs in the book, and hides the others
    void Fold();
    bool IsTurning() const { return mTurning >= 0; }
    Vector2 PageSize() const;

    Ref<Object> Pages_, Spread_, Left_, Right_, Fold_, Front_, Back_, Shade_, Shadow_;
    std::vector<Ref<Object>> mPages;
    // mPaper is the number of sheets that lie on the left. mTurning is the index of the turning sheet; -1 if none is turning.
    int mPaper = 0, mTurning = -1;
    std::optional<int> mFinger;                // the finger that turns a page; empty if no finger does
    float mDragSeconds = 0;                    // seconds since the drag started
    bool mIsHeld = false, mFallsLeft = false;
    // The corner of the turning sheet: where it is, and where it moves to. Both points are relative to the middle of the book.
    Vector2 mCorner, mCornerTarget;
    DESCRIBED(PageTurnBook);
};
