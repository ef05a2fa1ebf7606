// The game's named sounds, beside the AudioController. A name without a source in the audio scene plays the recording of its name,
// so that a new sound costs its notes and nothing else: PlayFX(GardenSounds::Quack) plays "Sounds/Quack".
#pragma once
#include "engine/sound/Sound.h"
#include "game/audio/GameSFX.h"
#include "game/kernel/EnumName.h"
#include <vector>

class AudioController;

class VelmoAudioBase : public Component {
public:
    virtual void PlayFX(const EnumName& key);  // from its beginning, also while it still sounds; in another take than last time
    virtual void PlayFX(std::shared_ptr<const Clip> clip);
    virtual void StopFX(const EnumName& key);
    virtual void InterruptWithSFX(const EnumName& key);        // the music is silent meanwhile
    void PlayTake(Sound& source);              // one that has its place in the world; in another take than the last of its clip

protected:
    Ref<AudioController> mAudioController() const;
    void ClickUnlessHeard();                   // for a press that made no sound of its own
    Ref<Sound> Source(const EnumName& key);    // none when nothing is called so
    Map<EnumName, Ref<Sound>> mAudioSources;
    Map<GameSFX::OnBoarding, Ref<Sound>> mOnBoardingSources;

private:
    // Sounds that are heard often are recorded several times: "WordClick", "WordClick_2" and so on.
    struct Takes { std::vector<std::shared_ptr<const Clip>> clips; std::size_t next = 0; };
    std::shared_ptr<const Clip> NextTake(const std::string& name, std::shared_ptr<const Clip> first);

    long mLastPlayed = -1;                     // the frame of the last effect
    Ref<Sound> SFXSource_;                     // for single clips
    Map<std::string, Takes> mTakes;            // by the source's name, or the clip's
    DESCRIBED(VelmoAudioBase);
};
