// What happens elsewhere while the player is busy with an event: for example, robbers come nearer. Each turn, they go on by one step, and
// the room shows this after the turn's comic. After the last step, they stay where they are.
//
//   <object name="Elsewhere"><MeanwhileTurns/><MeanwhilePath MeanwhilePoints="Gate, Bridge, Tower" ObjectGroup="Robbers" Camera="Lookout"/>
//   ... </object>
#pragma once
#include "game/kernel/VelmoSingleton.h"

namespace Tarnwick::NAS {

struct MeanwhileTriggerEvent {             // gives the object NASObject the state NewState
    Ref<Object> NASObject;
    std::string NewState;
    DESCRIBED(MeanwhileTriggerEvent);
};

// On an Image: makes the image appear and grow when Activate is called.
class MeanwhileProgressIcon : public Component {
public:
    void Activate() { mTarget = 1; }
    void Deactivate() { mTarget = 0; }

private:
    void Started() override { Step(0); }
    void Step(float seconds) override;
    float mTarget = 0, mOpacity = 0;
    DESCRIBED(MeanwhileProgressIcon);
};

// A stop of a MeanwhilePath. A MeanwhileProgressIcon on a child object can show that this stop was reached.
class MeanwhilePoint : public Component {
public:
    void ActivatePoint();
    const List<MeanwhileTriggerEvent>& OnArrivalTriggerEvents() const { return OnArriveTriggerEvents; }

private:
    List<Ref<Object>> NASObjectsToEnable_, NASObjectsToDisable_;               // objects that join or leave the room at this stop
    List<MeanwhileTriggerEvent> OnArriveTriggerEvents;
    DESCRIBED(MeanwhilePoint);
};

// Moves a character to the next MeanwhilePoint after each turn. The camera is then placed at the point that the character has just left.
class MeanwhilePath : public VelmoSingleton<MeanwhilePath> {
public:
    void ProgressMeanwhile();
    const List<Ref<MeanwhilePoint>>& MeanwhilePoints() const { return MeanwhilePoints_; }

private:
    void Started() override;
    List<Ref<MeanwhilePoint>> MeanwhilePoints_;
    List<Ref<Object>> ObjectGroup_;        // only the first object moves along the path
    Ref<Object> Camera_;
    int mCurrentLevel = 0;
    DESCRIBED(MeanwhilePath);
};

// Objects that are in the room during a certain turn: those of the first container from the start, those of the second one after the first
// turn, and so on. The last container stays.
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

// Where the story takes place at the moment: in the room, or elsewhere. The room's template defines what happens when a location is
// activated, for example a change of the camera:
//   <object name="There"><MeanwhileLocation Activation="NASCameraController.SetMeanwhileCamera(1)"/></object>
using MeanwhileEvent = Event<Ref<Object>>;                     // called with the location's own object
class MeanwhileLocation : public Component {
public:
    void ActivateLocation() { Activation_(Ref<Object>(&object())); }
    void DeactivateLocation() { Deactivation_(Ref<Object>(&object())); }

private:
    MeanwhileEvent Activation_, Deactivation_;
    DESCRIBED(MeanwhileLocation);
};
// Must be on a parent object of the locations. At the start, the first location is active.
class MeanwhileController : public VelmoSingleton<MeanwhileController> {
public:
    void SetLocation(int locationNumber);
    void Reset() { SetLocation(0); }

private:
    void Created() override;
    std::vector<Ref<MeanwhileLocation>> mMeanwhileLocations;
    Ref<MeanwhileLocation> mActiveMeanwhile;
    DESCRIBED(MeanwhileController);
};

// After each turn, moves MeanwhilePath and MeanwhileObjectManager on by one step, and activates the second MeanwhileLocation for a moment.
class MeanwhileTurns : public Component {
private:
    void Started() override;
    void OnMeanwhileTrigger() { ++mTurns; }
    void OnRoomShown();
    Routine ShowOtherLocation();
    int mTurns = 0, mShownTurns = 0;
    DESCRIBED(MeanwhileTurns);
};

}
