// Plays a clip. It keeps its time also where there are no speakers, and those that start in one frame stay in step.
#pragma once
#include "engine/core/Component.h"
#include "engine/sound/Clip.h"
#include "engine/sound/Mixer.h"

namespace engine {

class Sound : public Component {
public:
    std::shared_ptr<const Clip> clip;          // a change counts from the next play()
    float volume = 1, pitch = 1;               // pitch 0.25 is two octaves down, and four times as long
    bool isMuted = false;                      // runs on unheard
    bool loops = false;
    bool playsAtStart = false;
    SoundGroup group = SoundGroup::Effects;
    float reach = 0;                           // units from the listener where it fades away; 0: heard everywhere

    void play();                               // from its beginning, also when it plays already
    void stop();
    bool isPlaying() const;
    bool isPlaying(const std::shared_ptr<const Clip>& which) const { return isPlaying() && mPlayed == which; }
    float position() const;                    // seconds into the clip
    void setPosition(float);                   // beyond its end: at its end; while it doesn't play, nothing
    float length() const { return clip ? clip->seconds : 0; }

private:
    void Started() override;
    void Disabled() override { stop(); }
    void LateStep(float) override { if (mPlayed) keepPitch(); }
    double mStartedAt = 0;                     // whatever the time scale; moved when the pitch changes
    float mPlayedPitch = 1;
    std::shared_ptr<const Clip> mPlayed;       // none while it is silent
    void keepPitch() const;
    friend class Speakers;
    int mPlays = 0;                            // grows with each start and jump, for the speakers
    DESCRIBED(Sound);
};

// Hears what is near it. With none, everything is heard from the middle of the world.
class SoundListener : public Component { DESCRIBED(SoundListener); };

}
