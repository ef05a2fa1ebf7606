// The mode in which the player reads a comic: the SelectedComic of ComicRecorderManager. The back button leads to the page with the
// player's comics. But if the player has just finished a story, a popup asks whether to keep its comic. Then the story's next part starts,
// or the front end opens.
#pragma once
#include "game/ui/PopupOptions.h"
#include "game/ui/UIPopupBase.h"
#include "game/ui/UIScreenBase.h"
#include "game/ui/ViewContext.h"
#include "engine/core/Guid.h"

ENUM(ComicViewerUIViewScreens, Default)
ENUM(ComicViewerUIViewPopups, ComicSaveOrReplaceOrNoPopup)

class ComicViewerContext : public ViewContext {
public:
    Routine OnEnterContextIEnu() override;
    Routine OnExitContextIEnu(EnumName nextContext) override;
    void ChooseForShortcut(std::vector<std::string>& words) override;          // selects the first saved comic
    DESCRIBED(ComicViewerContext);
};

class ComicViewerScreen : public UIOverlayScreenBase {
public:
    EnumName GetScreenId() const override { return ComicViewerUIViewScreens::Default; }
    void Show() override;
    void Back() override;

private:
    void PointAtNextButton(); // the pointing hand shows the button for the next page; after the last page, it shows the back button
    void LeaveStory();                         // switches to the story's next part, or to the front end
    DESCRIBED(ComicViewerScreen);
};

// After a story, asks whether to keep its comic. If there is room for it, the comic was saved before the popup opens: so it isn't lost if
// the player closes the game instead of answering. If there is no room, the player can delete an older comic, or not keep the new one. In
// this case, the button that deletes nothing moves, so that children who can't read yet choose that one. The popup stays open until the
// player answers.
class ComicSaveOrReplaceOrNoPopup : public UIPopupBase, public IPopupWithTwoActions {
public:
    EnumName GetPopupId() const override { return ComicViewerUIViewPopups::ComicSaveOrReplaceOrNoPopup; }
    void Show() override;
    void OnClickSaveOrReplaceButton();
    void OnClickNoSave();

private:
    bool HasPlace() const;
    void SaveCurrentComicAndCloseThePopup();
    void OpenReplaceComicPopUp();
    void DeleteCommicPopupInterface_OnClose(Ref<UIPopupBase> popup);

    Ref<Object> Place_, Full_;                 // Place_: texts and buttons if there is room for the comic; Full_: if there is none
    Guid mCurrentSeriesId;
    int mCurrentIssueNumber = 0;
    DESCRIBED(ComicSaveOrReplaceOrNoPopup);
};
