// Story events that consist only of a comic. When the player has seen the comic, the event is won.
#pragma once
#include "game/nas/EventData.h"
#include "game/ui/ViewContext.h"

class TheaterEventContext : public ViewContext {
public:
    Routine OnEnterContextIEnu() override;
    DESCRIBED(TheaterEventContext);
};

// Plays the event's comic. This component is in the scene that the mode TheaterEventContext loads.
class TheaterEventController : public Component {
private:
    void Created() override { Initialise(); }
    void Initialise();
    void OnExitTheatre();
    DESCRIBED(TheaterEventController);
};

// Returns the event's intro comic for this hero, or else the one for all heroes.
DesignedSequence introFor(const Tarnwick::NAS::EventData& event, const std::string& heroId);
