// The mode in which one comic is read: the comic recorder's SelectedComic. The way back leads to the player's comics, or, after a
// story, through the question whether to keep it.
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
    void ChooseForShortcut(std::vector<std::string>& words) override;          // the first comic on the shelf
    DESCRIBED(ComicViewerContext);
};

class ComicViewerScreen : public UIOverlayScreenBase {
public:
    EnumName GetScreenId() const override { return ComicViewerUIViewScreens::Default; }
    void Show() override;
    void Back() override;

private:
    void PointAtWayOn();                       // the next page, and after the last one the way back
    void LeaveStory();                         // home, or on to its next part
    DESCRIBED(ComicViewerScreen);
};

// Keep it? It stands on the shelf already, if there was room: who closes the game instead of answering loses nothing. When all places are
// taken, an older one has to go first; who can't read touches the answer that throws none away. It stays open until it is answered.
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

    Ref<Object> Place_, Full_;                 // what it says and answers
    Guid mCurrentSeriesId;
    int mCurrentIssueNumber = 0;
    DESCRIBED(ComicSaveOrReplaceOrNoPopup);
};
