#include "game/frontend/comics/FrontEndNoSpaceLeftPopup.h"
#include "engine/core/Describe.h"
#include "game/VelmoTheater/ComicBooks/ComicRecorderManager.h"
#include "game/frontend/comics/FrontEndDeleteSavedComicPopup.h"
#include "game/frontend/hub/FrontEndUIView.h"
#include "game/ui/UIPopupCollection.h"

DESCRIBE(FrontEndNoSpaceLeftPopup, BASE(UIPopupBase), OPERATION(OnClickDeleteNow), OPERATION(OnClickSaveAtEnd))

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
