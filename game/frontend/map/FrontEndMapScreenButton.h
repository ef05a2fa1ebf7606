// A run on the map. Emergencies count down, and go when their time is over.
#pragma once
#include "game/NAS_PickACard/Model/Runs.h"
#include "game/ui/UIScreenBase.h"

namespace engine { class Button; class Label; }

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
    void OnClickButton();                      // the run is chosen a moment later: one sees what one has touched
    Ref<Object> EventIcon() const { return EventIcon_; }
    MapRun Leads;                              // where it leads

private:
    void Step(float seconds) override;
    Routine ChooseLater();
    void ShowTime();

    Ref<Button> Button_;
    Ref<Object> NewLabel_, EventIcon_, TimeCountObj_;
    Ref<Label> TimeCount_;
    bool hasCountdown = false;
    Ref<Run> mChoosing;                        // none when the page was left meanwhile
    float mTimeCount = 0, mTimer = 0;
    Action OnClickButtonAction;
    DESCRIBED(FrontEndMapScreenButton);
};
