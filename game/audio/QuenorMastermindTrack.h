// A mastermind's own music. The run's music makes room for it, and goes on where it was afterwards.
#pragma once
#include "engine/sound/Sound.h"
#include "game/NAS_PickACard/Model/Enums.h"
#include "game/Game.h"

class QuenorMastermindTrack : public Component {
public:
    using MastermindId = Tarnwick::NASPickACard::Model::MastermindId;
    void PlayMusci(MastermindId);              // Mordrake's for one without any
    void StopMusic();

private:
    using Music = std::shared_ptr<const Clip>;
    Ref<Sound> source_;
    Music Mordrake_, Zorvath_, SuperAxolan_, Vantor_;
    DESCRIBED(QuenorMastermindTrack);
};
