// The words and things of sentences in the street, as data. Verbs and adverbs themselves, with all that mean the same, are those of the
// rooms (game/nas/Words.h): here stands only what they do out there. docs/street.md tells how an event is written.
//
//   NASDataHandler::GetObjectByID<Trait>("Balloon_BALL_Throw")
#pragma once
#include "engine/core/World.h"
#include "engine/resources/Records.h"
#include "game/Game.h"
#include <algorithm>
#include <memory>
#include <set>

namespace Tarnwick::NAS_1_5 {

// What one thing does to others, and what others hear of it.
ENUM(NASIO, Itself, Wet, Burn, Hit, Electrify, Give = 50)
ENUM(NASBehaviour, Move, ChangeState, RemoveState, RevealObject, Throw, Consume, Give, Break, Attacked = 50, Comfort = 100, Question)
ENUM(TrackDegreeOfSuccess, Fail, Low_Success, Mid_Success, Perfect_Success)
ENUM(NASWordClass, Physical, Utility, Conversation)
ENUM(AdjectiveSFXGroup, NO_SFX, Light, Medium, Strong)
ENUM(NASQuestRule, IsInState, IsNotInState, QuestItemDelivered)
ENUM(NASInteractableStateType, Base, Additional)               // the second kind lies over the first
ENUM(NASSentenceStructure, NONE, Version01_Adv_Ver_Adj_Nou, Vertion02_Adv_Ver_Nou_Adj_Nou)
ENUM(DistransitiveArticleAndPrepositionPair, NONE, ToThe, WithThe, ForThe)
ENUM(NASInteractableType, Interactable, Friendly_NPC, Enemy_NPC)
ENUM(NASObjectSize, Medium = 1, Large)
ENUM(NASTrackType, Utility, Combat, Conversation)
ENUM(VerbResolveActon, NONE, Conversation, Combat)
ENUM(TrackSegmentType, NULL_, Fail, Success, Reward, Combat_Deal_Damage, Combat_Take_Damage, Low_Success, Mid_Success)
ENUM(NASDegreeOfSuccess, Miss, Pass, Perfect)
ENUM(NASParticleEffect, Doof, HealthRestore, Hit, HitLarge, Poof, Pow, Restore, Search, Smoke, Sploosh, Thbam, Punch)
ENUM(NASActionTargetingType, None, All, All_NPC, Enemy_NPC, Friendly_NPC, Interactable, Interactable_Enemy_NPC, Interactable_Friend_NPC)

struct Action {                            // what a verb of the rooms does in the street
    Text Id;                               // the verb's
    Text Name, Description;                // for whoever looks through the tables
    NASActionTargetingType TargetingType{};
    NASWordClass Class{};                  // who has no word of their own for it says what one says when one acts, thinks or talks
    NASTrackType TrackType{};
    NASSentenceStructure SentenceStructure = NASSentenceStructure::Version01_Adv_Ver_Adj_Nou;
    DistransitiveArticleAndPrepositionPair DistransitiveArtPrepPair{};
    VerbResolveActon ResolveVerbBy{};
    bool HasCustomBehaviour = false;
    bool SkipTracks = false;               // no game of skill, whatever the thing asks for
    Text AnimationTriggerId;               // of the hero, while it is done; empty: as its behaviour has it
    float AnimationTriggerTime = 0;        // seconds until it shows what comes of it; 0: as its behaviour has it
    bool IsOneShot = false;                // a thing hears it once
    bool AffectsHeroHealth = false;        // a word that doesn't suit costs a heart
    DESCRIBED(Action);
};

struct TrackLineBlueprint {
    List<TrackSegmentType> Segments = EMPTY;
    DESCRIBED(TrackLineBlueprint);
};

struct Adjective {                         // what a thing is like, and so, how it wants to be treated
    Text Id, Name;
    Text Description;                      // said when a word didn't suit: a hint, and no blame
    AdjectiveSFXGroup SoundsEffectType{};  // heard when it comes into the sentence
    List<TrackLineBlueprint> TrackLineBlueprints = EMPTY;
    DESCRIBED(Adjective);
};

struct AdjectiveDeck {                     // the adverbs for all that want to be treated alike: from them come the decks of each thing
    Text Id, Name;
    List<Text> MissAdverbs = EMPTY, PassAdverbs = EMPTY, PerfectAdverbs = EMPTY;
    DESCRIBED(AdjectiveDeck);
};

struct NASHeroData {                       // the adverbs that a hero can use
    Text Id, Name;                         // the hero's
    List<Text> AdverbIds = EMPTY;
    DESCRIBED(NASHeroData);
};

struct AdverbDeck {                        // what several heroes say with verbs of a class
    Text Id, Name;
    Text CharacterId;                      // if it is one hero's alone
    NASWordClass DeckClass{};
    List<Text> AdverbIds = EMPTY;
    DESCRIBED(AdverbDeck);
};

struct NASReaction {
    Text IfActiveState;                    // only while the thing is in it; empty: always
    Text IfItem;                           // only to this thing; empty: to any
    NASIO Input{};
    NASBehaviour Behaviour{};
    Text Value;                            // what the behaviour makes of it: a state, a thing, a place
    DESCRIBED(NASReaction);
};

struct Trait {                             // something that can be done with a thing, or that it answers to
    Text Id, Name;
    List<Text> ActionIds = EMPTY;
    List<Text> AdjectiveIds = EMPTY;       // the first that the noun is like counts here
    List<Text> BlockedByStates = EMPTY;    // of the thing,
    List<Text> BlockedByEnvironmentStates = EMPTY;             // or of any other in the event
    NASIO BehaviourOutput{};               // what its target hears
    NASIO AreaOfEffectTrigger{};           // what all hear that stand near, afterwards
    int SkillLevel = 0;                    // from 1 to 4: a game of skill decides
    List<Text> TrackSegments = EMPTY;
    List<NASReaction> Reactions = EMPTY;   // one after the other
    DESCRIBED(Trait);
};

struct State {                             // of a thing; those without a record are its own
    Text Id, Name;                         // the thing's, and the state's: "Balloon_BALL_Wet"
    NASInteractableStateType Type{};
    bool IsBlockingState = false;
    DESCRIBED(State);
};

struct InteractiableAdjectiveDeck {        // the adverbs for one kind of thing, when it is like that; by core word
    Text InteractiableId, AdjectiveId;
    List<Text> AdverbsMiss = EMPTY, AdverbsPass = EMPTY, AdverbsPerfect = EMPTY;
    TrackDegreeOfSuccess DegreeOf(std::string_view adverb) const;
    DESCRIBED(InteractiableAdjectiveDeck);
};

struct Interactable {                      // a kind of thing
    Text Id, Name, Description;
    NASInteractableType Type{};
    NASObjectSize Size = NASObjectSize::Medium;
    Text AudioId;
    List<InteractiableAdjectiveDeck> InteractiableAdjectiveDecks = EMPTY;
    bool IsNamed = false;                  // "Pim", not "the girl"
    bool IsContainer = false;              // others go into it, not onto it
    List<Text> TraitIds = EMPTY;

