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
    mPlayedClip = isActive() ? clip : nullptr;
    mStartedAt = host().clock.realNow();
    mPlayedPitch = pitch;
    ++mPlayVersion;
}

void Sound::stop() {
    mPlayedClip = nullptr;
    ++mPlayVersion;
}

// Keeps the position in the clip when the pitch changes. If the new pitch is 0, the position goes back to the beginning.
void Sound::updatePitch() const {
    if (mPlayedPitch == pitch) return;
    double now = host().clock.realNow(), played = (now - mStartedAt) * double(mPlayedPitch);
    mPlayedPitch = pitch;
    mStartedAt = pitch > 0 ? now - played / double(pitch) : now;
}

float Sound::position() const {
    if (!mPlayedClip) return 0;
    updatePitch();
    float at = float((host().clock.realNow() - mStartedAt) * double(mPlayedPitch)), all = mPlayedClip->seconds;
    if (all <= 0) return 0;
    return loops ? std::fmod(at, all) : std::min(at, all);
}

bool Sound::isPlaying() const { return mPlayedClip && (loops || position() < mPlayedClip->seconds); }

void Sound::setPosition(float seconds) {
    if (!isPlaying() || pitch <= 0) return;
    seconds = std::max(seconds, 0.f);
    if (!loops) seconds = std::min(seconds, mPlayedClip->seconds);
    mPlayedPitch = pitch;
    mStartedAt = host().clock.realNow() - double(seconds / pitch);
    ++mPlayVersion;
}

}
