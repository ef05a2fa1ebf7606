#include "engine/core/World.h"
#include "engine/core/Routines.h"
#include "engine/core/Template.h"
#include "engine/core/Type.h"
#include <algorithm>
#include <stdexcept>

namespace engine {
namespace {

World* newest = nullptr;

using Components = std::vector<Ref<Component>>;

// Adds the components of the object to the list `to`, then those of its children, depth first.
void collect(const Object& object, Find which, Components& to) {
    if (which == Find::Active && !object.isSwitchedOn()) return;
    for (auto& c : object.components()) to.push_back(c.get());
    for (std::size_t i = 0; i < object.childCount(); ++i) collect(object.child(i), which, to);
}

Components componentsOf(const Scenes& scenes, Find which) {
    Components all;
    for (auto* scene : scenes.loaded()) for (auto& root : scene->roots()) collect(*root, which, all);
    return all;
}

std::string nameOf(const Component& c, const char* step) { return className(typeid(c)) + " of " + c.object().path() + ", " + step; }

// Calls a function of a component. If it throws, logs the exception with the component's name. The name is only built then, because that
// takes longer than most calls.
template<class F> void call(Component& c, const char* step, F&& f) {
    try {
        f();
    } catch (...) {
        logException(nameOf(c, step));
    }
}

}

World::World(Host given) : host(std::move(given)), mRoutines(std::make_unique<Routines>()), mOlder(newest) {
    allTypes();                                // checks all types: throws if two component classes have the same name
    newest = this;
}

World::~World() {
    for (auto& c : componentsOf(scenes, Find::All)) if (c) disable(*c);
    for (auto* scene : scenes.loaded()) for (std::size_t i = 0; i < scene->mRoots.size(); ++i) end(*scene->mRoots[i]);
    scenes.mScenes.clear();
    mDeadObjects.clear();
    mDeadComponents.clear();
    mRoutines->sweep();
    while (!mParts.empty()) {
        auto last = std::move(mParts.back());
        mParts.pop_back();                     // before `last` is destroyed, because it may still create other parts, such as Background
    }
    forgetTemplates();
    newest = mOlder;
}

World* World::find() { return newest; }

World& World::current() {
    if (!newest) throw std::logic_error("no world is running");
    return *newest;
}

void World::at(Phase phase, std::function<void(float)> callback) { mCallbacks[std::size_t(phase)].push_back(std::move(callback)); }

void World::runCallbacks(Phase phase, float seconds) {
    mPhase = phase;
    auto& callbacks = mCallbacks[std::size_t(phase)];
    for (std::size_t i = 0; i < callbacks.size(); ++i) guarded("callback of a frame", [&] { callbacks[i](seconds); });
}

void World::step(float movedSeconds, float realSeconds) {
    if (mPhase) throw std::logic_error("step() can't be called during a frame");
    host.clock.step(movedSeconds, realSeconds);
    float seconds = host.clock.frameSeconds();

    runCallbacks(Phase::Input, seconds);
    runCallbacks(Phase::SceneOperations, seconds);
    scenes.run();
    runCallbacks(Phase::Starts, seconds);
    runStarts();
    runCallbacks(Phase::Steps, seconds);
    runSteps(mToStep, "Step", &Component::Step, &Component::mWantsStep, seconds);
    runCallbacks(Phase::Routines, seconds);
    mRoutines->runDue();
    runCallbacks(Phase::Tweens, seconds);
    runCallbacks(Phase::Animators, seconds);
    runCallbacks(Phase::LateSteps, seconds);
    runSteps(mToLateStep, "LateStep", &Component::LateStep, &Component::mWantsLateStep, seconds);
    runCallbacks(Phase::Layout, seconds);
    runCallbacks(Phase::Drawing, seconds);
    runCallbacks(Phase::EndOfFrame, seconds);
    mRoutines->runEndOfFrame();
    runCallbacks(Phase::Destruction, seconds);
    runDestruction();
    mPhase.reset();

    mRoutines->sweep();
    mDeadObjects.clear();
    mDeadComponents.clear();
}

// ---- adding and ending objects and components

Object& World::adopt(std::unique_ptr<Object> object) {
    auto& added = scenes.active().add(std::move(object));
    activate(added);
    return added;
}

Object& World::adopt(Object& parent, std::unique_ptr<Object> object) {
    auto& added = *object;
    added.mParent = &parent;
    parent.mChildren.push_back(std::move(object));
    added.setScene(parent.mScene);
    added.transform.changed();
    activate(added);
    return added;
}

void World::activate(Object& top) {
    orderChanged();
    if (!top.isActive()) return;
    Components all;
    collect(top, Find::Active, all);
    for (auto& c : all) if (c && c->mObject->isActive()) enable(*c);
}

void World::enable(Component& c) {
    Ref<Component> self = &c;
    if (!c.mWasCreated) {
        c.mWasCreated = true;
        call(c, "Created", [&] { c.Created(); });
    }
    if (!self || !c.isActive() || c.mIsRunning) return;
    c.mIsRunning = true;
    orderChanged();
    if (!c.mWasStarted) mToStart.push_back(self);
    call(c, "Enabled", [&] { c.Enabled(); });
}

void World::disable(Component& c) {
    if (!c.mIsRunning) return;
    c.mIsRunning = false;
    orderChanged();
    call(c, "Disabled", [&] { c.Disabled(); });
}

void World::deactivate(Object& top) {
    Components all;
    collect(top, Find::All, all);
    for (auto& c : all) {
        if (!c || c->mObject->isActive()) continue;
        disable(*c);
        if (c) mRoutines->stopAll(*c);
    }
}

void World::end(Component& c) {
    if (c.mHasEnded) return;
    disable(c);
    c.mHasEnded = true;
    call(c, "Destroyed", [&] { c.Destroyed(); });
    mRoutines->stopAll(c);
    c.endReferences();
    mRoutines->componentEnded(c);
}

void World::remove(Component& component) {
    end(component);
    auto& siblings = component.mObject->mComponents;
    auto at = std::find_if(siblings.begin(), siblings.end(), [&](auto& c) { return c.get() == &component; });
    freeAtEndOfFrame(std::move(*at));
    siblings.erase(at);
    orderChanged();
}

void World::end(Object& top) {
    if (top.mHasEnded) return;
    std::vector<Object*> objects;
    top.visit(Find::All, [&](const Object& o) { objects.push_back(const_cast<Object*>(&o)); return false; });
    for (auto* o : objects) o->mIsEnding = true;
    Components all;
    collect(top, Find::All, all);
    for (auto& c : all) if (c) disable(*c);
    for (auto& c : all) if (c) end(*c);
    for (auto* o : objects) {
        if (o->mHasEnded) continue;
        o->mHasEnded = true;
        o->endReferences();
    }
    orderChanged();
}

void World::freeAtEndOfFrame(std::unique_ptr<Object> object) { mDeadObjects.push_back(std::move(object)); }
void World::freeAtEndOfFrame(std::unique_ptr<Component> component) { mDeadComponents.push_back(std::move(component)); }

// ---- the phases of a frame

// Calls Started on new components. If these create more components, the next round starts them, and thus before their first step.
void World::runStarts() {
    for (int round = 0; round < 100 && !mToStart.empty(); ++round) {
        auto batch = std::exchange(mToStart, {});
        for (auto& c : batch) {
            if (!c || c->mWasStarted || !c->isActive()) continue;
            c->mWasStarted = true;
            call(*c, "Started", [&] { c->Started(); });
        }
    }
}

void World::refreshOrder() {
    if (!mIsOrderStale) return;
    mIsOrderStale = false;
    mToStep.clear();
    mToLateStep.clear();
    for (auto& c : componentsOf(scenes, Find::Active)) {
        if (!c || !c->mIsRunning) continue;
        if (c->mWantsStep) mToStep.push_back(c);
        if (c->mWantsLateStep) mToLateStep.push_back(c);
    }
}

// Calls Step or LateStep on all components of a list. `isWanted` becomes false if a class doesn't override that function.
void World::runSteps(const Components& listed, const char* name, void (Component::*step)(float), bool Component::*isWanted, float seconds) {
    refreshOrder();
    for (auto& c : Components(listed)) {
        if (!c || !c->mWasStarted || !c->isActive()) continue;
        call(*c, name, [&] { ((*c).*step)(seconds); });
        if (c && !((*c).*isWanted)) mIsOrderStale = true;
    }
}

// Destroys the objects and components whose time has come. If a component destroys more objects in Destroyed, these end in the same frame.
void World::runDestruction() {
    double now = host.clock.now();
    for (std::size_t i = 0; i < mDoomed.size(); ++i) {
        auto doomed = mDoomed[i];
        if (doomed.due > now) continue;
        if (auto* object = doomed.object.get()) {
            end(*object);
            freeAtEndOfFrame(object->release());
        } else if (auto* component = doomed.component.get()) {
            remove(*component);
        }
    }
    std::erase_if(mDoomed, [now](auto& d) { return d.due <= now || !d.object; });
}

// ---- pausing and quitting

void World::pause(bool isPaused) {
    if (mIsPaused == isPaused) return;
    mIsPaused = isPaused;
    for (auto& c : componentsOf(scenes, Find::Active)) if (c && c->mIsRunning) call(*c, "Paused", [&] { c->Paused(isPaused); });
    OnPause(isPaused);
}

void World::quit() {
    if (mIsQuitting) return;
    pause(true);
    mIsQuitting = true;
    for (auto& c : componentsOf(scenes, Find::Active)) if (c && c->mIsRunning) call(*c, "Quitting", [&] { c->Quitting(); });
}

}
