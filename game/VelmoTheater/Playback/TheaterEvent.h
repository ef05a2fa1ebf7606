// Story events that are told as a comic alone: the player watches it, and the event is won.
#pragma once
#include "game/nas/IStoryInPlay.h"
#include "game/ui/ViewContext.h"

class TheaterEventContext : public ViewContext {
public:
    Routine OnEnterContextIEnu() override;
    DESCRIBED(TheaterEventContext);
};

class TheaterEventController : public Component {              // in the mode's own scene
private:
    void Created() override { Initialise(); }
    void Initialise();
    void OnExitTheatre();
    DESCRIBED(TheaterEventController);
};

// What the active hero sees of an event: their own intro, or everybody's.
DesignedSequence introFor(const Tarnwick::NAS::EventData& event, const std::string& heroId);
