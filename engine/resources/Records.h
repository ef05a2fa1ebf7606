// Reads records that people write as resource files, in the short form of scene files. sharedRecord() returns the same instance to all
// users of a file.
//
//   auto dance = sharedRecord<AnimatorController>("Animations/Dance");
//
// A component can have a setting of type shared_ptr<const T>, which scene files set to the path. This needs SHARED_RECORD(T) in the source
// file of T, and this line in the header of T:
//   const engine::Type& describe(engine::Tag<std::shared_ptr<const T>>);
#pragma once
#include "engine/core/Type.h"
#include <functional>
#include <memory>
#include <string_view>
#include <vector>

namespace engine {

// Reads the file if it isn't in the cache, see loadedOnce(). Null if it is missing or damaged, which is logged.
std::shared_ptr<const void> sharedRecord(const Type&, std::string_view path);
template<class T> std::shared_ptr<const T> sharedRecord(std::string_view path) {
    return std::static_pointer_cast<const T>(sharedRecord(type_of<T>(), path));
}

// Reads all records of type T in a folder, sorted by file name, at each call. A file contains one record, or several in an element of any
// name. A mistake is logged, and its record and the rest of the file are skipped.
void eachRecordIn(std::string_view folder, const Type&, const std::function<void(std::shared_ptr<const void>)>& store);
template<class T> std::vector<std::shared_ptr<const T>> recordsIn(std::string_view folder) {
    std::vector<std::shared_ptr<const T>> all;
    eachRecordIn(folder, type_of<T>(), [&](auto record) { all.push_back(std::static_pointer_cast<const T>(std::move(record))); });
    return all;
}

}

#define SHARED_RECORD(T) const engine::Type& describe(engine::Tag<std::shared_ptr<const T>>) { \
    return engine::resourceType<T, engine::sharedRecord<T>>(#T); }
