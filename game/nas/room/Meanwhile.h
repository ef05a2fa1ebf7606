// What goes on elsewhere while an event is played: it moves on with the turns, and the event's scene shows it. Each part can stand
// alone; a scene's own listeners may call the steps, too, with constants. A step beyond the last place changes nothing.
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

class MeanwhilePoint : public Component {  // a stop on the way
public:
    void ActivatePoint();
    const List<MeanwhileTriggerEvent>& OnArrivalTriggerEvents() const { return OnArriveTriggerEvents; }

private:
    List<Ref<Object>> NASObjectsToEnable_, NASObjectsToDisable_;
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

// Tells all of it when a turn of the event is over.
class MeanwhileTurns : public Component {
private:
    void Started() override;
    void OnMeanwhileTrigger();
    int mTurns = 0;
    DESCRIBED(MeanwhileTurns);
};

class MeanwhileLocation : public Component {
public:
    Event<Ref<Object>> Activation_, Deactivation_;             // with its own object
    void ActivateLocation() { Activation_(&object()); }
    void DeactivateLocation() { Deactivation_(&object()); }
    DESCRIBED(MeanwhileLocation);
};

class MeanwhileController : public VelmoSingleton<MeanwhileController> {       // one of the locations below it is on, at first the first
public:
    void SetLocation(int locationNumber);
    void Reset();

private:
    void Created() override;
    std::vector<Ref<MeanwhileLocation>> mMeanwhileLocations;
    Ref<MeanwhileLocation> mActiveMeanwhile;
    DESCRIBED(MeanwhileController);
};

class MeanwhileObjectContainer : public Component {
public:
    void Activate() { object().setActive(true); }
    void Deactivate() { object().setActive(false); }
    DESCRIBED(MeanwhileObjectContainer);
};

class MeanwhileObjectManager : public VelmoSingleton<MeanwhileObjectManager> {
public:
    void SetMeanwhileLevel(int level);     // shows this level's things in place of those of the level before

private:
    List<Ref<MeanwhileObjectContainer>> MeanwhileObjectContainers_ = EMPTY;
    DESCRIBED(MeanwhileObjectManager);
};

class MeanwhileProgressIcon : public Component {               // on an image, which is there once it is activated
public:
    void Activate() { mTarget = 1; }
    void Deactivate() { mTarget = 0; }

private:
    void Started() override;
    void Step(float seconds) override;
    float mTarget = 0, mShown = 0;
    DESCRIBED(MeanwhileProgressIcon);
};

}
