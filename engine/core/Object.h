// A named thing in a scene: a place, components and children.
#pragma once
#include "engine/core/Component.h"
#include "engine/core/Transform.h"
#include <memory>
#include <string>
#include <vector>

namespace engine {

class Scene;

enum class Find { Active, All };       // All: inactive ones too

class Object final : public Target {
public:
    explicit Object(std::string name = "object");
    ~Object() override;

    std::string name;
    std::string tag;
    Transform transform;

    // ---- active: its own switch, and the effective one
    bool isSwitchedOn() const { return mIsOn; }
    bool isActive() const;                                   // it and all above it are switched on, in a scene
    void setActive(bool);

    // ---- the hierarchy
    Ref<Object> parent() const;
    Scene* scene() const { return mScene; }                  // none in a template
    enum class Keep { Local, World };
    void setParent(Ref<Object> parent, Keep = Keep::Local);  // as its last child; none: a root of the active scene
    std::vector<Ref<Object>> children() const;
    std::size_t childCount() const { return mChildren.size(); }
    Object& child(std::size_t i) const { return *mChildren.at(i); }
    int siblingIndex() const;
    void setSiblingIndex(int);                               // beyond the end: last
    Ref<Object> find(std::string_view path) const;           // "Cover/Page": the first child of that name, and so on
    std::string path() const;                                // for messages: "12_UI: Overlay/Menu/Play"

    // ---- components. T is a class or an interface. Own object first, then depth first, components as listed.
    template<class T> Ref<T> add() { return static_cast<T*>(&add(std::make_unique<T>())); }
    Component& add(std::unique_ptr<Component>);
    template<class T> Ref<T> get() const { return first<T>(*this); }
    template<class T> Ref<T> findBelow(Find = Find::Active) const;        // on it or below it
    template<class T> std::vector<Ref<T>> findAllBelow(Find = Find::Active) const;
    template<class T> Ref<T> findAbove() const;                           // on it or above it
    const std::vector<std::unique_ptr<Component>>& components() const { return mComponents; }

    void attach(std::unique_ptr<Object> child);              // of a template that is being built

    // ---- the end
    void destroy(float delaySeconds = 0);      // at the end of the frame; of several delays the shortest counts
    void destroyNow();                         // its last steps run inside this call; rarely needed
    bool isDoomed() const;                     // it or something above it ends with this frame

private:
    friend class Component;
    friend class Scene;
    friend class Scenes;
    friend class Transform;
    friend class World;

    template<class T> static T* first(const Object& o) {
        for (auto& c : o.mComponents)
            if (!c->mHasEnded) if (auto* found = dynamic_cast<T*>(c.get())) return found;
        return nullptr;
    }
    template<class F> bool visit(Find which, F&& each) const {            // until one answers true
        if (which == Find::Active && !mIsOn) return false;
        if (each(*this)) return true;
        for (std::size_t i = 0; i < mChildren.size(); ++i) if (mChildren[i]->visit(which, each)) return true;
        return false;
    }
    std::unique_ptr<Object> release();          // out of the hierarchy
    void setScene(Scene*);

    bool mIsOn = true;
    bool mIsDoomed = false, mIsEnding = false, mHasEnded = false;
    Object* mParent = nullptr;
    Scene* mScene = nullptr;
    std::vector<std::unique_ptr<Object>> mChildren;
    std::vector<std::unique_ptr<Component>> mComponents;
};

// Copies any object, live or in a loaded template, with all below it; references within it point into the copy. Its
// components are created inside this call, when it is active. A none throws.
Ref<Object> instantiate(Ref<Object> original);                            // a root of the active scene
Ref<Object> instantiate(Ref<Object> original, Ref<Object> parent);        // the parent's last child
template<class T> requires (!std::is_same_v<T, Object>) Ref<T> instantiate(Ref<T> original, Ref<Object> parent) {
    return instantiate(Ref<Object>(&original->object()), parent)->template get<T>();
}

template<class T> Ref<T> Object::findBelow(Find which) const {
    T* found = nullptr;
    if (which == Find::Active && !isActive()) return found;
    visit(which, [&](const Object& o) { return (found = first<T>(o)) != nullptr; });
    return found;
}

template<class T> std::vector<Ref<T>> Object::findAllBelow(Find which) const {
    std::vector<Ref<T>> all;
    if (which == Find::Active && !isActive()) return all;
    visit(which, [&](const Object& o) {
        for (auto& c : o.mComponents)
            if (!c->mHasEnded) if (auto* found = dynamic_cast<T*>(c.get())) all.push_back(found);
        return false;
    });
    return all;
}

template<class T> Ref<T> Object::findAbove() const {
    for (auto* o = this; o; o = o->mParent) if (T* found = first<T>(*o)) return found;
    return nullptr;
}

}
