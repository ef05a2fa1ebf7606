// The cast of all stories: heroes, their alter egos, villains and others, and the relations between them.
#pragma once
#include "game/Game.h"
#include "game/MissionsEngine/Availability.h"
#include <memory>

ENUM(QuenorWritersToolTag, Hero, AlterEgo, Location, MastermindGroup, Mastermind, Villains, Henchmen, AltHeroes, Generic, Ally, NPC)

struct Actor {
    Text UniqueID;                         // unique in the whole library; for heroes, the hero id
    Text Name;
    ::Availability Availability{};
    Map<QuenorWritersToolTag, List<Text>> RelatedActors;

    Actor() = default;
    Actor(Text id, Text name) : UniqueID(std::move(id)), Name(std::move(name)) {}
    virtual ~Actor() = default;
    List<Text> GetRelatedActors(QuenorWritersToolTag) const;
    void AddRelatedActor(QuenorWritersToolTag, const Text& id);        // does nothing if this actor is already related in the same way
    void RemoveRelatedActor(QuenorWritersToolTag, const Text& id);
    DESCRIBED(Actor);
};

struct HeroStat {
    Text Category;
    int Level = 0;
    DESCRIBED(HeroStat);
};
struct HeroAction {
    Text Name, Action;                     // Action: id of an action; Name: what this hero calls it
    bool UseUnlockThreshold = false;       // true: locked until the player's progress with this hero reaches UnlockThreshold
    int UnlockThreshold = 0;
    DESCRIBED(HeroAction);
};
struct Hero : Actor {
    Text Description;
    List<HeroStat> HeroStats;
    List<HeroAction> HeroActions;
    using Actor::Actor;
    bool HasAlterEgo() const { return RelatedActors.contains(QuenorWritersToolTag::AlterEgo); }
    DESCRIBED(Hero);
};
struct AlterEgo : Actor { using Actor::Actor; DESCRIBED(AlterEgo); };
struct Location : Actor {
    Text AssociatedRegionID;
    using Actor::Actor;
    void SetAssociatedRegionID(const Text& regionId);          // also sets the location's own id and name to those of the region
    DESCRIBED(Location);
};
struct Mastermind : Actor { using Actor::Actor; DESCRIBED(Mastermind); };
struct MastermindGroup : Actor {
    List<Mastermind> Masterminds = NONE;
    MastermindGroup() = default;
    MastermindGroup(Text id, Text name) : Actor(std::move(id), std::move(name)), Masterminds() {}
    DESCRIBED(MastermindGroup);
};
struct Villain : Actor { using Actor::Actor; DESCRIBED(Villain); };
struct Henchmen : Actor { using Actor::Actor; DESCRIBED(Henchmen); };
struct Ally : Actor { using Actor::Actor; DESCRIBED(Ally); };
struct GenericActor : Actor { using Actor::Actor; DESCRIBED(GenericActor); };

struct ActorsPerHero {                     // the actors for each role in a story, if the player has chosen the hero `heroID`
    Text heroID;
    Text henchmen = "", villain = "", mastermind = "", ally = "";
    DESCRIBED(ActorsPerHero);
};

using ActorRecord = std::shared_ptr<const Actor>;

struct ActorLibrary {
    Map<QuenorWritersToolTag, List<ActorRecord>> Actors;
    DESCRIBED(ActorLibrary);
};
