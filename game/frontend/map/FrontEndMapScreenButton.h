// The icon of a run on the map. If the run is an emergency, the icon has a countdown, and disappears when the countdown ends.
#pragma once
#include "game/NAS_PickACard/Model/Runs.h"
#include "game/ui/UIScreenBase.h"

namespace engine { class Button; class Label; }
class DelayedOnClickUIButton;

using MapRun = Tarnwick::NASPickACard::Model::DesignedRun;
using Tarnwick::NASPickACard::Model::QuenorUniverseRegion;

// A place for the icon of a run.
class FrontEndMapIconposition : public Component {
public:
    QuenorUniverseRegion Position{};
    DESCRIBED(FrontEndMapIconposition);
};

class FrontEndMapScreenButton : public Component {
public:
    void Initialise(ActionOf<MapRun> onClick, MapRun run);
    void ShowNewLabel() { NewLabel_->setActive(true); }
    void SetTimeCount(float timeCount);
    // Plays the icon's animation, then chooses the run; no other run can be chosen during the animation.
    void OnClickButton();
    void Choose() { OnClickButtonAction(); }
    Ref<Object> EventIcon() const { return EventIcon_; }
    MapRun OwnRun;                             // the run that this icon starts

private:
    void Step(float seconds) override;
    void ShowTime();

    Ref<Button> Button_;
    Ref<DelayedOnClickUIButton> Press_;
    Ref<Object> NewLabel_, EventIcon_, TimeCountObj_;
    Ref<Label> TimeCount_;
    bool hasCountdown = false;
    float mTimeCount = 0, mTimer = 0;
    Action OnClickButtonAction;
    DESCRIBED(FrontEndMapScreenButton);
};
