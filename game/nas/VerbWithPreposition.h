// Returns a verb as it is written in a sentence: `word` is the chosen synonym. Some verbs without a target need a preposition before their
// object: "jump onto the bus".
#pragma once
#include "game/nas/Words.h"

namespace Tarnwick::NAS {

inline std::string VerbWithPreposition(const Action& verb, const std::string& word) {
    return verb.TargetType == TargetType::Self && verb.Preposition == Preposition::INTO_ONTO ? word + " onto" : word;
}

}
