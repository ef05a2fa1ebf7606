#include "engine/core/Object.h"
#include "engine/core/Log.h"
#include "engine/core/Template.h"
#include "engine/core/World.h"
#include <algorithm>

namespace engine {

Object::Object(std::string name) : name(std::move(name)) { transform.mObject = this; }
Object::~Object() = default;

bool Object::isActive() const {
    if (!mScene || mHasEnded) return false;
    for (auto* o = this; o; o = o->mParent) if (!o->mIsOn) return false;
    return true;
}

void Object::setActive(bool isOn) {
    if (mIsOn == isOn) return;
    bool wasActive = isActive();
    mIsOn = isOn;
    if (!wasActive && !isActive()) return;
    if (isOn) World::current().activate(*this); else World::current().deactivate(*this);
}

Ref<Object> Object::parent() const { return mParent; }

void Object::setScene(Scene* scene) {
    mScene = scene;
    for (auto& child : mChildren) child->setScene(scene);
}

std::unique_ptr<Object> Object::release() {
    auto& all = mParent ? mParent->mChildren : mScene->mRoots;
    auto at = std::find_if(all.begin(), all.end(), [&](auto& o) { return o.get() == this; });
    auto taken = std::move(*at);
    all.erase(at);
    return taken;
}

void Object::setParent(Ref<Object> parent, Keep keep) {
    if (mHasEnded) return;
    if (mIsEnding || (parent && parent->mIsEnding))
        return logWarning(name + " keeps its parent, because one of the two objects is being destroyed");
    if (!mParent && !mScene) throw std::logic_error(name + " is a template; instantiate it first");
    for (auto* o = parent.get(); o; o = o->mParent)
        if (o == this) throw std::logic_error(name + " can't become a child of itself or of its descendants");
    if (!parent && !mParent && mScene == &World::current().scenes.active()) return setSiblingIndex(int(mScene->mRoots.size()));

    Vector3 position = transform.worldPosition(), scale = transform.worldScale();
    Quaternion rotation = transform.worldRotation();
    bool wasActive = isActive();

    auto self = release();
    mParent = parent.get();
    auto* scene = parent ? parent->mScene : &World::current().scenes.active();
    (parent ? parent->mChildren : scene->mRoots).push_back(std::move(self));
    if (scene != mScene) setScene(scene);
    transform.changed();

    if (keep == Keep::World) {
        Vector3 parentScale = parent ? parent->transform.worldScale() : Vector3{1, 1, 1};
        auto ratio = [](float whole, float by) { return by == 0 ? 0 : whole / by; };
        transform.setScale({ratio(scale.x, parentScale.x), ratio(scale.y, parentScale.y), ratio(scale.z, parentScale.z)});
        transform.setWorldRotation(rotation);
        transform.setWorldPosition(position);
    }
    auto& world = World::current();
    world.orderChanged();
    if (isActive() && !wasActive) world.activate(*this);
    if (!isActive() && wasActive) world.deactivate(*this);
}

void Object::attach(std::unique_ptr<Object> child) {
    if (mScene) throw std::logic_error("attach is for templates; give " + child->name + " a parent with setParent");
    child->mParent = this;
    mChildren.push_back(std::move(child));
}

std::vector<Ref<Object>> Object::children() const {
    std::vector<Ref<Object>> all;
    all.reserve(mChildren.size());
    for (auto& child : mChildren) all.push_back(child.get());
    return all;
}

int Object::siblingIndex() const {
    if (!mParent && !mScene) return 0;
    auto& all = mParent ? mParent->mChildren : mScene->mRoots;
    return int(std::find_if(all.begin(), all.end(), [&](auto& o) { return o.get() == this; }) - all.begin());
}

void Object::setSiblingIndex(int index) {
    if (!mParent && !mScene) return;
    auto self = release();
    auto& all = mParent ? mParent->mChildren : mScene->mRoots;
    all.insert(all.begin() + std::clamp(index, 0, int(all.size())), std::move(self));
    World::current().orderChanged();
}

Ref<Object> Object::find(std::string_view path) const { return findIn(mChildren, path); }

Ref<Object> Object::findIn(const std::vector<std::unique_ptr<Object>>& all, std::string_view path) {
    auto slash = std::min(path.find('/'), path.size());
    for (auto& object : all) {
        if (object->name != path.substr(0, slash)) continue;
        return slash == path.size() ? Ref<Object>(object.get()) : object->find(path.substr(slash + 1));
    }
    return nullptr;
}

std::string Object::path() const {
    std::string path = name;
    for (auto* o = mParent; o; o = o->mParent) path = o->name + "/" + path;
    return mScene ? mScene->name + ": " + path : path;
}

Component& Object::add(std::unique_ptr<Component> component) {
    auto& added = *component;
    added.mObject = this;
    mComponents.push_back(std::move(component));
    if (mScene) {
        World::current().orderChanged();
        if (isActive()) World::current().enable(added);
    }
    return added;
}

bool Object::isDoomed() const {
    for (auto* o = this; o; o = o->mParent) if (o->mIsDoomed || o->mHasEnded) return true;
    return false;
}

void Object::destroy(float delaySeconds) {
    if (mHasEnded) return;
    if (!mScene) throw std::logic_error(name + " is a template, which can't be destroyed");
    auto& world = World::current();
    if (delaySeconds <= 0) {
        mIsDoomed = true;
        world.orderChanged();
    }
    world.mDoomed.push_back({this, nullptr, delaySeconds <= 0 ? 0 : host().clock.now() + double(delaySeconds)});
}

void Object::destroyNow() {
    if (mHasEnded || !mScene) return;
    auto& world = World::current();
    world.end(*this);
    world.freeAtEndOfFrame(release());
}

namespace {
Ref<Object> instantiateBelow(Ref<Object> original, Object* parent) {
    if (!original) throw GoneError("instantiate() got no object. Is the template missing?");
    auto copy = copyObject(*original);
    return parent ? &World::current().adopt(*parent, std::move(copy)) : &World::current().adopt(std::move(copy));
}
}

Ref<Object> instantiate(Ref<Object> original) { return instantiateBelow(original, nullptr); }
Ref<Object> instantiate(Ref<Object> original, Ref<Object> parent) { return instantiateBelow(original, parent.get()); }

}
