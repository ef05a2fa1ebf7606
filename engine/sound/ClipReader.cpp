#include "engine/sound/ClipReader.h"
#include "engine/sound/SoundFile.h"
#include <algorithm>

namespace engine {

ClipReader::ClipReader(std::shared_ptr<const Clip> clip, float from, bool loops) : mClip(std::move(clip)), mFrom(from), mLoops(loops) {}
ClipReader::~ClipReader() = default;

std::vector<std::int16_t> ClipReader::next(float seconds) {
    if (!mSoundFile) {
        mSoundFile = std::make_unique<SoundFile>(mClip->file);
        sf_seek(mSoundFile->handle.get(),
            std::clamp<sf_count_t>(sf_count_t(double(mFrom) * mSoundFile->info.samplerate), 0, mSoundFile->info.frames), SEEK_SET);
    }
    auto* file = mSoundFile->handle.get();
    auto channels = std::size_t(mSoundFile->info.channels), count = std::size_t(0);
    std::vector<std::int16_t> samples(std::size_t(seconds * float(mSoundFile->info.samplerate)) * channels);
    for (bool isAgain = false; count < samples.size();) {
        auto frames = sf_readf_short(file, &samples[count], sf_count_t((samples.size() - count) / channels));
        if (frames <= 0 && (isAgain || !mLoops)) break;
        isAgain = frames <= 0;
        if (isAgain) sf_seek(file, 0, SEEK_SET);
        else count += std::size_t(frames) * channels;
    }
    samples.resize(count);
    return samples;
}

}
