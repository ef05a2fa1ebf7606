// Called when an event of a story begins or has ended. Listeners needn't know the class that runs the event.
//
//   MissionSignals::OnBeginEvent.add(this, &VelmoPlayerController::Pause);
#pragma once
#include "engine/core/Event.h"

struct MissionSignals {
    static inline engine::Event<> OnBeginEvent, OnExitEvent;
};
