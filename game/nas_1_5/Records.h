// Records for sentences in the street. Verbs, adverbs and their synonyms are those of the rooms (game/nas/Words.h); the records here only
// add what they do in the street. docs/street.md explains how to write an event.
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

// Effects that things have on each other. A Trait can output an effect, and other things can react to it (NASReaction::Input). A reaction
// with the input `Itself` isn't caused by another thing, but by a sentence that uses the thing.
ENUM(NASIO, Itself, Wet, Burn, Hit, Electrify, Give = 50)
ENUM(NASBehaviour, Move, ChangeState, RemoveState, RevealObject, Throw, Consume, Give, Break, Attacked = 50, Comfort = 100, Question)
ENUM(TrackDegreeOfSuccess, Fail, Low_Success, Mid_Success, Perfect_Success)
ENUM(NASWordClass, Physical, Utility, Conversation)
ENUM(AdjectiveSFXGroup, NO_SFX, Light, Medium, Strong)
ENUM(NASQuestRule, IsInState, IsNotInState, QuestItemDelivered)
ENUM(NASInteractableStateType, Base, Additional)               // Additional states are displayed on top of a Base state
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

struct Action {                            // settings of a verb for events in the street
    Text Id;                               // id of the verb
    Text Name, Description;                // texts that help designers who read the tables
    NASActionTargetingType TargetingType{};
    NASWordClass Class{};                  // selects the AdverbDeck for heroes who don't have enough adverbs themselves
    NASTrackType TrackType{};
    NASSentenceStructure SentenceStructure = NASSentenceStructure::Version01_Adv_Ver_Adj_Nou;
    DistransitiveArticleAndPrepositionPair DistransitiveArtPrepPair{};
    VerbResolveActon ResolveVerbBy{};
    bool HasCustomBehaviour = false;
    bool SkipTracks = false;               // true: never leads to a skill game, even if Trait::SkillLevel is set
    // The hero's animation for a NASComfortBehaviour; empty: the usual one. Other behaviours have fixed animations.
    Text AnimationTriggerId;
    float AnimationTriggerTime = 0;        // seconds from the start of that animation to its effect; 0: the usual time
    bool IsOneShot = false;                // true: can succeed only once with each thing
    bool AffectsHeroHealth = false;        // true: an unsuitable adverb costs the hero a heart
    DESCRIBED(Action);
};

struct TrackLineBlueprint {
    List<TrackSegmentType> Segments;
    DESCRIBED(TrackLineBlueprint);
};

struct Adjective {                         // describes a thing, and decides which adverbs suit it
    Text Id, Name;
    Text Description;                      // a hint that the thing gives after an unsuitable adverb
    AdjectiveSFXGroup SoundsEffectType{};  // sound when the adjective is added to the sentence
    List<TrackLineBlueprint> TrackLineBlueprints;
    DESCRIBED(Adjective);
};

// The adverbs that suit a group of adjectives badly, well or perfectly. The generators copy these three lists into the
// InteractiableAdjectiveDecks of things.
struct AdjectiveDeck {
    Text Id, Name;
    List<Text> MissAdverbs, PassAdverbs, PerfectAdverbs;
    DESCRIBED(AdjectiveDeck);
};

struct NASHeroData {                       // the hero's own adverbs
    Text Id, Name;                         // id and name of the hero
    List<Text> AdverbIds;
    DESCRIBED(NASHeroData);
};

struct AdverbDeck {                        // adverbs for one class of verbs; several heroes can share a deck
    Text Id, Name;
    Text CharacterId;                      // set only if the deck belongs to a single hero
    NASWordClass DeckClass{};
    List<Text> AdverbIds;
    DESCRIBED(AdverbDeck);
};

struct NASReaction {
    Text IfActiveState;                    // the thing reacts only in this state; empty: in any state
    Text IfItem;                           // the thing reacts only to this other thing; empty: to any thing
    NASIO Input{};
    NASBehaviour Behaviour{};
    Text Value;                            // argument of the behaviour: a state, a thing, a place or an effect
    DESCRIBED(NASReaction);
};

