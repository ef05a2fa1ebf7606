#include "game/frontend/comics/FrontEndDeleteSavedComicPopup.h"
#include "engine/core/Describe.h"
#include "game/content/SavedComics.h"
#include "game/frontend/comics/SavedComicTile.h"
#include "game/kernel/HiddenCopy.h"
#include "game/ui/ConfirmationPopups.h"

DESCRIBE(FrontEndDeleteSavedComicPopup, BASE(UIPopupBase), MEMBER(GridRoot_), MEMBER(Tile_), OPERATION(OnClickCloseButton))

void FrontEndDeleteSavedComicPopup::SetUp(const Guid& seriesId, int issueNumber) {
    fill(GridRoot_, Tile_, SavedComics::GetSavedComics(seriesId, issueNumber), [this](Object& row, const Comic& comic) {
        auto tile = row.get<SavedComicTile>();
        tile->SetupComic(comic, true);
        tile->OnClick = {this, [tile](const Comic&) { tile->OnClickRemove(); }};
        tile->OnRemoved = {this, &FrontEndDeleteSavedComicPopup::Close};
    });
}

void FrontEndDeleteSavedComicPopup::OnClickCloseButton() {
    AskFirst("CLOSE?", "Close without replacing?", {"UI/Icons/MyComics", "UI/Icons/ThrowAway"},
        {this, &FrontEndDeleteSavedComicPopup::Close});
}
