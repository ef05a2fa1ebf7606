// Who is in the game, for who changes it. Two files tell it: Figures/Cast.xml who somebody is and what they look like, and
// WritersTool/ActorLibrary.xml what part they play in stories, and who belongs to whom. Both are changed in place, so that whoever isn't
// meant keeps every letter.
//
//   Cast::Set("Gloop", "hairstyle", "mohawk");
//   ActorLibraryFile::AddActorToLibrary(QuenorWritersToolTag::Villains, Villain("Crumble", "Lady Crumble"));
//
// Somebody new can play in a story as soon as CutOut has made their figure.
#pragma once
#include "game/MissionsEngine/QuenorWritersToolActorLibrary.h"
#include <functional>

struct Cast {
    static constexpr auto File = "Figures/Cast";
    using Settings = std::vector<std::pair<std::string, std::string>>;

    static std::vector<std::string> All(const std::string& setting);           // everybody's
    static Settings Look(const std::string& id);               // all settings
    static bool Has(const std::string& id) { return !Get(id, "id").empty(); }
    static bool IsFree(const std::string& id); // for somebody new
    static std::string Get(const std::string& id, const std::string& setting);
    static void Set(const std::string& id, const std::string& setting, const std::string& value);          // empty: none
    static void Add(const std::string& id, const Settings& who, const Settings& look, const std::string& after);       // beside somebody
    static void Remove(const std::string& id);

    // Makes the figures and templates of those whose rows differ from what this text of the file said, as the build does; who is gone loses
    // theirs.
    static void CutOut(const std::string& before);
};

struct ActorLibraryFile : QuenorWritersToolActorLibrary {
    static constexpr auto File = "WritersTool/ActorLibrary";

    static void AddActorToLibrary(QuenorWritersToolTag, const Actor&);         // nothing when somebody has this id
    static void RemoveActorFromLibrary(std::string_view id);
    static void ChangeActor(std::string_view id, const std::function<void(Actor&)>& how);      // who is in it already
};
