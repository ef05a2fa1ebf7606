// Plays a clip. The position in the clip also advances without a sound card. Sounds of one group that start in the same frame stay in sync.
#pragma once
#include "engine/core/Component.h"
#include "engine/sound/Clip.h"
#include "engine/sound/Mixer.h"

namespace engine {

class Sound : public Component {
public:
    std::shared_ptr<const Clip> clip;          // a new clip takes effect at the next play()
    float volume = 1, pitch = 1;               // pitch 0.25 is two octaves lower, and takes four times as long
    bool isMuted = false;                      // silent, but the position advances
    bool loops = false;
    bool playsAtStart = false;
    SoundGroup group = SoundGroup::Effects;
    float reach = 0;                           // distance in units from which the listener can't hear the sound; 0: heard everywhere

    void play();                               // starts at the beginning, even if the sound is already playing
    void stop();
    bool isPlaying() const;
    bool isPlaying(const std::shared_ptr<const Clip>& which) const { return isPlaying() && mPlayedClip == which; }
    float position() const;                    // seconds into the clip
    void setPosition(float);                   // in seconds, at most the length of the clip; ignored if nothing is playing
    float length() const { return clip ? clip->seconds : 0; }

private:
    void Started() override;
    void Disabled() override { stop(); }
    void LateStep(float) override { if (mPlayedClip) updatePitch(); }
    double mStartedAt = 0;                     // in real time, regardless of the time scale; adjusted when the pitch changes
    float mPlayedPitch = 1;
    std::shared_ptr<const Clip> mPlayedClip;   // null before play() and after stop()
    void updatePitch() const;
    friend class Speakers;
    int mPlayVersion = 0;                      // grows with each play(), stop() and setPosition(), so that Speakers notices them
    DESCRIBED(Sound);
};

// The position from which sounds with a `reach` are heard. Without a listener, it is the origin of the world.
class SoundListener : public Component { DESCRIBED(SoundListener); };

}
