// Plays a mastermind's own music instead of the card run's. Afterwards the run's music continues where it was.
#pragma once
#include "engine/sound/Sound.h"
#include "game/NAS_PickACard/Model/Enums.h"
#include "game/Game.h"

class QuenorMastermindTrack : public Component {
public:
    using MastermindId = Tarnwick::NASPickACard::Model::MastermindId;
    void PlayMusci(MastermindId);              // Mordrake's music if the mastermind has none
    void StopMusic();

private:
    using Music = std::shared_ptr<const Clip>;
    Ref<Sound> source_;
    Music Mordrake_, Zorvath_, SuperAxolan_, Vantor_;
    DESCRIBED(QuenorMastermindTrack);
};
