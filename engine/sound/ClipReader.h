// Reads a long clip piece by piece: as a whole, a minute of music takes 8 MB.
#pragma once
#include "engine/sound/Clip.h"

namespace engine {

struct SoundFile;

class ClipReader {
public:
    ClipReader(std::shared_ptr<const Clip>, float from, bool loops);          // seconds
    ~ClipReader();
    // Fewer at the end, and then none. On any thread, one at a time; throws when it fails
    std::vector<std::int16_t> next(float seconds);
    const Clip& clip() const { return *mClip; }
    float from() const { return mFrom; }

private:
    std::shared_ptr<const Clip> mClip;
    std::string mFile;
    float mFrom;
    bool mLoops;
    std::unique_ptr<SoundFile> mOpened;
};

}
