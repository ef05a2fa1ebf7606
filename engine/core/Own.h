// A smart pointer that owns its object, which can be of a derived class. Copying the pointer also copies the object. A const pointer only
// gives const access.
#pragma once
#include "engine/core/Type.h"
#include <memory>

namespace engine {

void* clone(const Type&, const void*);

template<class T> class Own {
public:
    Own() = default;
    Own(std::nullptr_t) {}
    template<class U> requires std::is_convertible_v<U*, T*> Own(std::unique_ptr<U> object) : mObject(std::move(object)) {}
    Own(Own&&) = default;
    Own& operator=(Own&&) = default;
    Own(const Own& other) : mObject(other.mObject ? static_cast<T*>(clone(type_of<T>(), other.mObject.get())) : nullptr) {}
    Own& operator=(const Own& other) {
        if (this != &other) { Own copy(other); mObject = std::move(copy.mObject); }
        return *this;
    }

    explicit operator bool() const { return bool(mObject); }
    T* get() { return mObject.get(); }
    const T* get() const { return mObject.get(); }
    T* operator->() { return mObject.get(); }
    const T* operator->() const { return mObject.get(); }
    T& operator*() { return *mObject; }
    const T& operator*() const { return *mObject; }
    void reset(T* object = nullptr) { mObject.reset(object); }

private:
    std::unique_ptr<T> mObject;
};

// Creates an object for an Own: own<Base>(...) or own<Derived>(...) for an Own<Base>.
template<class T, class... A> std::unique_ptr<T> own(A&&... arguments) { return std::make_unique<T>(std::forward<A>(arguments)...); }

}
