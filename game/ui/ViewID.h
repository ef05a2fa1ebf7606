// The names of the game's views. For example, the template of FrontEndView is "Prefabs/UI/FrontEndViewUI". Don't add new views here: write
// a separate enumeration for them (see EnumName.h).
#pragma once
#include "engine/core/Type.h"

ENUM(ViewID, None, InitialLanding, FrontEndView, ParentsCornerView, TraversalView, VelmoNewsView, NASEventView,
    TraversalOnboardingView, WordGameView, ComicViewerView, IntroSequenceView)
