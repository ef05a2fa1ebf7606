// The comics around a story's acts, as its file tells them: what is drawn in the tool, in the words of docs/stories.md.
#pragma once
#include "game/MissionsEngine/Series.h"
#include "game/tools/writers/StoryText.h"

struct ActComic {
    WritersToolSceneType scene;
    int act;
    const char *name, *part;                   // in the story's file, and in what the game makes of it
    std::string designed(const Series& series) const;
};
const std::vector<ActComic>& actComics();

std::vector<StoryPanel> panelsOf(const Series& series, const ActComic& comic);
void numberPictures(Series& series);           // new panels get the picture that the game gives them
std::string joined(const List<engine::Text>& all);             // "HERO, Ally"
