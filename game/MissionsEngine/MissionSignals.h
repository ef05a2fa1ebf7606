// Raised when the player leaves the street for an event in a room or a comic, and when this event has ended. Listeners needn't know the
// class that runs the event.
//
//   MissionSignals::OnBeginEvent.add(this, &VelmoPlayerController::Pause);
#pragma once
#include "engine/core/Event.h"

struct MissionSignals {
    static inline engine::Event<> OnBeginEvent, OnExitEvent;
};