struct Trait {                             // something that can be done with a thing, or an effect that it reacts to
    Text Id, Name;
    List<Text> ActionIds;
    List<Text> AdjectiveIds;               // the sentence shows the first of these that the thing has
    List<Text> BlockedByStates;            // states of this thing that disable the trait
    // States that disable the trait while any visible thing in the event is in one of them.
    List<Text> BlockedByEnvironmentStates;
    NASIO BehaviourOutput{};               // effect on the sentence's target
    NASIO AreaOfEffectTrigger{};           // spreads this effect to all things nearby, after the reactions
    // Level of the skill game that decides whether the sentence succeeds: 1 to 4. 0: no skill game.
    int SkillLevel = 0;
    List<Text> TrackSegments;
    List<NASReaction> Reactions;           // executed one after the other
    DESCRIBED(Trait);
};

struct State {                             // a state that a thing can change into
    Text Id, Name;                         // Id: the thing and the state, as in "Balloon_BALL_Wet"
    NASInteractableStateType Type{};
    bool IsBlockingState = false;
    DESCRIBED(State);
};

struct InteractiableAdjectiveDeck {        // how well adverbs suit a thing of this kind that has this adjective
    Text InteractiableId, AdjectiveId;
    List<Text> AdverbsMiss, AdverbsPass, AdverbsPerfect;
    TrackDegreeOfSuccess DegreeOf(std::string_view adverb) const;
    DESCRIBED(InteractiableAdjectiveDeck);
};

struct Interactable {                      // a kind of thing that sentences in the street can use
    Text Id, Name, Description;
    NASInteractableType Type{};
    NASObjectSize Size = NASObjectSize::Medium;
    Text AudioId;
    List<InteractiableAdjectiveDeck> InteractiableAdjectiveDecks;
    bool IsNamed = false;                  // true: the name is a proper name, such as "Pim", and not a noun, such as "girl"
    bool IsContainer = false;              // true: other things go into this one, not onto it
    List<Text> TraitIds;

    const InteractiableAdjectiveDeck* GetAdjectiveDeck(const Text& adjectiveId) const; // null if the thing has no deck for this adjective
    DESCRIBED(Interactable);
};

struct TrackSegment {                      // part of a skill game's track. The game doesn't use these records so far
    Text Id, Name;
    TrackSegmentType Type{};
    Text Template;                         // path of the template that displays this part
    DESCRIBED(TrackSegment);
};

// Articles, pronouns and prepositions of a sentence: "the", "I'll", "to the"
struct Article { Text Id, Name, Description; DESCRIBED(Article); };
struct SubjectAndModelVerb { Text Id, Name, Description; DESCRIBED(SubjectAndModelVerb); };
struct PrepositionAndArticle { Text Id, Name, Description; DESCRIBED(PrepositionAndArticle); };

struct QuestCompleteEvent {                // one condition of a quest. The quest is complete when all its conditions are met
    Text InteractableInstance;
    NASQuestRule QuestRule{};
    Text StateId;                          // name of the state, such as "Wet", or id of the thing that was given
    DESCRIBED(QuestCompleteEvent);
};

// Loads the records of a class from the folder "Data/<class>/", once per game.
struct NASDataHandler {
    template<class T> using Records = std::vector<std::shared_ptr<const T>>;

    template<class T> static const Records<T>& GetObjectList() {
        auto& cache = World::current().part<RecordCache<T>>();
        if (!cache.all.empty()) return cache.all;
        cache.all = recordsIn<T>("Data/" + engine::type_of<T>().name + "/");
        std::set<std::string> ids;
        for (auto& record : cache.all) if (!ids.insert(record->Id.str()).second)
                logError("Data/" + engine::type_of<T>().name + " has the id " + record->Id.str() + " twice; the first one counts.");
        return cache.all;
    }
    template<class T> static std::shared_ptr<const T> GetObjectByID(std::string_view id) { // null if there is no such record
        auto& all = GetObjectList<T>();
        auto found = std::ranges::find_if(all, [=](auto& record) { return record->Id == id; });
        return found == all.end() ? nullptr : *found;
    }

private:
    template<class T> struct RecordCache {
        explicit RecordCache(World&) {}
        Records<T> all;
    };
};

}
