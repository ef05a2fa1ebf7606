// The mode in which an act's comic tells how it begins; the city comes next. An act without such a comic leads there at once.
#pragma once
#include "game/ui/UIScreenBase.h"
#include "game/ui/ViewContext.h"

ENUM(IntroSequenceViewScreens, SkipSequence)

class IntroPanelContext : public ViewContext {
public:
    Routine OnEnterContextIEnu() override;
    void OnUpdateContext() override;
    Routine OnExitContextIEnu(EnumName nextContext) override;
    void Skip() { mIsOver = true; }

private:
    void PlayIntro();                          // throws when there is no theater
    void OnExitTheatre() { mIsOver = true; }

    bool mHasEntered = false, mIsOver = false, isExiting = false;
    DESCRIBED(IntroPanelContext);
};

class SkipSequenceScreen : public UIOverlayScreenBase {        // only in free roam there is nothing to miss
public:
    EnumName GetScreenId() const override { return IntroSequenceViewScreens::SkipSequence; }
    void Construct(Ref<UIViewBase> view) override;
    void OnClickSkip();

private:
    Ref<Object> SkipButton_;
    DESCRIBED(SkipSequenceScreen);
};
