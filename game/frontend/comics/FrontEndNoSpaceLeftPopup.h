// Shown before an act of a story starts, if there is no space for another comic of that act. The player can delete a comic now, or decide
// at the end of the act. If they delete one, the popup closes as soon as there is space.
#pragma once
#include "engine/core/Guid.h"
#include "game/ui/PopupOptions.h"
#include "game/ui/UIPopupBase.h"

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
