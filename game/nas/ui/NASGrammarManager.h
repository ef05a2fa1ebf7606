// Writes the articles and prepositions of a sentence: "the" or "an", "into" for a letterbox and "onto" for a cat.
#pragma once
#include "game/nas/RoomObjects.h"
#include "game/nas/controller/EventStage.h"

namespace Tarnwick::NAS {

class NASGrammarManager : public Component, public IGrammar {
public:
    void SetDeterminerBlock(const GenericObject&) override; // called after the object's name was written
    void SetPreviewPrepositionBlock(const Action&) override;                               // called before a target is chosen
    void SetPrepositionBlock(const Action&, const GenericObject& target) override; // called after the target's name was written

    // Returns "the", "a" or "an"; `noun` decides between the last two. Returns an empty text for Determiner::None, which names have.
    static std::string GetDeterminer(Determiner, std::string_view noun = "");
    static std::string GetPreviewPreposition(Preposition);
    static std::string GetPreposition(Preposition, bool isContainer);
    DESCRIBED(NASGrammarManager);
};

}
