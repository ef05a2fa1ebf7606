// Plays the music of a mastermind (the villain behind a story) instead of the music of the card run. Afterwards, the music of the run
// continues where it was.
#pragma once
#include "engine/sound/Sound.h"
#include "game/NAS_PickACard/Model/Enums.h"
#include "game/Game.h"

class QuenorMastermindTrack : public Component {
public:
    using MastermindId = Tarnwick::NASPickACard::Model::MastermindId;
    void PlayMusci(MastermindId);              // plays this mastermind's music, or Mordrake's music if there is none
    void StopMusic();

private:
    using Music = std::shared_ptr<const Clip>;
    Ref<Sound> source_;
    Music Mordrake_, Zorvath_, SuperAxolan_, Vantor_;
    DESCRIBED(QuenorMastermindTrack);
};
