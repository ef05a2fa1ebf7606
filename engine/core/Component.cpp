#include "engine/core/Component.h"
#include "engine/core/Routines.h"
#include "engine/core/World.h"

namespace engine {

Object& Component::object() const {
    if (!mObject) throw GoneError("this " + className(typeid(*this)) + " isn't part of an object yet");
    return *mObject;
}

Transform& Component::transform() const { return object().transform; }
World& Component::world() const { return World::current(); }
Clock& Component::clock() const { return host().clock; }

bool Component::isActive() const { return mIsEnabled && !mHasEnded && mObject && mObject->isActive(); }

void Component::setEnabled(bool isEnabled) {
    if (mIsEnabled == isEnabled) return;
    mIsEnabled = isEnabled;
    if (!mObject || !mObject->isActive()) return;
    if (isEnabled) world().enable(*this); else world().disable(*this);
}

void Component::destroy() { world().mDoomed.push_back({nullptr, this, 0}); }
void Component::destroyNow() { if (!mHasEnded && mObject && mObject->scene()) world().remove(*this); }

Ref<Run> Component::start(Routine routine) { return world().mRoutines->start(*this, std::move(routine)); }
void Component::stop(Ref<Run> run) { if (run) run->stop(); }
void Component::stopRoutines() { if (auto* w = World::find()) w->mRoutines->stopAll(*this); }

// These two functions only run if the class doesn't override them. They tell the world not to call them again.
void Component::Step(float) { mWantsStep = false; }
void Component::LateStep(float) { mWantsLateStep = false; }

}
