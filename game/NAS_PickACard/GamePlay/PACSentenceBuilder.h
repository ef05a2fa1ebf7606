// Builds the sentence above the hand from the verb and the targets that the player has chosen so far. In the texts below, {0} and {2} stand
// for the adjectives of the two targets, and {1} and {3} for their names.
#pragma once
#include "game/NAS_PickACard/GamePlay/RoundResult.h"

namespace Tarnwick::NASPickACard::GamePlay {

struct PACSentenceBuilder {
    static constexpr auto PRIMARY_PRE_TEXT = "I WILL...";
    static constexpr auto AttackEmptySentence = "I WILL Attack THE...", AttackSentence = "I WILL Attack THE {0} {1}";
    static constexpr auto ThrowEmptySentence = "I WILL Throw THE...", ThrowPartialSentence = "I WILL Throw THE {0} {1}",
                          ThrowFullSentence = "I WILL Throw THE {0} {1} AT THE {2} {3}";
    static constexpr auto ExamineEmptySentence = "I WILL Examine THE...", ExamineSentence = "I WILL Examine THE {0} {1}";
    static constexpr auto TalkEmptySentence = "I WILL Talk TO THE...", TalkSentence = "I WILL Talk TO THE {0} {1}";
    static constexpr auto GiveEmptySentence = "I WILL GIVE THE...", GivePartialSentence = "I WILL GIVE THE {0} {1}",
                          GiveFullSentence = "I WILL GIVE THE {0} {1} TO THE {2} {3}";
    static constexpr auto UseEmptySentence = "I WILL Use THE...", UseSentence = "I WILL Use THE {0} {1}";

    // Without an action, returns PRIMARY_PRE_TEXT. With an action, also records each target's adjective for this action for the player's
    // dictionary. (In the sentence, a target at which something is thrown has another adjective: the one for the verb Attack.)
    static std::string GetSentence(const InPlay<RunTimeActionCard>&, const TargetList&);
};

}
