// All actors of the stories. They are read from the game's resources at the first call.
#pragma once
#include "game/MissionsEngine/Actor.h"

struct QuenorWritersToolActorLibrary {
    static const Map<QuenorWritersToolTag, List<ActorRecord>>& Actors();

    // Both functions return null if there is no such actor. Without a tag, all actors are searched, in the order of the file.
    static ActorRecord GetActor(QuenorWritersToolTag, std::string_view id);
    static ActorRecord GetActor(std::string_view id);
    static ActorRecord GetDefaultActor(QuenorWritersToolTag);              // the first actor with this tag

    static std::vector<std::shared_ptr<const Hero>> GetHeroes();
    static const List<ActorRecord>* GetActors(QuenorWritersToolTag);       // null if no actor has this tag
    static bool IsNewActor(std::string_view id) { return !GetActor(id); }
    static void LoadLibrary();             // reads the file again; if it is missing, the library is empty
};
