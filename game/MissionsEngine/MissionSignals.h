// OnBeginEvent is raised when the player leaves the street to play an event in a room or a comic, and OnExitEvent when the player has
// finished or left it. Listeners needn't include the class that runs these events.
//
//   MissionSignals::OnBeginEvent.add(this, &VelmoPlayerController::Pause);
#pragma once
#include "engine/core/Event.h"

struct MissionSignals {
    static inline engine::Event<> OnBeginEvent, OnExitEvent;
};
