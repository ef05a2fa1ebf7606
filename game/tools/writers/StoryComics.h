// The comics of a story, before and after its acts: their elements in the story's file (docs/stories.md), and the records that the tool
// shows.
#pragma once
#include "game/MissionsEngine/Series.h"
#include "game/tools/text/XmlText.h"
#include <vector>

struct ActComic {
    WritersToolSceneType scene;
    int act;                                   // index of the comic's act, from 0; -1: the comic after the whole story
    const char *name, *suffix;                 // the comic's name: "intro" in the story's file, and "Intro" in the names of generated files
    // Returns the name of the generated comic for this hero; if `hero` is empty, of the comic for all heroes. Returns an empty text if
    // there is no such comic.
    std::string generatedName(const Series& series, const std::string& hero = {}) const;
};
// Lists all comics that the story can have: for example, one before and one after each act.
std::vector<ActComic> comicsOf(const Series& series);

// A hero can have their own comic in place of the one for all heroes. ownScene returns it, or null if the hero has none.
const WritersToolScene* ownScene(const Series& series, WritersToolSceneType scene, const std::string& hero);

// Returns the comic's element in the story's file, such as <intro hero="kestro">; null if there is none.
pugi::xml_node findComic(pugi::xml_node story, const ActComic& comic, const std::string& hero = {});
pugi::xml_node addComic(pugi::xml_node story, const ActComic& comic, const std::string& hero = {});
// Gives the hero a copy of the comic for all heroes, or removes the hero's own comic.
void toggleOwnComic(pugi::xml_node story, const ActComic& comic, const std::string& hero);

std::vector<pugi::xml_node> panelsIn(pugi::xml_node comic);
void movePanel(pugi::xml_node comic, int from, int to);
// Writes the differences between two versions of a panel into its element. `before` is null for a new panel.
void writePanel(pugi::xml_node element, const WritersToolScenePanel* before, const WritersToolScenePanel& after);
// Panels that show the usual background of their act don't name it, so they follow the act to another place. Removes the setting `place`
// from panels that name this background.
void forgetUsualPlaces(pugi::xml_node act);
