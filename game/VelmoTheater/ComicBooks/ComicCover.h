// The covers of the player's comics, with the hero and the title of the story. An issue can have its own cover template for each hero. All
// others use Prefabs/UI/Comics/Cover, which shows the hero in the scene that is set in Data/Stories/.
#pragma once
#include "engine/core/List.h"
#include "engine/screen/Drawing.h"
#include "game/VelmoTheater/Comic.h"

struct CoverPicture {
    Text Title;                                // title of the issue
    std::string Scene = "Cards/Meanings/Finisher", Thing, Pose = "Cheer", Face = "Happy";
    DESCRIBED(CoverPicture);
};
struct SeriesPictures {                        // the contents of a file such as Data/Stories/TheCometCake.xml
    CoverPicture Series;
    List<CoverPicture> Issues;                 // the pictures for the covers, one for each issue
    DESCRIBED(SeriesPictures);
};

// Creates a cover in the centre of `parent`, as large as its template.
Ref<Object> makeComicCover(const Comic& comic, Ref<Object> parent);
void dressComicCover(Object& cover, const Comic& comic);       // fills an existing cover; call it before the cover is shown
void dressSeriesCover(Object& cover, const Text& seriesTitle, const std::string& heroId);      // fills the cover of a whole series

void dressCover(Object& cover, const std::string& heroId, const CoverPicture& design, const Text& title);

// Returns the thing on the cover of a series, such as the big shoe. If the cover has none, returns a picture of a book.
std::shared_ptr<const Drawing> thingOnCover(const Text& seriesTitle);

std::string heroName(const std::string& heroId);               // returns a name such as "Tovira", or the id of an unknown hero
