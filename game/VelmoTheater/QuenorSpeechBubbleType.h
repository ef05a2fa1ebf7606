// The styles of speech bubbles. Each has a template in VelmoTheater/SpeechBubbles. That of Thought, for example, is
// TheaterSpeechBubbleThought.
#pragma once
#include "engine/core/Type.h"

ENUM(QuenorSpeechBubbleType, Default, Double, DoubleOutline, Electric, Radio, Caption, CaptionSmall, RadioElectric, Rough, Thought,
    Wavy, Whisper, CaptionThought, DefaultBottomLeft, DefaultBottomRight, DefaultTopLeft, DefaultTopRight, CaptionBubbles)
