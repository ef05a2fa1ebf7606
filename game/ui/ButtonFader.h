// Put this on an arrow that turns the pages of a comic. It makes the arrow paler when there are no more pages in that direction.
#pragma once
#include "game/Game.h"

class PageTurnBook;

class ButtonFader : public Component {
public:
    void FadeImage();

private:
    void Started() override;
    bool IsLeftButton = false;
    Ref<PageTurnBook> mBook;
    DESCRIBED(ButtonFader);
};
