// What was loaded from resources, shared by all who name it. A kind of things that can be loaded says how:
//
//   std::shared_ptr<const Clip> Clip::load(std::string_view path) { return loadedOnce<Clip>(path, [&] { return read(path); }); }
#pragma once
#include <functional>
#include <memory>
#include <string_view>
#include <typeinfo>

namespace engine {

// Loads it when nobody has yet; what is missing or damaged stays none, so that it is reported once. It is kept until
// releaseMemory() finds that nobody uses it, or until it is written anew.
std::shared_ptr<const void> loadedOnce(
    const std::type_info& kind, std::string_view path, const std::function<std::shared_ptr<const void>()>& load);
template<class T, class F> std::shared_ptr<const T> loadedOnce(std::string_view path, const F& load) {
    return std::static_pointer_cast<const T>(loadedOnce(typeid(T), path, load));
}

}
