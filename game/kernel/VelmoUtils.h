// Runs routines that must continue when the component that started them is destroyed. Also removes the children of objects.
#pragma once
#include "engine/core/Routine.h"
#include "game/kernel/VelmoSingleton.h"

class VelmoUtils : public VelmoSingleton<VelmoUtils> {
public:
    Ref<Run> StartRoutine(Routine routine) { return start(std::move(routine)); }
    DESCRIBED(VelmoUtils);
};

// ClearChildObjects destroys all children at the end of the frame, ClearChildObjectsImmidiate destroys them immediately.
Object& ClearChildObjects(Object&);
Object& ClearChildObjectsImmidiate(Object&);
