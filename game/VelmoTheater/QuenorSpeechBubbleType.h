// The styles of speech bubbles. Each has a template with the same name.
#pragma once
#include "engine/core/Type.h"

ENUM(QuenorSpeechBubbleType, Default, Double, DoubleOutline, Electric, Radio, Caption, CaptionSmall, RadioElectric, Rough, Thought,
    Wavy, Whisper, CaptionThought, DefaultBottomLeft, DefaultBottomRight, DefaultTopLeft, DefaultTopRight, CaptionBubbles)
