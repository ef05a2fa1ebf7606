// Plays the game's sounds by name. Belongs on the same object as the AudioController. If the audio scene has no source for a name, the clip
// with this name is played, so a new sound only needs its clip: PlayFX(GardenSounds::Quack) plays "Sounds/Quack".
#pragma once
#include "engine/sound/Sound.h"
#include "game/audio/GameSFX.h"
#include "game/kernel/EnumName.h"
#include <vector>

class AudioController;

class VelmoAudioBase : public Component {
public:
    virtual void PlayFX(const EnumName& key);  // plays the sound's next recording (take); cuts off the previous one if it is still playing
    virtual void PlayFX(std::shared_ptr<const Clip> clip);
    virtual void StopFX(const EnumName& key);
    virtual void InterruptWithSFX(const EnumName& key);        // the music is silent until the effect has ended
    // Plays a sound, such as one in the city; if there are several recordings of it, each call plays the next one
    void PlayTake(Sound& source);

protected:
    Ref<AudioController> mAudioController() const;
    void PlayDefaultClick();                   // does nothing if PlayFX() has played an effect by name in this frame
    Ref<Sound> Source(const EnumName& key);    // null if there is no such sound
    Map<EnumName, Ref<Sound>> mAudioSources;
    Map<GameSFX::OnBoarding, Ref<Sound>> mOnBoardingSources;

private:
    // Sounds that are heard often have several recordings, the takes: "WordClick", "WordClick_2" and so on.
    struct Takes { std::vector<std::shared_ptr<const Clip>> clips; std::size_t next = 0; };
    std::shared_ptr<const Clip> NextTake(const std::string& name, std::shared_ptr<const Clip> first);

    long mLastEffectFrame = -1;
    Ref<Sound> SFXSource_;                     // plays the clips that don't have their own source
    Map<std::string, Takes> mTakes;            // the key is the name of the source or of the clip
    DESCRIBED(VelmoAudioBase);
};
