#include "game/VelmoTheater/SpeechBubbleStyle.h"
#include "game/VelmoTheater/QuenorSpeechBubbleType.h"

constinit const QuenorSpeechBubbleType UsualBubble = QuenorSpeechBubbleType::CaptionThought;
