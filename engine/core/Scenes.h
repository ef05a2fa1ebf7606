// Scenes load and unload by name, beside each other, and never inside the call that asks.
#pragma once
#include "engine/core/Event.h"
#include "engine/core/Object.h"
#include "engine/core/Routine.h"
#include <deque>
#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace engine {

class Scene {
public:
    explicit Scene(std::string name) : name(std::move(name)) {}
    const std::string name;
    std::vector<Ref<Object>> roots() const;
    Ref<Object> find(std::string_view path) const;             // "City/Lamp"
    Object& add(std::unique_ptr<Object>);                      // as its last root; components are not created by this

private:
    friend class Object;
    friend class Scenes;
    friend class World;
    std::vector<std::unique_ptr<Object>> mRoots;
    bool mIsLoaded = false;
};

// A load or unload that was asked for. A routine can await it, which answers whether it worked:
//   bool loaded = co_await scenes().load("12_UI");
class SceneOperation {
public:
    bool isDone() const { return mState->isDone; }
    bool hasFailed() const { return mState->hasFailed; }
    const std::string& name() const { return mState->name; }
    void whenDone(Action);                                     // at once when it is done already

    bool await_ready() const noexcept { return mState->isDone; }
    void await_suspend(Routine::Handle) noexcept;
    bool await_resume() const noexcept { return !mState->hasFailed; }

private:
    friend class Scenes;
    struct State {
        std::string name;
        bool isLoad = true, isDone = false, hasFailed = false;
        std::vector<Ref<Run>> waiting;
        std::vector<Action> actions;
    };
    std::shared_ptr<State> mState = std::make_shared<State>();
};

class Scenes {
public:
    // Operations on one name run in the order in which they were asked. Who waits for a load goes on after the scene's
    // creations and before its starts. An unknown scene ends its operation with an error.
    SceneOperation load(std::string name);
    SceneOperation unload(std::string name);                   // the oldest one of this name; none loaded: nothing to do

    bool isLoaded(std::string_view name) const;
    bool canLoad(std::string_view name) const;                 // there is a scene of this name
    Ref<Object> find(std::string_view name) const;             // the first object of this name in any scene
    std::vector<Scene*> loaded() const;

    // Objects without a parent belong to the active scene. When it goes, the first loaded one is active.
    Scene& active();
    bool setActive(std::string_view name);                     // false when it isn't loaded

    // Where scenes come from: fills one in, or answers false for an unknown name. Throws on a damaged one.
    struct Source {
        virtual ~Source() = default;
        virtual bool knows(std::string_view name) const = 0;
        virtual void fill(Scene&) const = 0;
    };
    void setSource(std::shared_ptr<Source> source) { mSource = std::move(source); }

private:
    friend class World;
    using Operation = std::shared_ptr<SceneOperation::State>;
    void run();
    bool runLoad(const std::string& name);
    void runUnload(const std::string& name);
    void finish(SceneOperation::State&);
    Scene* first(std::string_view name) const;

    std::shared_ptr<Source> mSource;
    std::vector<std::unique_ptr<Scene>> mScenes;
    std::deque<Operation> mOperations;
    Scene* mActive = nullptr;
};

Scenes& scenes();

}
