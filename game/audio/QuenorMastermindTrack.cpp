#include "game/audio/QuenorMastermindTrack.h"
#include "engine/core/Describe.h"
#include "game/audio/QuenorSpecificAudio.h"

DESCRIBE(QuenorMastermindTrack, MEMBER(source_), MEMBER(Mordrake_), MEMBER(Zorvath_), MEMBER(SuperAxolan_), MEMBER(Vantor_))

void QuenorMastermindTrack::PlayMusci(MastermindId mastermind) {
    const std::pair<MastermindId, Music> others[] = {
        {MastermindId::Zorvath, Zorvath_}, {MastermindId::SupremeAxolan, SuperAxolan_}, {MastermindId::Vantor, Vantor_}};
    source_->clip = Mordrake_;
    for (auto& [id, music] : others) if (id == mastermind) source_->clip = music;
    if (auto audio = GameAudio()) {
        audio->PauseTraversalMusic();
        audio->StartMusicPlaylist();
    }
    source_->play();
}

void QuenorMastermindTrack::StopMusic() {
    source_->stop();
    if (auto audio = GameAudio()) audio->PlayTraversalMusic(true);
}
