// The game saves only a limited number of comics of each act of a story. These popups appear when there is no space for another one.
#pragma once
#include "engine/core/Guid.h"
#include "game/ui/PopupOptions.h"
#include "game/ui/UIPopupBase.h"

// Lets the player delete one of the act's comics. The popup closes when a comic was deleted, or when the player closes it. The code that
// opened the popup must then check whether there is space.
class FrontEndDeleteSavedComicPopup : public UIPopupBase {
public:
    void SetUp(const Guid& seriesId, int issueNumber);
    void OnClickCloseButton();                 // closes the popup after a confirmation

private:
    void Close() { Hide(); }
    Ref<Object> GridRoot_, Tile_;
    DESCRIBED(FrontEndDeleteSavedComicPopup);
};

// Shown before an act starts. The player can delete a comic now, or decide at the end of the act. If they delete one, the popup closes as
// soon as there is space.
class FrontEndNoSpaceLeftPopup : public UIPopupBase, public IPopupWithTwoActions {         // action 1: delete a comic now; 2: decide later
public:
    void SetUp(const Guid& issueGuid, int issueIndex, Action onUserDesidedToSaveAtEndOfPlay);
    void OnClickDeleteNow();
    void OnClickSaveAtEnd() { OnPressOption02Action(); }

private:
    void OnDeletePopupClosed(Ref<UIPopupBase> popup);

    Guid mIssueGuid;
    int mIssueIndex = 0;
    DESCRIBED(FrontEndNoSpaceLeftPopup);
};
