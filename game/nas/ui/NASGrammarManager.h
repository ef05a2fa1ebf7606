// The small words of a sentence: "the" and "an", "into" for a letterbox and "onto" for a cat.
#pragma once
#include "game/nas/RoomObjects.h"
#include "game/nas/controller/EventStage.h"

namespace Tarnwick::NAS {

class NASGrammarManager : public Component, public IGrammar {
public:
    void SetDeterminerBlock(const GenericObject&) override;                                // after its name is in the line
    void SetPreviewPrepositionBlock(const Action&) override;                               // before there is a target
    void SetPrepositionBlock(const Action&, const GenericObject& target) override;         // after its name is in the line

    static std::string GetDeterminer(Determiner, std::string_view noun = "");              // empty for names
    static std::string GetPreviewPreposition(Preposition);
    static std::string GetPreposition(Preposition, bool isContainer);
    DESCRIBED(NASGrammarManager);
};

}
