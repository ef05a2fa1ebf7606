// A verb as a sentence has it: "jump onto the bus". One that needs no second thing, and still has a preposition, puts it before the first.
#pragma once
#include "game/nas/Words.h"

namespace Tarnwick::NAS {

inline std::string VerbInLine(const Action& verb, const std::string& word) {
    return verb.TargetType == TargetType::Self && verb.Preposition == Preposition::INTO_ONTO ? word + " onto" : word;
}

}
