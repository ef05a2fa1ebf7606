// The words of the sentence mode: verbs, adverbs, and the synonyms that players learn for them. Each is a resource of its own.
#pragma once
#include "game/Game.h"

namespace Tarnwick::NAS {

ENUM(TargetType, None, Self, All)                              // what a verb acts on: the chosen object alone, or a target
ENUM(Preposition, AT, TO, IN_ON, INTO_ONTO, IN_BEHIND)
ENUM(SynonymType, Verb, Adverb)
ENUM(ColourBlindType, None, Deuteranomaly, Deuteranopia, Protanomaly, Protanopia, Tritanomaly, Tritanopia, Achromatopsia, Tetrachromat)
constexpr auto ColourBlindSetting = "ColourBlindType";         // among the device's preferences

struct TrackedSynonym {
    Text SynonymID = "not set";
    DESCRIBED(TrackedSynonym);
};

struct Action {                            // a core verb
    Text ID, Name;
    Text Like;                             // another one, whose picture, comics and lines serve until it has its own
    NAS::TargetType TargetType{};
    int Weighting = 1;                     // the cost that its button shows
    NAS::Preposition Preposition{};        // before the target
    List<Text> AttributeRelationshipTags = EMPTY;
    bool IsDialogue = false;               // its panels hold a question and an answer
    bool IsCombatAction = false;           // costs its target a hit point; friends are no targets
    Text PoseTriggerID;
    int PoseNumber = 0;
    Text Category;                         // of the adverbs whose panels show it when it stands alone
    bool IsDisabled = false;
    List<TrackedSynonym> Synonyms = EMPTY; // in the order in which they are offered
    List<Text> Adverbs = EMPTY;
    List<Text> Near = EMPTY;               // other verbs that some of its synonyms could mean as well: no wrong answers beside it
    DESCRIBED(Action);
};

struct Adverb {
    Text AdverbID;
    Text Category = "";
    List<TrackedSynonym> Synonyms = EMPTY; // in the order in which they are offered
    bool IsDisabled = false;
    List<Text> Near = EMPTY;               // as with verbs

    explicit Adverb(Text id = {}) : AdverbID(std::move(id)) {}
    DESCRIBED(Adverb);
};

struct AdverbCategory {
    Text CategoryID, BlendShape, CategoryIcon, MinigameSettings;

    explicit AdverbCategory(Text id = {}) : CategoryID(std::move(id)) {}
    DESCRIBED(AdverbCategory);
};

struct Synonym {
    Text SynonymID;                        // the word itself
    Text SplittedWord;                     // "qui*et*ly"
    int Value = 0;
    SynonymType Type{};
    bool IsBaseSynonym = false;            // offered from the start
    bool IsActive = false;                 // may be offered at all
    bool HasPanel = false;                 // has comic panels of its own
    List<Text> Fits = EMPTY;               // names of the things that it can be said of; none: of all. "people" are all people

    explicit Synonym(Text word = {}) : SynonymID(std::move(word)) {}
    std::vector<std::string> GetParticles() const;
    bool Suits(std::string_view thing) const;
    const std::string& GetWordWithoutBreaks() const { return SynonymID; }
    DESCRIBED(Synonym);
};

struct SentenceGroup {
    NAS::SynonymType SynonymType{};
    List<Text> Sentences = EMPTY, SentencesWithObject = EMPTY;
    DESCRIBED(SentenceGroup);
};

struct NASSentenceData {                   // the line that words go into
    Text StartingPhrase = "I'll...", BlankSpace = "   ";
    List<SentenceGroup> SentenceGroups = EMPTY;
    DESCRIBED(NASSentenceData);
};

struct GrammarLevel {
    NAS::SynonymType SynonymType{};
    int Threshold = 0;
    DESCRIBED(GrammarLevel);
};
struct GrammarLevelBar {
    List<GrammarLevel> GrammarLevels = EMPTY;
    DESCRIBED(GrammarLevelBar);
};

struct ColourBlindGroup {
    NAS::ColourBlindType ColourBlindType{};
    DESCRIBED(ColourBlindGroup);
};
struct NASSentenceColourGroup : ColourBlindGroup {             // how the kinds of words are told apart
    Colour Verb, Noun, Adverb, Adjective;
    DESCRIBED(NASSentenceColourGroup);
};
const Type& describe(Tag<std::shared_ptr<const NASSentenceColourGroup>>);

}
