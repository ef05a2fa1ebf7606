// A run on the map. Emergencies count down, and go when their time is over.
#pragma once
#include "game/NAS_PickACard/Model/Runs.h"
#include "game/ui/UIScreenBase.h"

namespace engine { class Button; class Label; }
class DelayedOnClickUIButton;

using MapRun = Tarnwick::NASPickACard::Model::DesignedRun;
using Tarnwick::NASPickACard::Model::QuenorUniverseRegion;

// Where a run may stand.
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
    void ShowChapter(int done, int all);       // of a mission: a star for each of its runs
    void OnClickButton();                      // the run is chosen when the pin has answered; until then, no other one can be
    void Choose() { OnClickButtonAction(); }
    Ref<Object> EventIcon() const { return EventIcon_; }
    MapRun Leads;                              // where it leads

private:
    void Step(float seconds) override;
    void ShowTime();

    Ref<Button> Button_;
    Ref<DelayedOnClickUIButton> Press_;
    Ref<Object> NewLabel_, EventIcon_, TimeCountObj_, Stars_;
    Ref<Label> TimeCount_;
    bool hasCountdown = false;
    float mTimeCount = 0, mTimer = 0;
    Action OnClickButtonAction;
    DESCRIBED(FrontEndMapScreenButton);
};
