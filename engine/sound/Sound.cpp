#include "engine/sound/Sound.h"
#include "engine/core/Describe.h"
#include "engine/core/Host.h"
#include <algorithm>
#include <cmath>

namespace engine {

DESCRIBE(Sound, MEMBER(clip), MEMBER(volume), MEMBER(pitch), MEMBER(isMuted), MEMBER(loops), MEMBER(playsAtStart), MEMBER(group),
    MEMBER(reach), OPERATION(play), OPERATION(stop))
DESCRIBE(SoundListener)

void Sound::Started() { if (playsAtStart) play(); }

void Sound::play() {
    mPlayed = isActive() ? clip : nullptr;
    mStartedAt = host().clock.realNow();
    mPlayedPitch = pitch;
    ++mPlays;
}

void Sound::stop() {
    mPlayed = nullptr;
    ++mPlays;
}

// Where it is stays where it is when the pitch changes.
void Sound::keepPitch() const {
    if (mPlayedPitch == pitch) return;
    auto& self = const_cast<Sound&>(*this);
    double now = host().clock.realNow(), played = (now - mStartedAt) * double(mPlayedPitch);
    self.mPlayedPitch = pitch;
    self.mStartedAt = pitch > 0 ? now - played / double(pitch) : now;
}

float Sound::position() const {
    if (!mPlayed) return 0;
    keepPitch();
    float at = float((host().clock.realNow() - mStartedAt) * double(mPlayedPitch)), all = mPlayed->seconds;
    if (all <= 0) return 0;
    return loops ? std::fmod(at, all) : std::min(at, all);
}

bool Sound::isPlaying() const { return mPlayed && (loops || position() < mPlayed->seconds); }

void Sound::setPosition(float seconds) {
    if (!mPlayed || pitch <= 0) return;
    seconds = std::clamp(seconds, 0.f, mPlayed->seconds);
    mPlayedPitch = pitch;
    mStartedAt = host().clock.realNow() - double(seconds / pitch);
    ++mPlays;
}

}
