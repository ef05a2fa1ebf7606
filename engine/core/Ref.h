// Ref<T>: a pointer that becomes null when its target is destroyed.
#pragma once
#include <cstddef>
#include <cstdint>
#include <functional>
#include <stdexcept>
#include <type_traits>
#include <typeinfo>

namespace engine {

// The base class of everything that a Ref can point to: objects, components, and a few other classes, such as Run and Screen.
class Target {
public:
    Target();
    virtual ~Target();
    Target(const Target&) : Target() {}
    Target& operator=(const Target&) { return *this; }

    std::uint32_t targetIndex() const { return mIndex; }
    std::uint32_t generation() const;
    static bool isAlive(std::uint32_t index, std::uint32_t generation);

protected:
    void endReferences();        // makes all references to this target null

private:
    std::uint32_t mIndex;
};

struct GoneError : std::runtime_error { using std::runtime_error::runtime_error; };
[[noreturn]] void throwGone(const std::type_info&);

// Points to a T, or is null. Becomes null when its target is destroyed. Dereferencing a null Ref throws a GoneError. Cheap to copy.
template<class T> class Ref {
public:
    using element_type = T;

    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* target) : mTarget(target) { if (target) bind(target); }
    template<class U> requires (std::is_convertible_v<U*, T*> && !std::is_same_v<U, T>) Ref(const Ref<U>& other) : mTarget(other.get()) {
        if (mTarget) { mIndex = other.targetIndex(); mGeneration = other.generation(); }
    }

    T* get() const { return mTarget && Target::isAlive(mIndex, mGeneration) ? mTarget : nullptr; }
    explicit operator bool() const { return get() != nullptr; }
    T* operator->() const { if (T* t = get()) return t; throwGone(typeid(T)); }
    T& operator*() const { return *operator->(); }

    // Casts to the class or interface U. Null if the target isn't derived from U.
    template<class U> Ref<U> as() const { return Ref<U>(dynamic_cast<U*>(get())); }

    std::uint32_t targetIndex() const { return mIndex; }
    std::uint32_t generation() const { return mGeneration; }
    bool operator==(const Ref& other) const { return get() == other.get(); }
    bool operator==(const T* other) const { return get() == other; }
    bool operator==(std::nullptr_t) const { return !get(); }

private:
    void bind(T* target) {
        const Target* base;
        if constexpr (std::is_base_of_v<Target, T>) base = target;
        else base = dynamic_cast<const Target*>(target);           // T is an interface that a component implements
        if (!base) throw std::logic_error("a Ref needs an object, a component or another Target");
        mIndex = base->targetIndex();
        mGeneration = base->generation();
    }

    T* mTarget = nullptr;
    std::uint32_t mIndex = 0, mGeneration = 0;
};

}

template<class T> struct std::hash<engine::Ref<T>> {
    std::size_t operator()(const engine::Ref<T>& r) const { return std::hash<const void*>{}(r.get()); }
};
