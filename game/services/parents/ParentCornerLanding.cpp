#include "game/services/parents/ParentCornerLanding.h"
#include "engine/core/Describe.h"

DESCRIBE(ParentsCornerSectionBase)
DESCRIBE(ParentCornerLanding, BASE(UIOverlayScreenBase))

void ParentCornerLanding::Created() { mParentsCornerSections = object().findAllBelow<ParentsCornerSectionBase>(); }
void ParentCornerLanding::Enabled() { for (auto& section : mParentsCornerSections) if (section) section->OnActive(); }
void ParentCornerLanding::Disabled() { for (auto& section : mParentsCornerSections) if (section) section->OnDeActive(); }
