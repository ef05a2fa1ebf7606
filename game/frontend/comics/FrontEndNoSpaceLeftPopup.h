// All places for comics of a story are taken: throw one away now, or decide when this story has ended. It stays until there is room.
#pragma once
#include "engine/core/Guid.h"
#include "game/ui/PopupOptions.h"
#include "game/ui/UIPopupBase.h"

class FrontEndNoSpaceLeftPopup : public UIPopupBase, public IPopupWithTwoActions {         // 1 delete now, 2 at the end
public:
    EnumName GetPopupId() const override;
    void SetUp(const Guid& issueGuid, int issueIndex, Action onUserDesidedToSaveAtEndOfPlay);
    void OnClickDeleteNow();
    void OnClickSaveAtEnd() { OnPressOption02Action(); }

private:
    void OnDeletePopupClosed(Ref<UIPopupBase> popup);

    Guid mIssueGuid;
    int mIssueIndex = 0;
    DESCRIBED(FrontEndNoSpaceLeftPopup);
};
