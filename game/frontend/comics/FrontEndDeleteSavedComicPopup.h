// All places for comics of a story are taken: which one shall go? It closes as soon as one has gone, and who opened it looks whether
// there is room now.
#pragma once
#include "engine/core/Guid.h"
#include "game/ui/UIPopupBase.h"

class FrontEndDeleteSavedComicPopup : public UIPopupBase {
public:
    EnumName GetPopupId() const override;
    void SetUp(const Guid& seriesId, int issueNumber);
    void OnClickCloseButton();                 // asks first

private:
    void Close() { Hide(); }
    Ref<Object> GridRoot_, Tile_;
    DESCRIBED(FrontEndDeleteSavedComicPopup);
};
