// For records that keep a style of speech bubble. Only source files include the styles themselves (QuenorSpeechBubbleType.h), as a new
// one would build half of the game anew.
#pragma once

enum class QuenorSpeechBubbleType : int;
extern const QuenorSpeechBubbleType UsualBubble;               // of what designers write
