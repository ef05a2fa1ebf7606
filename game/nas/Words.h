// The words for the sentences that players build: verbs, adverbs, and the synonyms that players learn for them. Each kind of word has its
// own folder in SerialisedData/.
#pragma once
#include "game/Game.h"

namespace Tarnwick::NAS {

ENUM(TargetType, None, Self, All)                              // Self: the verb only needs an object; All: it also needs a target
ENUM(Preposition, AT, TO, IN_ON, INTO_ONTO, IN_BEHIND)
ENUM(SynonymType, Verb, Adverb)
ENUM(ColourBlindType, None, Deuteranomaly, Deuteranopia, Protanomaly, Protanopia, Tritanomaly, Tritanopia, Achromatopsia, Tetrachromat)
constexpr auto ColourBlindSetting = "ColourBlindType";         // key of this setting in the device's preferences

struct TrackedSynonym {
    Text SynonymID = "not set";
    DESCRIBED(TrackedSynonym);
};

struct Action {                            // a core verb, which stands for all its synonyms
    Text ID, Name;
    NAS::TargetType TargetType{};
    int Weighting = 1;                     // cost of a hero's own action; so far, it has no effect
    NAS::Preposition Preposition{};        // before the target; for verbs without a target, only INTO_ONTO is used (VerbWithPreposition.h)
    List<Text> AttributeRelationshipTags;
    bool IsDialogue = false;               // true: the verb's comic panels show a question and an answer
    // Removes a hit point from the target or, without a target, from the object. Friendly characters can't be the target.
    bool IsCombatAction = false;
    Text PoseTriggerID;
    int PoseNumber = 0;
    // "Strength", "Speed" and so on. Decides where the shop for words (WordGameManager) lists the verb, and which icon the verb has if it
    // leads to a skill game.
    Text Category;
    bool IsDisabled = false;
    List<TrackedSynonym> Synonyms;         // in the order in which they are offered
    List<Text> Adverbs;
    List<Text> Near;         // other verbs that some synonyms of this verb could mean; word games don't offer them as wrong answers
    DESCRIBED(Action);
};

struct Adverb {
    Text AdverbID;
    Text Category = "";
    List<TrackedSynonym> Synonyms;         // in the order in which they are offered
    bool IsDisabled = false;
    List<Text> Near;                       // other adverbs that some synonyms of this adverb could mean (see Action::Near)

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
    Text SplittedWord;                     // the word with * between its pieces: "qui*et*ly"
    int Value = 0;
    SynonymType Type{};
    bool IsBaseSynonym = false;            // true: every player has the word from the start
    bool IsActive = false;                 // false: the game doesn't offer the word, unless IsBaseSynonym is set
    bool HasPanel = false;                 // true: there are comic panels for exactly this word
    List<Text> Fits;         // names of things that the word can be used for, or "people" for all characters; empty: no limits

    explicit Synonym(Text word = {}) : SynonymID(std::move(word)) {}
    std::vector<std::string> GetParticles() const;
    bool Suits(std::string_view thing) const;
    const std::string& GetWordWithoutBreaks() const { return SynonymID; }
    DESCRIBED(Synonym);
};

struct SentenceGroup {
    NAS::SynonymType SynonymType{};
    List<Text> Sentences, SentencesWithObject;
    DESCRIBED(SentenceGroup);
};

struct NASSentenceData {                   // StartingPhrase: first words of the sentence. The game doesn't use the other members
    Text StartingPhrase = "I'll...", BlankSpace = "   ";
    List<SentenceGroup> SentenceGroups;
    DESCRIBED(NASSentenceData);
};

struct GrammarLevel {
    NAS::SynonymType SynonymType{};
    int Threshold = 0;
    DESCRIBED(GrammarLevel);
};
struct GrammarLevelBar {
    List<GrammarLevel> GrammarLevels;
    DESCRIBED(GrammarLevelBar);
};

struct ColourBlindGroup {
    NAS::ColourBlindType ColourBlindType{};
    DESCRIBED(ColourBlindGroup);
};
struct NASSentenceColourGroup : ColourBlindGroup {             // colours that show which kind a word is
    Colour Verb, Noun, Adverb, Adjective;
    DESCRIBED(NASSentenceColourGroup);
};
const Type& describe(Tag<std::shared_ptr<const NASSentenceColourGroup>>);

}
