// Changes the cast of the game, which is described by two files: Figures/Cast.xml has the names and looks of people,
// WritersTool/ActorLibrary.xml has their roles in stories and their relations. All other entries stay exactly as they are.
//
//   Cast::Set("Gloop", "hairstyle", "mohawk");
//   ActorLibraryFile::AddActorToLibrary(QuenorWritersToolTag::Villains, Villain("Crumble", "Lady Crumble"));
//
// A new person can appear in stories as soon as UpdateFigures has made their figure.
#pragma once
#include "game/MissionsEngine/QuenorWritersToolActorLibrary.h"
#include <functional>

struct Cast {
    static constexpr auto File = "Figures/Cast";
    using Settings = std::vector<std::pair<std::string, std::string>>;

    static std::vector<std::string> All(const std::string& setting);           // returns the value of this setting for each person
    static Settings Look(const std::string& id);               // returns all settings of a person
    static bool Has(const std::string& id) { return !Get(id, "id").empty(); }
    static bool IsFree(const std::string& id); // true if a new person can have this id
    static std::string Get(const std::string& id, const std::string& setting);
    static void Set(const std::string& id, const std::string& setting, const std::string& value); // an empty value removes the setting
    // Adds a person to the cast. In the file, the new person comes behind the one with the id `after`.
    static void Add(const std::string& id, const Settings& settings, const std::string& after);
    static void Remove(const std::string& id);

    // Updates the paper figures and the templates of the cast, as the build does. `before` is an earlier text of Cast.xml: makes figures
    // for people whose look has changed since then and for people without a figure, and deletes the figures of people who were removed.
    static void UpdateFigures(const std::string& before);
};

struct ActorLibraryFile : QuenorWritersToolActorLibrary {
    static constexpr auto File = "WritersTool/ActorLibrary";

    // Does nothing if the actor's id is taken, or if the tag is AltHeroes or NPC.
    static void AddActorToLibrary(QuenorWritersToolTag, const Actor&);
    static void RemoveActorFromLibrary(std::string_view id);
    static void ChangeActor(std::string_view id, const std::function<void(Actor&)>& how);      // throws if there is no such actor
};
