// A recorded sound of the resources, loaded when it is first asked for.
#pragma once
#include "engine/core/Type.h"
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

class Clip {
public:
    // By resource path; none when there is none, or when it is damaged, which is logged.
    static std::shared_ptr<const Clip> load(std::string_view path);

    std::string name;                          // its path
    int rate = 0, channels = 0;                // samples a second, 1 or 2 at a time
    std::vector<std::int16_t> samples;
    float seconds() const { return rate ? float(samples.size()) / float(rate * channels) : 0; }
};
const Type& describe(Tag<std::shared_ptr<const Clip>>);

}
