#include "game/services/parents/ParentCornerLanding.h"
#include "engine/core/Describe.h"
#include "game/audio/QuenorSpecificAudio.h"

DESCRIBE(ParentsCornerSectionBase)
DESCRIBE(ParentCornerLanding, BASE(UIOverlayScreenBase))

void ParentCornerLanding::Created() { mParentsCornerSections = object().findAllBelow<ParentsCornerSectionBase>(); }
void ParentCornerLanding::Enabled() {
    if (auto audio = GameAudio()) audio->PlayNewsLetterMusic();
    for (auto& section : mParentsCornerSections) if (section) section->OnActive();
}
void ParentCornerLanding::Disabled() { for (auto& section : mParentsCornerSections) if (section) section->OnDeActive(); }
