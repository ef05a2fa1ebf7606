// The game's named sounds, beside the AudioController.
#pragma once
#include "engine/sound/Sound.h"
#include "game/Game.h"
#include "game/audio/GameSFX.h"

class AudioController;

class VelmoAudioBase : public Component {
public:
    virtual void PlayFX(GameSFX::SFX key);     // from its beginning, also while it still sounds
    virtual void PlayFX(std::shared_ptr<const Clip> clip);
    virtual void StopFX(GameSFX::SFX key);
    virtual void InterruptWithSFX(GameSFX::SFX key);           // the music is silent meanwhile

protected:
    Ref<AudioController> mAudioController() const;
    Ref<Sound> Source(GameSFX::SFX key) const; // throws when the key has none
    Map<GameSFX::SFX, Ref<Sound>> mAudioSources;
    Map<GameSFX::OnBoarding, Ref<Sound>> mOnBoardingSources;

private:
    Ref<Sound> SFXSource_;                     // for single clips
    DESCRIBED(VelmoAudioBase);
};
