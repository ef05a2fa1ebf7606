// The game saves only a limited number of comics of each act of a story. When there is no space for another one, this popup lets the player
// delete one of them. The popup closes when a comic was deleted, or when the player closes it. The code that opened the popup must then
// check whether there is space.
#pragma once
#include "engine/core/Guid.h"
#include "game/ui/UIPopupBase.h"

class FrontEndDeleteSavedComicPopup : public UIPopupBase {
public:
    void SetUp(const Guid& seriesId, int issueNumber);
    void OnClickCloseButton();                 // closes the popup after a confirmation

private:
    void Close() { Hide(); }
    Ref<Object> GridRoot_, Tile_;
    DESCRIBED(FrontEndDeleteSavedComicPopup);
};
