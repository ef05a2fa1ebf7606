// Plays a clip. Without a sound card nothing is heard, but the position in the clip advances as usual. Sounds of one group that start in
// the same frame stay in sync.
#pragma once
#include "engine/core/Component.h"
#include "engine/sound/Clip.h"
#include "engine/sound/Mixer.h"

namespace engine {

class Sound : public Component {
public:
    std::shared_ptr<const Clip> clip;          // the clip to play; if it is changed, the new one is heard after the next play()
    float volume = 1, pitch = 1;               // pitch 0.25 is two octaves lower, and takes four times as long
    bool isMuted = false;                      // true: the sound is silent, but its position in the clip still advances
    bool loops = false;
    bool playsAtStart = false;
    SoundGroup group = SoundGroup::Effects;
    float reach = 0;                           // distance in units at which the sound has faded to silence; 0: equally loud everywhere

    void play();                               // starts at the beginning, even if the sound is already playing
    void stop();
    bool isPlaying() const;
    bool isPlaying(const std::shared_ptr<const Clip>& which) const { return isPlaying() && mPlayedClip == which; }
    float position() const;                    // seconds into the clip
    void setPosition(float);                   // in seconds; ignored unless the sound plays. Loops accept any value, so they stay in sync
    float length() const { return clip ? clip->seconds : 0; }

private:
    void Started() override;
    void Disabled() override { stop(); }
    void LateStep(float) override { if (mPlayedClip) updatePitch(); }
    // The time at which the clip would have started if it had been played with mPlayedPitch all the time. In seconds of Clock::realNow().
    mutable double mStartedAt = 0;
    mutable float mPlayedPitch = 1;            // the pitch that mStartedAt is computed for
    std::shared_ptr<const Clip> mPlayedClip;   // null before play() and after stop()
    int mPlayVersion = 0;                      // grows with each play(), stop() and setPosition(), so that Speakers notices them
    void updatePitch() const;
    friend class Speakers;
    DESCRIBED(Sound);
};

// The position from which sounds with a `reach` are heard. Without a listener, it is the origin of the world.
class SoundListener : public Component { DESCRIBED(SoundListener); };

}
