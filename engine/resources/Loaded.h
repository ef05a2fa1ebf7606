// A cache for what is loaded from resources, such as sounds and records, so that all users of a file share one instance. A class can use it
// like this:
//
//   std::shared_ptr<const Clip> Clip::load(std::string_view path) { return loadedOnce<Clip>(path, [&] { return read(path); }); }
#pragma once
#include <functional>
#include <memory>
#include <string_view>
#include <typeinfo>

namespace engine {

// Calls `load` the first time, and later returns the same instance. Null if the file is missing or damaged, which is also remembered, so
// that the error is only logged once. An instance stays in the cache until writeResource() or removeResource() changes its file,
// or until releaseMemory() is called while nothing uses it.
std::shared_ptr<const void> loadedOnce(
    const std::type_info& kind, std::string_view path, const std::function<std::shared_ptr<const void>()>& load);
template<class T, class F> std::shared_ptr<const T> loadedOnce(std::string_view path, const F& load) {
    return std::static_pointer_cast<const T>(loadedOnce(typeid(T), path, load));
}

}
