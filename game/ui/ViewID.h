// The game's views by name, which is that of their templates: "Prefabs/UI/FrontEndViewUI". One that is added later is named by an
// enumeration beside it.
#pragma once
#include "engine/core/Type.h"

ENUM(ViewID, None, InitialLanding, FrontEndView, ParentsCornerView, TraversalView, VelmoNewsView, NASEventView,
    TraversalOnboardingView, WordGameView, ComicViewerView, IntroSequenceView)
