// Everything that runs: scenes, routines and the frame. One at a time; the newest counts.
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

// A frame, in this order. Parts of the engine take their turn with World::at.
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

    void step(float seconds) { step(seconds, seconds); }   // one frame, with or without a picture
    void step(float seconds, float realSeconds);           // one that took longer than it shall move things
    long frame() const { return host.clock.frame(); }
    void at(Phase, std::function<void(float seconds)>);        // each frame, in the order asked

    // What there is one of in each world: its screen, its sounds. Made when it is first asked for, ends after the scenes.
    template<class T> T& part() {
        for (auto& p : mParts) if (*p.id == typeid(T)) return *static_cast<T*>(p.part.get());
        auto made = std::make_shared<T>(*this);
        mParts.push_back({&typeid(T), made});
        return *made;
    }

    void pause(bool isPaused);                 // tells all components, once for each change
    Event<bool> OnPause;                       // for what is no component
    void quit();                               // pauses, tells all components, and asks the program to end
    bool isQuitting() const { return mIsQuitting; }

    // Every active component of a class or interface, in hierarchy order.
    template<class T> std::vector<Ref<T>> findAll() const {
        std::vector<Ref<T>> all;
        for (auto* scene : scenes.loaded())
            for (auto& root : scene->roots()) for (auto& found : root->template findAllBelow<T>()) all.push_back(found);
        return all;
    }

    // Takes an object that is in no scene yet, and creates its components.
    Object& adopt(std::unique_ptr<Object>);                    // a root of the active scene
    Object& adopt(Object& parent, std::unique_ptr<Object>);    // the parent's last child

    long hierarchyVersion() const { return mHierarchyVersion; }    // grows when objects or components come, go, move or switch

    bool isBeforeEndOfFrame() const { return mPhase && *mPhase < Phase::EndOfFrame; }

    static World& current();                   // throws when there is none
    static World* find();

private:
    friend class Component;
    friend class Object;
    friend class Scenes;
    friend class SceneOperation;

    void wake(Object&);                        // creates and enables what is active there, in order
    void rest(Object&);                        // disables what ran there, and ends its routines
    void enable(Component&);
    void disable(Component&);
    void end(Object&);                         // the last steps of all below it
    void end(Component&);
    void remove(Component&);                   // ends it and takes it out of its object
    void bury(std::unique_ptr<Object>);        // freed at the end of the frame
    void bury(std::unique_ptr<Component>);
    void orderChanged() { mIsOrderStale = true; ++mHierarchyVersion; }
    void runStarts();
    void runSteps(float seconds);
    void runLateSteps(float seconds);
    void runDestruction();
    void refreshOrder();
    void turn(Phase, float seconds);

    std::unique_ptr<Routines> mRoutines;
    std::array<std::vector<std::function<void(float)>>, 12> mTurns;
    struct Part { const std::type_info* id; std::shared_ptr<void> part; };
    std::vector<Part> mParts;
    std::vector<Ref<Component>> mToStart, mToStep, mToLateStep;
    struct Doomed { Ref<Object> object; Ref<Component> component; double due; };      // due in game time
    std::vector<Doomed> mDoomed;
    std::vector<std::unique_ptr<Object>> mDeadObjects;
    std::vector<std::unique_ptr<Component>> mDeadComponents;
    std::optional<Phase> mPhase;                               // none between frames
    long mHierarchyVersion = 0;
    bool mIsOrderStale = true, mIsPaused = false, mIsQuitting = false;
    World* mOlder = nullptr;
};

}
