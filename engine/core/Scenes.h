// Loads and unloads scenes by name. Several scenes can be loaded at the same time. load() and unload() only queue an operation, which runs
// in the next SceneOperations phase of a frame.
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
    Ref<Object> find(std::string_view path) const;             // finds an object by its path: "City/Lamp"
    Object& add(std::unique_ptr<Object>);                      // adds the object as the last root; doesn't call Created

private:
    friend class Object;
    friend class Scenes;
    friend class World;
    std::vector<std::unique_ptr<Object>> mRoots;
    bool mIsLoaded = false;
};

// A load or unload that was requested. A routine can await it, and gets false if it failed:
//   bool loaded = co_await scenes().load("12_UI");
class SceneOperation {
public:
    bool isDone() const { return mState->isDone; }
    bool hasFailed() const { return mState->hasFailed; }
    const std::string& name() const { return mState->name; }
    void whenDone(Action); // calls the action when the operation is done, or immediately if it is done already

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
    // Operations run in the order in which they were requested. Routines that await a load resume after Created was called on the
    // components of the scene's active objects, and before Started. Loading an unknown scene logs an error and fails.
    SceneOperation load(std::string name);
    SceneOperation unload(std::string name);                   // unloads the oldest scene of this name; does nothing if there is none

    bool isLoaded(std::string_view name) const;
    bool canLoad(std::string_view name) const;                 // true if there is a scene of this name, loaded or not
    Ref<Object> find(std::string_view name) const;             // the first object of this name in the loaded scenes
    std::vector<Scene*> loaded() const;

    // New objects without a parent are added to the active scene. If the active scene is unloaded, the first loaded scene becomes active.
    Scene& active();
    bool setActive(std::string_view name);                     // false if no scene of this name is loaded

    // Finds and reads the files of scenes. fill() throws if a file is damaged.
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
