#include "game/world/TraversalUIView.h"
#include "engine/core/Describe.h"

DESCRIBE(TraversalUIView, BASE(UIOverlayViewBase))
