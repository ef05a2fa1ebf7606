// Everybody who plays in the stories, read from the game's resources when somebody first asks.
#pragma once
#include "game/MissionsEngine/Actor.h"

struct QuenorWritersToolActorLibrary {
    static const Map<QuenorWritersToolTag, List<ActorRecord>>& Actors();

    // Each none when there is no such actor. Without a tag all are searched, in the order of the file.
    static ActorRecord GetActor(QuenorWritersToolTag, std::string_view id);
    static ActorRecord GetActor(std::string_view id);
    static ActorRecord GetDefaultActor(QuenorWritersToolTag);              // the first

    static std::vector<std::shared_ptr<const Hero>> GetHeroes();
    static const List<ActorRecord>* GetActors(QuenorWritersToolTag);       // or none
    static bool IsNewActor(std::string_view id) { return !GetActor(id); }
    static void LoadLibrary();             // again; a missing one is empty
};
