// The base of everything that stands in an object. Derived classes override the steps they need, privately:
//
//   Created    once, when the object first is active in the hierarchy; inside the call that loads or instantiates it
//   Enabled    whenever it becomes active, Disabled whenever it stops
//   Started    once, before its first Step, when everything that came with it was created
//   Step       every frame; LateStep after all steps, routines, tweens and animators
//   Destroyed  at the end, also of what never was active: set-up may have come all the same
//
// Set-up may come before Created: a hidden screen is filled before it is ever shown. So Created overwrites nothing.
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

    Object& object() const;                      // throws while it stands in none
    Transform& transform() const;
    World& world() const;
    Clock& clock() const;

    bool isEnabled() const { return mIsEnabled; }            // its own switch
    void setEnabled(bool);
    bool isActive() const;                                   // enabled, and the object active in the hierarchy
    void destroy();                                          // this component alone, at the end of the frame
    void destroyNow();                                       // its last steps run inside this call; rarely needed

    Ref<Run> start(Routine);                     // runs it up to its first wait; it ends with this component
    void stop(Ref<Run>);                         // nothing when it has ended already
    void stopRoutines();                         // all that this component started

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
    virtual void Paused(bool isPaused) { (void)isPaused; }   // the application went to the background, or came back
    virtual void Quitting() {}

    Object* mObject = nullptr;
    bool mIsEnabled = true;
    bool mWasCreated = false, mIsRunning = false, mWasStarted = false, mHasEnded = false;
    bool mWantsStep = true, mWantsLateStep = true;           // until the base's own Step is called
};

}
