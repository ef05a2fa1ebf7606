// Reads a long clip in pieces, because a whole minute of music takes 8 MB.
#pragma once
#include "engine/sound/Clip.h"

namespace engine {

struct SoundFile;

class ClipReader {
public:
    ClipReader(std::shared_ptr<const Clip>, float from, bool loops);          // `from`: start position in seconds
    ~ClipReader();
    // Returns the samples of the next `seconds`. A clip that doesn't loop gives fewer at its end, and then none. Can run on any thread, but
    // only one call at a time. Throws if the file can't be opened.
    std::vector<std::int16_t> next(float seconds);
    const Clip& clip() const { return *mClip; }
    float from() const { return mFrom; }

private:
    std::shared_ptr<const Clip> mClip;
    float mFrom;
    bool mLoops;
    std::unique_ptr<SoundFile> mSoundFile;
};

}
