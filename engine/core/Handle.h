// Owns an object of a C library, and frees it with the library's function:
//
//   Handle<cairo_t, cairo_destroy> context(cairo_create(surface));
//
// Also works with functions that take the address of the pointer, such as av_frame_free.
#pragma once
#include <memory>
#include <type_traits>

namespace engine {

template<auto Free> struct FreeWith {
    template<class T> void operator()(T* object) const {
        if constexpr (std::is_invocable_v<decltype(Free), T*>) Free(object);
        else Free(&object);
    }
};
template<class T, auto Free> using Handle = std::unique_ptr<T, FreeWith<Free>>;

}
