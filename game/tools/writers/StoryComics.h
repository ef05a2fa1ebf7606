// The comics of a story, before and after its acts. Converts the tool's panels into the form that the story's file has (docs/stories.md).
#pragma once
#include "game/MissionsEngine/Series.h"
#include "game/tools/writers/StoryText.h"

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
WritersToolScene& sceneFor(Series& series, WritersToolSceneType scene, const std::string& hero);
inline const WritersToolScene& sceneFor(const Series& series, WritersToolSceneType scene, const std::string& hero) {
    return sceneFor(const_cast<Series&>(series), scene, hero);
}
// Gives the hero a copy of the comic for all heroes, or removes the hero's own comic.
void toggleOwnScene(Series& series, WritersToolSceneType scene, const std::string& hero);

std::vector<StoryPanel> panelsOf(const Series& series, const ActComic& comic, const std::string& hero = {});
// Gives each new panel a picture number, as the build does. The random details of the panel, such as poses, depend on this number.
void numberPictures(Series& series);
