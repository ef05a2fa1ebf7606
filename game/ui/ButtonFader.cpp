#include "game/ui/ButtonFader.h"
#include "engine/core/Describe.h"
#include "engine/screen/Image.h"
#include "game/kernel/Manager.h"
#include "game/ui/PageTurnBook.h"

DESCRIBE(ButtonFader, MEMBER(IsLeftButton))

void ButtonFader::Started() {
    mBook = manager<PageTurnBook>();
    if (!mBook) return;
    mBook->OnFlip.add(this, &ButtonFader::FadeImage);
    FadeImage();
}

void ButtonFader::FadeImage() {
    bool isAtEnd = IsLeftButton ? mBook->CurrentPaper() < 1 : mBook->CurrentPaper() >= mBook->LastPaper();
    object().get<Image>()->colour.a = isAtEnd ? 0.25f : 1;
}
