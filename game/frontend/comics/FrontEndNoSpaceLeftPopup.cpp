#include "game/frontend/comics/FrontEndNoSpaceLeftPopup.h"
#include "engine/core/Describe.h"
#include "game/VelmoTheater/ComicBooks/ComicRecorderManager.h"
#include "game/content/SavedComics.h"
#include "game/frontend/comics/SavedComicTile.h"
#include "game/frontend/hub/FrontEndUIView.h"
#include "game/kernel/HiddenCopy.h"
#include "game/ui/ConfirmationPopups.h"
#include "game/ui/UIPopupCollection.h"

DESCRIBE(FrontEndDeleteSavedComicPopup, BASE(UIPopupBase), MEMBER(GridRoot_), MEMBER(Tile_), OPERATION(OnClickCloseButton))
DESCRIBE(FrontEndNoSpaceLeftPopup, BASE(UIPopupBase), OPERATION(OnClickDeleteNow), OPERATION(OnClickSaveAtEnd))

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

void FrontEndNoSpaceLeftPopup::SetUp(const Guid& issueGuid, int issueIndex, Action onUserDesidedToSaveAtEndOfPlay) {
    mIssueGuid = issueGuid;
    mIssueIndex = issueIndex;
    OnPressOption02Action.clear();
    OnPressOption02Action.add(onUserDesidedToSaveAtEndOfPlay);
}

void FrontEndNoSpaceLeftPopup::OnClickDeleteNow() {
    OnPressOption01Action();
    auto popup = FindPopup<FrontEndDeleteSavedComicPopup>(FrontEndUIViewPopups::FrontEndDeleteCommicPopUp);
    if (!popup || popup->IsVisible()) return;
    popup->SetUp(mIssueGuid, mIssueIndex);
    popup->OnClose.add(this, &FrontEndNoSpaceLeftPopup::OnDeletePopupClosed);
    popup->Show();
}

void FrontEndNoSpaceLeftPopup::OnDeletePopupClosed(Ref<UIPopupBase> popup) {
    popup->OnClose.remove(this, &FrontEndNoSpaceLeftPopup::OnDeletePopupClosed);
    if (ComicRecorderManager::Get()->HaveFreeComicSpace(mIssueGuid, mIssueIndex)) Hide();
}
