// The mode in which the player reads a comic: the SelectedComic of ComicRecorderManager. The back button leads to the page with the
// player's comics. But if the player has just finished an act of a story, a popup asks whether to keep the comic of this act. Then the next
// act of the story starts, or the front end opens.
#pragma once
#include "game/onboarding/Guide/Pointing.h"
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
    void ChooseForShortcut(std::vector<std::string>& words) override;          // for developers: selects the first saved comic
    DESCRIBED(ComicViewerContext);
};

class ComicViewerScreen : public UIOverlayScreenBase {
public:
    EnumName GetScreenId() const override { return ComicViewerUIViewScreens::Default; }
    void Show() override;
    void Back() override;

private:
    // The pointing hand shows the button for the next page. After the last page, it shows the back button. If the viewer is only open
    // because there is no free place for the comic, the hand shows the back button at once.
    void PointAtNextButton();
    void LeaveStory();                         // switches to the next act, or to the front end
    Hint mHint;
    DESCRIBED(ComicViewerScreen);
};

// After an act, asks whether to keep its comic. If there is space for the comic, it was saved before the popup opened, so that it isn't
// lost if the player closes the game instead of answering. If there is no space, the player can delete an older comic, or not keep the new
// one. In this case, the button that deletes nothing is animated, so that children who can't read yet press that one. The popup stays open
// until the player answers.
class ComicSaveOrReplaceOrNoPopup : public UIPopupBase, public IPopupWithTwoActions {
public:
    void Show() override;
    void OnClickSaveOrReplaceButton();
    void OnClickNoSave();

private:
    bool HasSpace() const;
    void SaveCurrentComicAndCloseThePopup();
    void OpenReplaceComicPopUp();
    void DeleteCommicPopupInterface_OnClose(Ref<UIPopupBase> popup);

    // The popup's texts and buttons. SpaceLeft_ is shown if there is space for the comic, NoSpaceLeft_ if there is no space.
    Ref<Object> SpaceLeft_, NoSpaceLeft_;
    Guid mCurrentSeriesId;
    int mCurrentIssueNumber = 0;
    DESCRIBED(ComicSaveOrReplaceOrNoPopup);
};
