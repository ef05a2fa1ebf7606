#include "engine/core/Scenes.h"
#include "engine/core/Routines.h"
#include "engine/core/World.h"
#include <algorithm>

namespace engine {

Scenes& scenes() { return World::current().scenes; }

// ---- Scene: a loaded scene

std::vector<Ref<Object>> Scene::roots() const {
    std::vector<Ref<Object>> all;
    for (auto& root : mRoots) all.push_back(root.get());
    return all;
}

Ref<Object> Scene::find(std::string_view path) const { return Object::findIn(mRoots, path); }

Object& Scene::add(std::unique_ptr<Object> object) {
    auto& added = *object;
    mRoots.push_back(std::move(object));
    added.setScene(this);
    return added;
}

// ---- SceneOperation: loading or unloading a scene

void SceneOperation::whenDone(Action action) {
    if (mState->isDone) action(); else mState->actions.push_back(std::move(action));
}

void SceneOperation::await_suspend(Routine::Handle waiter) noexcept {
    auto& run = *waiter.promise().run;
    run.mWaitsFor = Run::For::Scene;
    run.mScene = mState.get();
    mState->waiting.push_back(&run);
}

// ---- Scenes: all loaded scenes

SceneOperation Scenes::load(std::string name) {
    SceneOperation operation;
    operation.mState->name = std::move(name);
    mOperations.push_back(operation.mState);
    return operation;
}

SceneOperation Scenes::unload(std::string name) {
    auto operation = load(std::move(name));
    operation.mState->isLoad = false;
    return operation;
}

// Runs the operations that were requested. Those that are requested during this call wait for the next frame.
void Scenes::run() {
    for (auto left = mOperations.size(); left > 0; --left) {
        auto operation = mOperations.front();
        mOperations.pop_front();
        if (operation->isLoad) operation->hasFailed = !runLoad(operation->name); else runUnload(operation->name);
        finish(*operation);
    }
}

bool Scenes::runLoad(const std::string& name) {
    if (!canLoad(name)) {
        logError("there is no scene " + name);
        return false;
    }
    auto scene = std::make_unique<Scene>(name);
    if (!guarded("scene " + name, [&] { mSource->fill(*scene); })) return false;

    auto& added = *scene;
    mScenes.push_back(std::move(scene));
    added.mIsLoaded = true;
    if (!mActive) mActive = &added;
    for (auto& root : added.roots()) if (root) World::current().activate(*root);
    return true;
}

void Scenes::runUnload(const std::string& name) {
    auto* scene = first(name);
    if (!scene) return;
    scene->mIsLoaded = false;
    if (mActive == scene) {
        auto other = std::find_if(mScenes.begin(), mScenes.end(), [&](auto& s) { return s->mIsLoaded; });
        mActive = other == mScenes.end() ? nullptr : other->get();
    }
    auto& world = World::current();
    while (!scene->mRoots.empty()) {
        auto& root = *scene->mRoots.front();
        world.end(root);
        world.freeAtEndOfFrame(root.release());
    }
    std::erase_if(mScenes, [&](auto& s) { return s.get() == scene; });
}

void Scenes::finish(SceneOperation::State& operation) {
    operation.isDone = true;
    for (auto& action : std::exchange(operation.actions, {})) guarded("callback after scene " + operation.name, [&] { action(); });
    for (auto& run : std::exchange(operation.waiting, {})) {
        // A routine may no longer wait for this scene: if the component whose function awaited it was destroyed, the routine has continued
        // without that function. Then it isn't resumed here.
        bool stillWaits = run && run->mWaitsFor == Run::For::Scene && run->mScene == &operation;
        if (stillWaits) World::current().mRoutines->resume(*run);
    }
}

Scene* Scenes::first(std::string_view name) const {
    for (auto& scene : mScenes) if (scene->mIsLoaded && scene->name == name) return scene.get();
    return nullptr;
}

bool Scenes::isLoaded(std::string_view name) const { return first(name); }
bool Scenes::canLoad(std::string_view name) const { return mSource && mSource->knows(name); }

std::vector<Scene*> Scenes::loaded() const {
    std::vector<Scene*> all;
    for (auto& scene : mScenes) if (scene->mIsLoaded) all.push_back(scene.get());
    return all;
}

Ref<Object> Scenes::find(std::string_view name) const {
    for (auto* scene : loaded()) {
        for (auto& root : scene->mRoots) {
            Object* found = nullptr;
            root->visit(Find::All, [&](const Object& o) { return o.name == name && (found = const_cast<Object*>(&o)); });
            if (found) return found;
        }
    }
    return nullptr;
}

// Returns the active scene. If no scene is loaded, as in small tests, creates one without a name.
Scene& Scenes::active() {
    if (!mActive) {
        mScenes.push_back(std::make_unique<Scene>(""));
        mActive = mScenes.back().get();
        mActive->mIsLoaded = true;
    }
    return *mActive;
}

bool Scenes::setActive(std::string_view name) {
    auto* scene = first(name);
    if (scene) mActive = scene;
    return scene;
}

}
