#include "game/frontend/comics/SavedComicTile.h"
#include "engine/core/Describe.h"
#include "engine/core/Letters.h"
#include "engine/screen/Label.h"
#include "game/VelmoTheater/ComicBooks/ComicCover.h"
#include "game/content/SavedComics.h"
#include "game/ui/ConfirmationPopups.h"

DESCRIBE(SavedComicTile, OPERATION(OnClickCover), OPERATION(OnClickRemove))
DESCRIBE(ComicIssueSelectNewBanner, BASE(UINewBannerBase))

std::string completedStories(int count) { return std::to_string(count) + (count == 1 ? " completed story." : " completed stories."); }

// Shortens "23 December 2026" to "23 Dec 2026". The non-breaking spaces keep the date in one line.
static std::string ShortDate(std::string day) {
    auto month = day.find(' ') + 1, year = day.rfind(' ');
    if (year != day.npos && month + 3 < year) day.erase(month + 3, year - month - 3);
    replaceAll(day, " ", "\u00a0");
    return day;
}

void SavedComicTile::SetupComic(const Comic& comic, bool hasRemoveButton) {
    mComic = comic;
    auto cover = object().find("Cover");
    dressComicCover(*cover, comic);
    SetLabel("PLAYED: " + ShortDate(comic.SavedAt.str()) + "\nHERO: " + heroName(comic.HeroID));
    if (auto remove = cover->find("RemoveButton")) remove->setActive(hasRemoveButton);
}

void SavedComicTile::SetLabel(const std::string& words) { object().find("Label/Words")->get<Label>()->text = words; }

void SavedComicTile::OnClickRemove() {
    AskFirst("DELETE COMIC?", "Are you sure you want to delete this comic?", {"UI/Icons/ThrowAway", "UI/Icons/KeepComic"},
        {this, &SavedComicTile::Remove});
    auto popup = FindPopup(GlobalPopUps::GenericTwoButtonConfirmationPopup);
    if (!popup) return;
    // Puts this comic's cover into the picture of the answer "Yes", so that players see which comic would go.
    auto cover = makeComicCover(mComic, popup->object().find("Root/Sheet/Option01/Icon"));
    cover->transform.setPosition(Vector2{10, 44});
    cover->transform.setScale({0.3f, 0.3f, 1});
}

void SavedComicTile::Remove() {
    SavedComics::DeleteComic(mComic);
    OnRemoved();
}
