// The front of one of the player's comics: who played which story. A series may have drawn covers of its own; all others look like
// Prefabs/UI/Comics/Cover, with the hero in the series' pictures (Data/Stories/).
#pragma once
#include "engine/core/List.h"
#include "game/VelmoTheater/Comic.h"

struct CoverPicture {
    Text Title;                                // of the issue
    std::string Scene = "Cards/Meanings/Finisher", Thing, Pose = "Cheer", Face = "Happy";
    DESCRIBED(CoverPicture);
};
struct SeriesPictures {                        // Data/Stories/TheCometCake.xml
    CoverPicture Series;
    List<CoverPicture> Issues;                 // by their number
    DESCRIBED(SeriesPictures);
};

// In a parent, in its middle. It is as large as its template says.
Ref<Object> makeComicCover(const Comic& comic, Ref<Object> parent);
void dressComicCover(Object& cover, const Comic& comic);       // one that stands there already, and was never shown
void dressSeriesCover(Object& cover, const Text& seriesTitle, const std::string& heroId);      // of the whole series

void dressCover(Object& cover, const std::string& heroId, const CoverPicture& shown, const Text& title);

std::string heroName(const std::string& heroId);               // "Tovira"; an unknown one keeps its id
