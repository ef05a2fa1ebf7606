// Dims a page-turn arrow where the book ends.
#pragma once
#include "game/Game.h"

// The comic viewer's book.
struct IPageTurnBook {
    virtual ~IPageTurnBook() = default;
    virtual int CurrentPaper() const = 0;                  // the sheet that it shows, from 0
    virtual int LastPaper() const = 0;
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
