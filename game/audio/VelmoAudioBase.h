// The game's named sounds, beside the AudioController.
#pragma once
#include "engine/sound/Sound.h"
#include "game/Game.h"
#include "game/audio/GameSFX.h"
#include <vector>

class AudioController;

class VelmoAudioBase : public Component {
public:
    virtual void PlayFX(GameSFX::SFX key);     // from its beginning, also while it still sounds; in another take than last time
    virtual void PlayFX(std::shared_ptr<const Clip> clip);
    virtual void StopFX(GameSFX::SFX key);
    virtual void InterruptWithSFX(GameSFX::SFX key);           // the music is silent meanwhile

protected:
    Ref<AudioController> mAudioController() const;
    Ref<Sound> Source(GameSFX::SFX key) const; // throws when the key has none
    Map<GameSFX::SFX, Ref<Sound>> mAudioSources;
    Map<GameSFX::OnBoarding, Ref<Sound>> mOnBoardingSources;

private:
    // Sounds that are heard often are recorded several times: "WordClick", "WordClick_2" and so on.
    struct Takes { std::vector<std::shared_ptr<const Clip>> clips; std::size_t next = 0; };
    void ChooseTake(Sound& source);

    Ref<Sound> SFXSource_;                     // for single clips
    Map<std::string, Takes> mTakes;            // by the source's name
    DESCRIBED(VelmoAudioBase);
};
