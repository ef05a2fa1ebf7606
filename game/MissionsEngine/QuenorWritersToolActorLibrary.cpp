#include "game/MissionsEngine/QuenorWritersToolActorLibrary.h"
#include "engine/core/World.h"
#include "game/persistence/Serialization.h"
#include <algorithm>

namespace {

struct Library {
    ActorLibrary actors;
    explicit Library(World&) { load(); }
    void load() { actors = SerializationResources::ReadFileFromXML<ActorLibrary>("WritersTool/ActorLibrary").value_or(ActorLibrary{}); }
};
Library& library() { return World::current().part<Library>(); }

ActorRecord find(const List<ActorRecord>& actors, std::string_view id) {
    auto found = std::ranges::find_if(actors, [=](auto& actor) { return actor->UniqueID == id; });
    return found == actors.end() ? nullptr : *found;
}

}

void QuenorWritersToolActorLibrary::LoadLibrary() { library().load(); }

const Map<QuenorWritersToolTag, List<ActorRecord>>& QuenorWritersToolActorLibrary::Actors() { return library().actors.Actors; }

const List<ActorRecord>* QuenorWritersToolActorLibrary::GetActors(QuenorWritersToolTag tag) { return Actors().find(tag); }

ActorRecord QuenorWritersToolActorLibrary::GetActor(QuenorWritersToolTag tag, std::string_view id) {
    auto* actors = GetActors(tag);
    return actors ? find(*actors, id) : nullptr;
}

ActorRecord QuenorWritersToolActorLibrary::GetActor(std::string_view id) {
    for (auto& [tag, actors] : Actors()) if (auto actor = find(actors, id)) return actor;
    return nullptr;
}

ActorRecord QuenorWritersToolActorLibrary::GetDefaultActor(QuenorWritersToolTag tag) {
    auto* actors = GetActors(tag);
    return actors && !actors->empty() ? actors->front() : nullptr;
}

std::vector<std::shared_ptr<const Hero>> QuenorWritersToolActorLibrary::GetHeroes() {
    std::vector<std::shared_ptr<const Hero>> heroes;
    auto* actors = GetActors(QuenorWritersToolTag::Hero);
    if (actors) for (auto& actor : *actors) if (auto hero = std::dynamic_pointer_cast<const Hero>(actor)) heroes.push_back(hero);
    return heroes;
}
