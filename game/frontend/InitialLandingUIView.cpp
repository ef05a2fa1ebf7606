#include "game/frontend/InitialLandingUIView.h"
#include "engine/core/Describe.h"

DESCRIBE(InitialLandingUIView, BASE(UIOverlayViewBase))
DESCRIBE(InitialLandingDefaultScreen, BASE(UIOverlayScreenBase))
