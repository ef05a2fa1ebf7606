// The running game: scenes, routines and frames. If there are several worlds, the newest is the current one.
#pragma once
#include "engine/core/Host.h"
#include "engine/core/Scenes.h"
#include <array>
#include <functional>
#include <memory>
#include <optional>
#include <typeinfo>
#include <vector>

namespace engine {

class Routines;

// The phases of a frame, in this order. Other parts of the engine add callbacks to them with World::at.
enum class Phase {
    Input,
    SceneOperations,
    Starts,
    Steps,
    Routines,
    Tweens,
    Animators,
    LateSteps,
    Layout,
    Drawing,
    EndOfFrame,
    Destruction
};

class World {
public:
    explicit World(Host);
    ~World();
    World(const World&) = delete;

    Host host;
    Scenes scenes;

    void step(float seconds) { step(seconds, seconds); }   // runs one frame; also works without a window
    // Runs one frame. `realSeconds` is the time that it really took. `seconds` can be less, so that nothing moves too far in a slow frame.
    void step(float seconds, float realSeconds);
    long frame() const { return host.clock.frame(); }
    void at(Phase, std::function<void(float seconds)>);        // calls the function at the start of this phase in each frame

    // Returns the world's only instance of T, such as its screen or its mixer. It is created at the first call, and destroyed after the
    // scenes.
    template<class T> T& part() {
        for (auto& p : mParts) if (*p.id == typeid(T)) return *static_cast<T*>(p.part.get());
        auto made = std::make_shared<T>(*this);
        mParts.push_back({&typeid(T), made});
        return *made;
    }

    void pause(bool isPaused);                 // calls Paused on all active components, if `isPaused` has changed
    Event<bool> OnPause;                       // true: the game is paused, false: it continues; components override Paused instead
    void quit();                               // pauses, calls Quitting on all active components; the program ends after this frame
    bool isQuitting() const { return mIsQuitting; }

    // Returns all components of a class or interface on active objects, in hierarchy order. Disabled components are included.
    template<class T> std::vector<Ref<T>> findAll() const {
        std::vector<Ref<T>> all;
        for (auto* scene : scenes.loaded())
            for (auto& root : scene->roots()) for (auto& found : root->template findAllBelow<T>()) all.push_back(found);
        return all;
    }

    // Adds an object that isn't in a scene yet. If it is active, calls Created on its components.
    Object& adopt(std::unique_ptr<Object>);                    // the object becomes a root of the active scene
    Object& adopt(Object& parent, std::unique_ptr<Object>);    // the object becomes the last child of `parent`

    // A number that grows when objects or components are added, removed or moved in the hierarchy. It also grows when components become
    // active or inactive.
    long hierarchyVersion() const { return mHierarchyVersion; }

    bool isBeforeEndOfFrame() const { return mPhase && *mPhase < Phase::EndOfFrame; }

    static World& current();                   // the newest world; throws if there is none
    static World* find();

private:
    friend class Component;
    friend class Object;
    friend class Scenes;
    friend class SceneOperation;

    void activate(Object&); // on this object and its active descendants: calls Created, and Enabled on enabled components
    void deactivate(Object&);                  // calls Disabled on components whose object is inactive, and stops their routines
    void enable(Component&);
    void disable(Component&);
    void end(Object&);                         // calls Disabled and Destroyed on all components of this object and its descendants
    void end(Component&);
    void remove(Component&);                   // ends the component and removes it from its object
    void freeAtEndOfFrame(std::unique_ptr<Object>);
    void freeAtEndOfFrame(std::unique_ptr<Component>);
    void orderChanged() { mIsOrderStale = true; ++mHierarchyVersion; }
    void runStarts();
    void runSteps(const std::vector<Ref<Component>>&, const char* name, void (Component::*step)(float), bool Component::*isWanted,
        float seconds);
    void runDestruction();
    void refreshOrder();
    void runCallbacks(Phase, float seconds);

    std::unique_ptr<Routines> mRoutines;
    std::array<std::vector<std::function<void(float)>>, std::size_t(Phase::Destruction) + 1> mCallbacks;
    struct Part { const std::type_info* id; std::shared_ptr<void> part; };
    std::vector<Part> mParts;
    std::vector<Ref<Component>> mToStart, mToStep, mToLateStep;
    struct Doomed { Ref<Object> object; Ref<Component> component; double due; };      // `due`: game time in seconds
    std::vector<Doomed> mDoomed;
    std::vector<std::unique_ptr<Object>> mDeadObjects;
    std::vector<std::unique_ptr<Component>> mDeadComponents;
    std::optional<Phase> mPhase;                               // the phase that is running; empty between frames
    long mHierarchyVersion = 0;
    bool mIsOrderStale = true, mIsPaused = false, mIsQuitting = false;
    World* mOlder = nullptr;
};

}
