// Runs routines that must outlive whoever starts them, and empties objects.
#pragma once
#include "engine/core/Routine.h"
#include "game/kernel/VelmoSingleton.h"

class VelmoUtils : public VelmoSingleton<VelmoUtils> {
public:
    Ref<Run> StartRoutine(Routine routine) { return start(std::move(routine)); }
    DESCRIBED(VelmoUtils);
};

// The children go at the end of the frame, or at once.
Object& ClearChildObjects(Object&);
Object& ClearChildObjectsImmidiate(Object&);