    const InteractiableAdjectiveDeck* GetAdjectiveDeck(const Text& adjectiveId) const;     // or none
    DESCRIBED(Interactable);
};

struct TrackSegment {                      // a piece of a track, by the id that traits name
    Text Id, Name;
    TrackSegmentType Type{};
    Text Template;                         // what it looks like
    DESCRIBED(TrackSegment);
};

// Small words of a sentence: "the", "I'll", "to the"
struct Article { Text Id, Name, Description; DESCRIBED(Article); };
struct SubjectAndModelVerb { Text Id, Name, Description; DESCRIBED(SubjectAndModelVerb); };
struct PrepositionAndArticle { Text Id, Name, Description; DESCRIBED(PrepositionAndArticle); };

struct QuestCompleteEvent {                // one of several things that must be so
    Text InteractableInstance;
    NASQuestRule QuestRule{};
    Text StateId;                          // or the thing that was given
    DESCRIBED(QuestCompleteEvent);
};

// Every record of a kind lies below Data/ and the name of its class. Each kind is read once in a game.
struct NASDataHandler {
    template<class T> using Records = std::vector<std::shared_ptr<const T>>;

    template<class T> static const Records<T>& GetObjectList() {
        auto& shelf = World::current().part<Shelf<T>>();
        if (!shelf.all.empty()) return shelf.all;
        shelf.all = recordsIn<T>("Data/" + engine::type_of<T>().name + "/");
        std::set<std::string> ids;
        for (auto& record : shelf.all) if (!ids.insert(record->Id.str()).second)
                logError("Data/" + engine::type_of<T>().name + " has the id " + record->Id.str() + " twice; the first one counts.");
        return shelf.all;
    }
    template<class T> static std::shared_ptr<const T> GetObjectByID(std::string_view id) {          // or none
        auto& all = GetObjectList<T>();
        auto found = std::ranges::find_if(all, [=](auto& record) { return record->Id == id; });
        return found == all.end() ? nullptr : *found;
    }

private:
    template<class T> struct Shelf {
        explicit Shelf(World&) {}
        Records<T> all;
    };
};

}
