// Writes the articles and prepositions of a sentence: "the" or "an", "into" for a letterbox and "onto" for a cat.
#pragma once
#include "game/nas/RoomObjects.h"
#include "game/nas/controller/EventStage.h"

namespace Tarnwick::NAS {

class NASGrammarManager : public Component, public IGrammar {
public:
    // Write the words before a name. If a name was chosen, it must already be in its gap, because it decides between "a" and "an".
    void SetDeterminerBlock(const GenericObject&) override;    // before the object's name: for example "the"
    void SetPreviewPrepositionBlock(const Action&) override;   // before the target's gap, while it is empty: for example "in/on the"
    void SetPrepositionBlock(const Action&, const GenericObject& target) override;         // before the target's name: for example "on the"

    // Returns "the", "a" or "an"; `noun` decides between the last two. Returns an empty text for Determiner::None, which is for proper
    // names.
    static std::string GetDeterminer(Determiner, std::string_view noun = "");
    static std::string GetPreviewPreposition(Preposition);
    static std::string GetPreposition(Preposition, bool isContainer);
    DESCRIBED(NASGrammarManager);
};

}
