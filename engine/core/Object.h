// A named object in a scene, with a transform, components and child objects.
#pragma once
#include "engine/core/Component.h"
#include "engine/core/Transform.h"
#include <memory>
#include <string>
#include <vector>

namespace engine {

class Scene;

enum class Find { Active, All };       // Active: only active objects; All: inactive ones, too. Both also find disabled components

class Object final : public Target {
public:
    explicit Object(std::string name = "object");
    ~Object() override;

    std::string name;
    std::string tag;
    Transform transform;

    // ---- whether the object is active. It can be switched on and still be inactive, because an ancestor is switched off
    bool isSwitchedOn() const { return mIsOn; }
    bool isActive() const; // true if the object is in a scene, and it and all of its ancestors are switched on
    void setActive(bool);

    // ---- the hierarchy
    Ref<Object> parent() const;
    Scene* scene() const { return mScene; }                  // the scene that contains this object; null in a template
    enum class Keep { Local, World };
    void setParent(Ref<Object> parent, Keep = Keep::Local);  // as the parent's last child; with null, as a root of the active scene
    std::vector<Ref<Object>> children() const;
    std::size_t childCount() const { return mChildren.size(); }
    Object& child(std::size_t i) const { return *mChildren.at(i); }
    int siblingIndex() const;
    void setSiblingIndex(int);                               // if the number is too high, this object becomes the last child
    Ref<Object> find(std::string_view path) const;           // "Cover/Page": the first child called Cover, then its first child called Page
    std::string path() const;                                // scene and path, for messages: "12_UI: Overlay/Menu/Play"

    // ---- components. T is a class or an interface. A search visits an object's own components first, then its children, depth first.
    template<class T> Ref<T> add() { return static_cast<T*>(&add(std::make_unique<T>())); }
    Component& add(std::unique_ptr<Component>);
    template<class T> Ref<T> get() const { return first<T>(*this); }
    template<class T> Ref<T> findBelow(Find = Find::Active) const;        // searches this object and its descendants
    template<class T> std::vector<Ref<T>> findAllBelow(Find = Find::Active) const;
    template<class T> Ref<T> findAbove() const;                           // searches this object and its ancestors
    const std::vector<std::unique_ptr<Component>>& components() const { return mComponents; }

    void attach(std::unique_ptr<Object> child);              // adds a child, if this object is in no scene; otherwise use setParent()

    // ---- destroying the object
    void destroy(float delaySeconds = 0);      // at the end of the frame, or after the delay; after several calls, the earliest time counts
    void destroyNow();                         // calls Disabled and Destroyed of all components immediately; rarely needed
    bool isDoomed() const;                     // true after destroy() without a delay, on this object or an ancestor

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
    template<class F> bool visit(Find which, F&& each) const {            // calls each(object) depth first, until it returns true
        if (which == Find::Active && !mIsOn) return false;
        if (each(*this)) return true;
        for (std::size_t i = 0; i < mChildren.size(); ++i) if (mChildren[i]->visit(which, each)) return true;
        return false;
    }
    static Ref<Object> findIn(const std::vector<std::unique_ptr<Object>>&, std::string_view path);
    std::unique_ptr<Object> release();          // takes this object out of its parent or scene, and returns it
    void setScene(Scene*);

    bool mIsOn = true;
    bool mIsDoomed = false, mIsEnding = false, mHasEnded = false;
    Object* mParent = nullptr;
    Scene* mScene = nullptr;
    std::vector<std::unique_ptr<Object>> mChildren;
    std::vector<std::unique_ptr<Component>> mComponents;
};

// Copies an object and all of its descendants. The original can be in a scene or in a loaded template. References between the copied
// objects point to the copies. If the copy is active, its components' Created is called before this function returns. Throws if `original`
// is null.
Ref<Object> instantiate(Ref<Object> original);                            // the copy becomes a root of the active scene
Ref<Object> instantiate(Ref<Object> original, Ref<Object> parent);        // the copy becomes the parent's last child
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
