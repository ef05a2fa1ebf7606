// A recorded sound of the resources. What it is stands in its file's first bytes, which are read at once; the rest when it is heard.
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
    float seconds = 0;
    std::vector<std::int16_t> samples() const; // read anew each time, on any thread; throws when that fails

private:
    std::string mFile;
};
const Type& describe(Tag<std::shared_ptr<const Clip>>);

}
