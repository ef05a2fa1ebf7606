// A recording on the disk, opened.
#pragma once
#include <memory>
#include <sndfile.h>
#include <stdexcept>
#include <string>

namespace engine {

struct SoundFile {
    static constexpr sf_count_t longest = 20 * 60 * 48000;     // frames: a damaged header may promise anything
    SF_INFO info{};
    std::unique_ptr<SNDFILE, int (*)(SNDFILE*)> opened;

    explicit SoundFile(const std::string& name) : opened(sf_open(name.c_str(), SFM_READ, &info), sf_close) {
        if (!opened) throw std::runtime_error(name + ": " + sf_strerror(nullptr));
        if (info.channels < 1 || info.channels > 2 || info.samplerate < 1000 || info.samplerate > 200000 || info.frames < 1
            || info.frames > longest)
            throw std::runtime_error(name + " is no sound for a game");
    }
};

}
