// Include this file in the headers of records that have a QuenorSpeechBubbleType. The game's headers never include the full list of these
// types (QuenorSpeechBubbleType.h). Otherwise, each new type would recompile half of the game.
#pragma once

enum class QuenorSpeechBubbleType : int;
extern const QuenorSpeechBubbleType UsualBubble;               // the default in sequences that designers write
