// An open sound file.
#pragma once
#include <memory>
#include <sndfile.h>
#include <stdexcept>
#include <string>

namespace engine {

struct SoundFile {
    // Longest length that is read: 20 minutes at 48 kHz; a damaged header may claim any length.
    static constexpr sf_count_t maxFrames = 20 * 60 * 48000;
    SF_INFO info{};
    std::unique_ptr<SNDFILE, int (*)(SNDFILE*)> handle;

    explicit SoundFile(const std::string& name) : handle(sf_open(name.c_str(), SFM_READ, &info), sf_close) {
        if (!handle) throw std::runtime_error(name + ": " + sf_strerror(nullptr));
        if (info.channels < 1 || info.channels > 2 || info.samplerate < 1000 || info.samplerate > 200000 || info.frames < 1
            || info.frames > maxFrames)
            throw std::runtime_error(name + " can't be played: sounds need one or two channels, and at most 20 minutes");
    }
};

}
