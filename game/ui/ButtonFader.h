// Put this on an arrow that turns the pages of a comic. It makes the arrow paler when there are no more pages in that direction.
#pragma once
#include "game/Game.h"

// Interface of the comic viewer's book.
struct IPageTurnBook {
    virtual ~IPageTurnBook() = default;
    virtual int CurrentPaper() const = 0;                  // number of sheets that have been turned; 0: the book is closed
    virtual int LastPaper() const = 0;                     // value of CurrentPaper() at the end of the book
    Event<> OnFlip;
};

class ButtonFader : public Component {
public:
    void FadeImage();

private:
    void Started() override;
    bool IsLeftButton = false;
    Ref<IPageTurnBook> mBook;
    DESCRIBED(ButtonFader);
};
