// Tells everybody that an event of a story begins or has ended, without knowing who runs it.
//
//   MissionSignals::OnBeginEvent.add(this, &VelmoPlayerController::Pause);
#pragma once
#include "engine/core/Event.h"

struct MissionSignals {
    static inline engine::Event<> OnBeginEvent, OnExitEvent;
};
