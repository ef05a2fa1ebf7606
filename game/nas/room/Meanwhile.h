// What goes on elsewhere while an event is played: it moves on with the turns, and the event's scene shows it. A step beyond the last
// place changes nothing.
//
//   <object name="Elsewhere"><MeanwhileTurns/><MeanwhilePath MeanwhilePoints="Gate, Bridge, Tower" ObjectGroup="Robbers" Camera="Lookout"/> ... </object>
#pragma once
#include "game/kernel/VelmoSingleton.h"

namespace Tarnwick::NAS {

struct MeanwhileTriggerEvent {             // this thing goes into this state
    Ref<Object> NASObject;
    std::string NewState;
    DESCRIBED(MeanwhileTriggerEvent);
};

class MeanwhileProgressIcon : public Component {               // on an image, which grows once it is activated
public:
    void Activate() { mTarget = 1; }
    void Deactivate() { mTarget = 0; }

private:
    void Started() override { Step(0); }
    void Step(float seconds) override;
    float mTarget = 0, mShown = 0;
    DESCRIBED(MeanwhileProgressIcon);
};

class MeanwhilePoint : public Component {  // a stop on the way; an icon below it shows that it was reached
public:
    void ActivatePoint();
    const List<MeanwhileTriggerEvent>& OnArrivalTriggerEvents() const { return OnArriveTriggerEvents; }

private:
    List<MeanwhileTriggerEvent> OnArriveTriggerEvents;
    DESCRIBED(MeanwhilePoint);
};

// Somebody moves from point to point; the camera looks on from the one before.
class MeanwhilePath : public VelmoSingleton<MeanwhilePath> {
public:
    void ProgressMeanwhile();
    const List<Ref<MeanwhilePoint>>& MeanwhilePoints() const { return MeanwhilePoints_; }

private:
    void Started() override;
    List<Ref<MeanwhilePoint>> MeanwhilePoints_;
    List<Ref<Object>> ObjectGroup_;        // its first moves
    Ref<Object> Camera_;
    int mCurrentLevel = 0;
    DESCRIBED(MeanwhilePath);
};

// Moves them on when a turn of the event is over.
class MeanwhileTurns : public Component {
private:
    void Started() override;
    void OnMeanwhileTrigger();
    DESCRIBED(MeanwhileTurns);
};

}
