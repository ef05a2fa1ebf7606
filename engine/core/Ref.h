// Checked handles to objects, components and interfaces.
#pragma once
#include <cstddef>
#include <cstdint>
#include <functional>
#include <stdexcept>
#include <type_traits>
#include <typeinfo>

namespace engine {

// Anything a Ref can point to. Objects and components are; a plain class of the game that handles events derives from it too.
class Target {
public:
    Target();
    virtual ~Target();
    Target(const Target&) : Target() {}
    Target& operator=(const Target&) { return *this; }

    std::uint32_t place() const { return mPlace; }
    std::uint32_t life() const;
    static bool isAlive(std::uint32_t place, std::uint32_t life);

protected:
    void endReferences();        // from now on all references to it read as none

private:
    std::uint32_t mPlace;
};

struct GoneError : std::runtime_error { using std::runtime_error::runtime_error; };
[[noreturn]] void throwGone(const std::type_info&);

// Points to a T, or to none. One whose target is gone reads as none; using a none throws a GoneError. Cheap to copy.
template<class T> class Ref {
public:
    using element_type = T;

    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* target) : mTarget(target) { if (target) bind(target); }
    template<class U> requires (std::is_convertible_v<U*, T*> && !std::is_same_v<U, T>) Ref(const Ref<U>& other) : mTarget(other.get()) {
        if (mTarget) { mPlace = other.place(); mLife = other.life(); }
    }

    T* get() const { return mTarget && Target::isAlive(mPlace, mLife) ? mTarget : nullptr; }
    explicit operator bool() const { return get() != nullptr; }
    T* operator->() const { if (T* t = get()) return t; throwGone(typeid(T)); }
    T& operator*() const { return *operator->(); }

    // The same target as another class or interface, or none when it is no such thing.
    template<class U> Ref<U> as() const { return Ref<U>(dynamic_cast<U*>(get())); }

    std::uint32_t place() const { return mPlace; }
    std::uint32_t life() const { return mLife; }
    bool operator==(const Ref& other) const { return get() == other.get(); }
    bool operator==(const T* other) const { return get() == other; }
    bool operator==(std::nullptr_t) const { return !get(); }

private:
    void bind(T* target) {
        const Target* whole;
        if constexpr (std::is_base_of_v<Target, T>) whole = target;
        else whole = dynamic_cast<const Target*>(target);          // an interface of a component
        if (!whole) throw std::logic_error("a Ref needs an object, a component or another Target");
        mPlace = whole->place();
        mLife = whole->life();
    }

    T* mTarget = nullptr;
    std::uint32_t mPlace = 0, mLife = 0;
};

}

template<class T> struct std::hash<engine::Ref<T>> {
    std::size_t operator()(const engine::Ref<T>& r) const { return std::hash<const void*>{}(r.get()); }
};
