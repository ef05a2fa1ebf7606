// The comics around a story's acts, as its file tells them: what is drawn in the tool, in the words of docs/stories.md.
#pragma once
#include "game/MissionsEngine/Series.h"
#include "game/tools/writers/StoryText.h"

struct ActComic {
    WritersToolSceneType scene;
    int act;                                   // -1: of the whole story, after the last one
    const char *name, *part;                   // in the story's file, and in what the game makes of it
    std::string designed(const Series& series, const std::string& hero = {}) const;        // its file. Of the hero's own; none: everybody's
};
std::vector<ActComic> comicsOf(const Series& series);          // of the acts that it has

// Heroes may have a comic of their own in place of everybody's.
const WritersToolScene* ownScene(const Series& series, WritersToolSceneType scene, const std::string& hero);       // or none
WritersToolScene& sceneFor(Series& series, WritersToolSceneType scene, const std::string& hero);
inline const WritersToolScene& sceneFor(const Series& series, WritersToolSceneType scene, const std::string& hero) {
    return sceneFor(const_cast<Series&>(series), scene, hero);
}
void toggleOwnScene(Series& series, WritersToolSceneType scene, const std::string& hero);  // it begins as a copy of everybody's

std::vector<StoryPanel> panelsOf(const Series& series, const ActComic& comic, const std::string& hero = {});
void numberPictures(Series& series);           // new panels get the picture that the game gives them
