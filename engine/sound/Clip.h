// A recorded sound from the resources. Loading reads only the header of its file; the samples are read when it is played.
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
    // Loads a clip by its resource path. Null if the file is missing or damaged; damaged files are logged.
    static std::shared_ptr<const Clip> load(std::string_view path);

    std::string name, file;                    // resource path, and the file that was found there
    int rate = 0, channels = 0;                // samples per second; 1: mono, 2: stereo
    float seconds = 0;
    // Reads all samples from the file at each call; can run on any thread; throws if it can't be opened.
    std::vector<std::int16_t> samples() const;
};
const Type& describe(Tag<std::shared_ptr<const Clip>>);

}
