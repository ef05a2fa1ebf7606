// What goes on elsewhere while an event is played: it moves on with the turns, and the event's room shows it, once each turn's comic is
// over. A step beyond the last place changes nothing.
//
//   <object name="Elsewhere"><MeanwhileTurns/><MeanwhilePath MeanwhilePoints="Gate, Bridge, Tower" ObjectGroup="Robbers" Camera="Lookout"/>
//   ... </object>
#pragma once
#include "game/kernel/VelmoSingleton.h"

namespace Tarnwick::NAS {

struct MeanwhileTriggerEvent {             // this thing goes into this state
    Ref<Object> NASObject;
    std::string NewState;
    DESCRIBED(MeanwhileTriggerEvent);
};

class MeanwhileProgressIcon : public Component {               // on an image, which fades in and grows once it is activated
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
    List<Ref<Object>> NASObjectsToEnable_, NASObjectsToDisable_;               // things that come into the room now, or leave it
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

// What stands in the room only for one stage of it: each takes the place of the one before.
class MeanwhileObjectContainer : public Component {
public:
    void Activate() { object().setActive(true); }
    void Deactivate() { object().setActive(false); }
    DESCRIBED(MeanwhileObjectContainer);
};
class MeanwhileObjectManager : public VelmoSingleton<MeanwhileObjectManager> {
public:
    void SetMeanwhileLevel(int level);

private:
    List<Ref<MeanwhileObjectContainer>> MeanwhileObjectContainers_;
    DESCRIBED(MeanwhileObjectManager);
};

// Where the story is just now: in the room, or elsewhere. What that means is for the room to say, as with its cameras:
//   <object name="There"><MeanwhileLocation Activation="NASCameraController.SetMeanwhileCamera(1)"/></object>
using MeanwhileEvent = Event<Ref<Object>>;                     // with the location's own object
class MeanwhileLocation : public Component {
public:
    void ActivateLocation() { Activation_(Ref<Object>(&object())); }
    void DeactivateLocation() { Deactivation_(Ref<Object>(&object())); }

private:
    MeanwhileEvent Activation_, Deactivation_;
    DESCRIBED(MeanwhileLocation);
};
class MeanwhileController : public VelmoSingleton<MeanwhileController> {       // above the locations; the first is on at first
public:
    void SetLocation(int locationNumber);
    void Reset() { SetLocation(0); }

private:
    void Created() override;
    std::vector<Ref<MeanwhileLocation>> mMeanwhileLocations;
    Ref<MeanwhileLocation> mActiveMeanwhile;
    DESCRIBED(MeanwhileController);
};

// Moves all of them on when a turn of the event is over, and looks there for a moment.
class MeanwhileTurns : public Component {
private:
    void Started() override;
    void OnMeanwhileTrigger() { ++mTurns; }
    void OnRoomShown();
    Routine LookThere();
    int mTurns = 0, mShown = 0;
    DESCRIBED(MeanwhileTurns);
};

}
