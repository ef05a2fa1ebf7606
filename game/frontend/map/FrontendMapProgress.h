// How far it is to the next mastermind: a star for each run on the way.
#pragma once
#include "game/Game.h"

namespace engine { class Label; class Slider; }
class UITween2DGroupComplex;

class FrontEndRunIcon : public Component {
public:
    void SetprogressIcon(int progress, bool isLocked);
    void SetFinishedIcon(Ref<Object> newIcon, bool isNewUnlock);       // of the run that was this step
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
    Ref<Object> Mastermind_;                   // holds the face of the next one
    DESCRIBED(FrontendMapProgress);
};
