#include "game/MissionsEngine/Actor.h"
#include "engine/core/Describe.h"
#include "game/MissionsEngine/MapData.h"
#include <algorithm>

DESCRIBE(Actor, MEMBER(UniqueID), MEMBER(Name), MEMBER(Availability), MEMBER(RelatedActors), DERIVED(Hero), DERIVED(AlterEgo),
    DERIVED(Location), DERIVED(MastermindGroup), DERIVED(Mastermind), DERIVED(Villain), DERIVED(Henchmen), DERIVED(Ally),
    DERIVED(GenericActor))
DESCRIBE(HeroStat, MEMBER(Category), MEMBER(Level))
DESCRIBE(HeroAction, MEMBER(Name), MEMBER(Action), MEMBER(UseUnlockThreshold), MEMBER(UnlockThreshold))
DESCRIBE(Hero, BASE(Actor), MEMBER(Description), MEMBER(HeroStats), MEMBER(HeroActions))
DESCRIBE(AlterEgo, BASE(Actor))
DESCRIBE(Location, BASE(Actor), MEMBER(AssociatedRegionID))
DESCRIBE(MastermindGroup, BASE(Actor), MEMBER(Masterminds))
DESCRIBE(Mastermind, BASE(Actor))
DESCRIBE(Villain, BASE(Actor))
DESCRIBE(Henchmen, BASE(Actor))
DESCRIBE(Ally, BASE(Actor))
DESCRIBE(GenericActor, BASE(Actor))
DESCRIBE(ActorsPerHero, MEMBER(heroID), MEMBER(henchmen), MEMBER(villain), MEMBER(mastermind), MEMBER(ally))
DESCRIBE(ActorLibrary, MEMBER(Actors))

List<Text> Actor::GetRelatedActors(QuenorWritersToolTag tag) const {
    auto* related = RelatedActors.find(tag);
    return related ? *related : List<Text>();
}

void Actor::AddRelatedActor(QuenorWritersToolTag tag, const Text& id) {
    auto& related = RelatedActors[tag];
    if (std::ranges::count(related, id) == 0) related.push_back(id);
}

void Actor::RemoveRelatedActor(QuenorWritersToolTag tag, const Text& id) {
    auto* related = RelatedActors.find(tag);
    if (!related) return;
    auto found = std::ranges::find(*related, id);
    if (found != related->end()) related->erase(found);
}

void Location::SetAssociatedRegionID(const Text& regionId) {
    UniqueID = AssociatedRegionID = regionId;
    if (auto region = MapData::Find(regionId)) Name = region->RegionName;
}
