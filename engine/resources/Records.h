// Records that are written by hand as resources, in the short form of scene files, and shared by all who name them.
//
//   auto dance = sharedRecord<AnimatorController>("Animations/Dance");
//
// A component's setting of type shared_ptr<const T> takes the path, when T's source file says SHARED_RECORD(T), and its header
//   const engine::Type& describe(engine::Tag<std::shared_ptr<const T>>);
#pragma once
#include "engine/core/Type.h"
#include <functional>
#include <memory>
#include <string_view>
#include <vector>

namespace engine {

// Read once in each world; none when it is missing or damaged, which is logged.
std::shared_ptr<const void> sharedRecord(const Type&, std::string_view path);
template<class T> std::shared_ptr<const T> sharedRecord(std::string_view path) {
    return std::static_pointer_cast<const T>(sharedRecord(type_of<T>(), path));
}

// Every T in a folder, in the order of its files, read anew. A file holds one, or many in an element of any name. One that can't
// be read is logged, and the others are there.
void eachRecordIn(std::string_view folder, const Type&, const std::function<void(std::shared_ptr<const void>)>& take);
template<class T> std::vector<std::shared_ptr<const T>> recordsIn(std::string_view folder) {
    std::vector<std::shared_ptr<const T>> all;
    eachRecordIn(folder, type_of<T>(), [&](auto record) { all.push_back(std::static_pointer_cast<const T>(std::move(record))); });
    return all;
}

}

#define SHARED_RECORD(T)                                                                                                                   \
    const engine::Type& describe(engine::Tag<std::shared_ptr<const T>>) {                                                                  \
        using Held = std::shared_ptr<const T>;                                                                                             \
        static const engine::Type type{.kind = engine::Type::Maybe,                                                                        \
            .name = #T,                                                                                                                    \
            .size = sizeof(Held),                                                                                                          \
            .align = alignof(Held),                                                                                                        \
            .id = &typeid(Held),                                                                                                           \
            .assign = &engine::assignAs<Held>,                                                                                             \
            .parse = [](void* to, std::string_view path) {                                                                                 \
                *static_cast<Held*>(to) = engine::sharedRecord<T>(path);                                                                   \
                return true;                                                                                                               \
            }};                                                                                                                            \
        return type;                                                                                                                       \
    }
