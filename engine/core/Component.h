// The base class of everything that can be added to an object. Derived classes override those of the following functions that they need:
//
//   Created    once, as soon as the component is part of an active object; in a new object, before instantiate() returns
//   Enabled    each time the component becomes active
//   Disabled   each time the component becomes inactive
//   Started    once, before the first Step, after Created was called on all components that became active together
//   Step       in each frame while the component is active
//   LateStep   like Step, but after all steps, routines, tweens and animators
//   Destroyed  once, when the component is destroyed; even if it was never active, because other code may have set its members
//
// Other code may set members of a component before Created is called: for example, a hidden screen is filled before it is shown. So Created
// must not reset members.
#pragma once
#include "engine/core/Ref.h"
#include "engine/core/Type.h"

namespace engine {

class Clock;
class Object;
class Routine;
class Run;
class Transform;
class World;

class Component : public Target {
public:
    Component() = default;
    Component(const Component&) = delete;
    Component& operator=(const Component&) = delete;

    Object& object() const;                      // throws if the component isn't part of an object yet
    Transform& transform() const;
    World& world() const;
    Clock& clock() const;

    bool isEnabled() const { return mIsEnabled; }            // the value that setEnabled() has set, even if the object is inactive
    void setEnabled(bool);
    bool isActive() const;                                   // true if the component is enabled and its object is active
    void destroy();                                          // removes only this component, at the end of the frame
    void destroyNow();                                       // calls Disabled and Destroyed immediately; rarely needed

    // Starts a routine, which immediately runs up to its first wait. It is stopped when this component is destroyed, or when the object
    // becomes inactive.
    Ref<Run> start(Routine);
    void stop(Ref<Run>);                         // does nothing if the routine has already ended
    void stopRoutines();                         // stops all routines that this component started

private:
    friend class Object;
    friend class World;
    friend class Routines;
    virtual void Created() {}
    virtual void Enabled() {}
    virtual void Started() {}
    virtual void Step(float seconds);
    virtual void LateStep(float seconds);
    virtual void Disabled() {}
    virtual void Destroyed() {}
    virtual void Paused(bool isPaused) { (void)isPaused; }   // true: the game goes to the background, or ends; false: it comes back
    virtual void Quitting() {}

    Object* mObject = nullptr;
    bool mIsEnabled = true;
    bool mWasCreated = false, mIsRunning = false, mWasStarted = false, mHasEnded = false;
    bool mWantsStep = true, mWantsLateStep = true;           // false: the class doesn't override this function, so it isn't called
};

}
