#include "game/nas/Words.h"
#include "engine/core/Describe.h"
#include "engine/core/Letters.h"
#include "engine/resources/Records.h"
#include <algorithm>

namespace Tarnwick::NAS {

// In files, a TrackedSynonym is written as a single word, because verbs and adverbs have long lists of them.
const engine::Type& describe(engine::Tag<TrackedSynonym>) {
    using Self = TrackedSynonym;
    static const std::vector<engine::Row> rows{MEMBER(SynonymID)};
    static const engine::Type type = engine::record<TrackedSynonym>("TrackedSynonym", rows, [](void* to, std::string_view word) {
        static_cast<TrackedSynonym*>(to)->SynonymID = engine::trimmed(word);
        return true;
    });
    return type;
}
DESCRIBE(Action, MEMBER(ID), MEMBER(Name), MEMBER(TargetType), MEMBER(Weighting), MEMBER(Preposition),
    MEMBER(AttributeRelationshipTags), MEMBER(IsDialogue), MEMBER(IsCombatAction), MEMBER(PoseTriggerID), MEMBER(PoseNumber),
    MEMBER(Category), MEMBER(IsDisabled), MEMBER(Synonyms), MEMBER(Adverbs), MEMBER(Near))
DESCRIBE(Adverb, MEMBER(AdverbID), MEMBER(Category), MEMBER(Synonyms), MEMBER(IsDisabled), MEMBER(Near))
DESCRIBE(AdverbCategory, MEMBER(CategoryID), MEMBER(BlendShape), MEMBER(CategoryIcon), MEMBER(MinigameSettings))
DESCRIBE(Synonym, MEMBER(SynonymID), MEMBER(SplittedWord), MEMBER(Value), MEMBER(Type), MEMBER(IsBaseSynonym), MEMBER(IsActive),
    MEMBER(HasPanel), MEMBER(Fits))
DESCRIBE(SentenceGroup, MEMBER(SynonymType), MEMBER(Sentences), MEMBER(SentencesWithObject))
DESCRIBE(NASSentenceData, MEMBER(StartingPhrase), MEMBER(BlankSpace), MEMBER(SentenceGroups))
DESCRIBE(GrammarLevel, MEMBER(SynonymType), MEMBER(Threshold))
DESCRIBE(GrammarLevelBar, MEMBER(GrammarLevels))
DESCRIBE(ColourBlindGroup, MEMBER(ColourBlindType))
DESCRIBE(NASSentenceColourGroup, BASE(ColourBlindGroup), MEMBER(Verb), MEMBER(Noun), MEMBER(Adverb), MEMBER(Adjective))
SHARED_RECORD(NASSentenceColourGroup)

bool Synonym::Suits(std::string_view thing) const {
    return Fits.empty() || std::ranges::any_of(Fits, [=](auto& each) { return each == thing; });
}

std::vector<std::string> Synonym::GetParticles() const {
    std::vector<std::string> particles{""};
    for (char c : SplittedWord.str()) {
        if (c == '*') particles.emplace_back();
        else particles.back() += c;
    }
    return particles;
}

}
