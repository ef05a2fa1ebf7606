// The cast of every story: heroes, their other selves, villains and the rest, and who belongs to whom.
#pragma once
#include "game/Game.h"
#include "game/MissionsEngine/Availability.h"
#include <memory>

ENUM(QuenorWritersToolTag, Hero, AlterEgo, Location, MastermindGroup, Mastermind, Villains, Henchmen, AltHeroes, Generic, Ally, NPC)

struct Actor {
    Text UniqueID;                         // one of its own in the whole library; a hero's is the hero id
    Text Name;
    ::Availability Availability{};
    Map<QuenorWritersToolTag, List<Text>> RelatedActors = EMPTY;

    Actor() = default;
    Actor(Text id, Text name) : UniqueID(std::move(id)), Name(std::move(name)) {}
    virtual ~Actor() = default;
    List<Text> GetRelatedActors(QuenorWritersToolTag) const;
    void AddRelatedActor(QuenorWritersToolTag, const Text& id);        // once
    void RemoveRelatedActor(QuenorWritersToolTag, const Text& id);
    DESCRIBED(Actor);
};

struct HeroStat {
    Text Category;
    int Level = 0;
    DESCRIBED(HeroStat);
};
struct HeroAction {
    Text Name, Action;                     // the hero's own name for an action
    bool UseUnlockThreshold = false;       // it has to be unlocked, by this much progress
    int UnlockThreshold = 0;
    DESCRIBED(HeroAction);
};
struct Hero : Actor {
    Text Description;
    List<HeroStat> HeroStats = EMPTY;
    List<HeroAction> HeroActions = EMPTY;
    using Actor::Actor;
    bool HasAlterEgo() const { return RelatedActors.contains(QuenorWritersToolTag::AlterEgo); }
    DESCRIBED(Hero);
};
struct AlterEgo : Actor { using Actor::Actor; DESCRIBED(AlterEgo); };
struct Location : Actor {
    Text AssociatedRegionID;
    using Actor::Actor;
    void SetAssociatedRegionID(const Text& regionId);          // the region's id and name become the location's own
    DESCRIBED(Location);
};
struct Mastermind : Actor { using Actor::Actor; DESCRIBED(Mastermind); };
struct MastermindGroup : Actor {
    List<Mastermind> Masterminds;
    MastermindGroup() = default;
    MastermindGroup(Text id, Text name) : Actor(std::move(id), std::move(name)), Masterminds(EMPTY) {}
    DESCRIBED(MastermindGroup);
};
struct Villain : Actor { using Actor::Actor; DESCRIBED(Villain); };
struct Henchmen : Actor { using Actor::Actor; DESCRIBED(Henchmen); };
struct Ally : Actor { using Actor::Actor; DESCRIBED(Ally); };
struct GenericActor : Actor { using Actor::Actor; DESCRIBED(GenericActor); };

struct ActorsPerHero {                     // whom a series sets against this hero
    Text heroID;
    Text henchmen = "", villain = "", mastermind = "", ally = "";
    DESCRIBED(ActorsPerHero);
};

using ActorRecord = std::shared_ptr<const Actor>;

struct ActorLibrary {
    Map<QuenorWritersToolTag, List<ActorRecord>> Actors = EMPTY;
    DESCRIBED(ActorLibrary);
};
