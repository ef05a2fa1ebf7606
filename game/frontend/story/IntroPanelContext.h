// The mode in which an act's comic tells how it begins.
#pragma once
#include "game/VelmoTheater/Playback/StoryComicContext.h"
#include "game/ui/UIScreenBase.h"

ENUM(IntroSequenceViewScreens, SkipSequence)
ENUM(IntroSequenceViewPopUps, GenericOneButtonConfirmationPopup, GenericTwoButtonConfirmationPopup, NarrativePopUp)

class IntroPanelContext : public StoryComicContext {
public:
    Routine OnExitContextIEnu(EnumName nextContext) override;
    void ChooseForShortcut(std::vector<std::string>& words) override;

private:
    Tarnwick::MissionSystem::ComicPanelSequence Comic() override;
    void PlayMusic() override;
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
