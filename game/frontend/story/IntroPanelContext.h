// The mode that shows the intro comic of an act.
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

// Shows the skip button only in free roam (a walk through the city without a story). There, the intro comic belongs to no story, so players
// may skip it.
class SkipSequenceScreen : public UIOverlayScreenBase {
public:
    EnumName GetScreenId() const override { return IntroSequenceViewScreens::SkipSequence; }
    void Construct(Ref<UIViewBase> view) override;
    void OnClickSkip();

private:
    Ref<Object> SkipButton_;
    DESCRIBED(SkipSequenceScreen);
};
