// The bar that shows how near the next mastermind (the villain behind a story) is. It has a star for each run that has to be won before the
// mastermind appears.
#pragma once
#include "game/Game.h"

namespace engine { class Label; class Slider; }
class UITween2DGroupComplex;

class FrontEndRunIcon : public Component {
public:
    void SetprogressIcon(int progress, bool isLocked);
    void SetFinishedIcon(Ref<Object> newIcon, bool isNewUnlock); // shows this icon beside the run's star; `isNewUnlock`: with an animation
    void OnClickSelect() { OnClickSelectRun(); }
    Action OnClickSelectRun;

private:
    Ref<Object> LockedIconRoot_, UnlockedIconRoot_, NewIconRoot_;
    Ref<UITween2DGroupComplex> IconAnimation_;
    DESCRIBED(FrontEndRunIcon);
};

class FrontendMapProgress : public Component {
public:
    void InitialiseProgress(int currentProgress) { InitialiseRunProgressBar(currentProgress); }

private:
    void InitialiseRunProgressBar(int currentProgress);
    Array<Ref<FrontEndRunIcon>> RunIcons;
    Ref<Slider> ProgressSlider_;
    Ref<Object> Mastermind_;                   // shows the face of the next mastermind
    DESCRIBED(FrontendMapProgress);
};
