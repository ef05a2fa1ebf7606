#include "game/frontend/comics/SavedComicTile.h"
#include "engine/core/Describe.h"
#include "engine/screen/Label.h"
#include "game/VelmoTheater/ComicBooks/ComicCover.h"
#include "game/content/SavedComics.h"
#include "game/ui/ConfirmationPopups.h"

DESCRIBE(SavedComicTile, OPERATION(OnClickCover), OPERATION(OnClickRemove))
DESCRIBE(ComicIssueSelectNewBanner, BASE(UINewBannerBase))

std::string completedStories(int count) { return std::to_string(count) + (count == 1 ? " completed story." : " completed stories."); }

void SavedComicTile::SetupComic(const Comic& comic, bool hasRemoveButton) {
    mComic = comic;
    auto cover = object().find("Cover");
    dressComicCover(*cover, comic);
    // The label shows the date, with the first three letters of the month: "PLAYED: 23 Dec". Without a date, it shows the hero's name.
    auto day = comic.SavedAt.str();
    SetLabel(day.empty() ? heroName(comic.HeroID) : "PLAYED: " + day.substr(0, day.find(' ') + 4));
    if (auto remove = object().find("RemoveButton")) remove->setActive(hasRemoveButton);
}

void SavedComicTile::SetLabel(const std::string& words) { object().find("Label/Words")->get<Label>()->text = words; }

void SavedComicTile::OnClickRemove() {
    AskFirst("DELETE COMIC?", "Are you sure you want to delete this comic?", {this, &SavedComicTile::Remove});
}

void SavedComicTile::Remove() {
    SavedComics::DeleteComic(mComic);
    OnRemoved();
}
