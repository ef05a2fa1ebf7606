// The views of the user interface. Their names are those of their templates: "Prefabs/UI/FrontEndViewUI".
#pragma once
#include "engine/core/Type.h"

ENUM(ViewID, None, InitialLanding, FrontEndView, ParentsCornerView, TraversalView, VelmoNewsView, NASEventView,
    TraversalOnboardingView, WordGameView, ComicViewerView, IntroSequenceView)
