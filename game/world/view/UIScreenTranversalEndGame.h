// The screen at the end of an issue, which is one comic book of a story. The player can read this comic, return to the front end, or walk
// on through the city (free roam).
#pragma once
#include "game/ui/PopupOptions.h"
#include "game/ui/UIPopupBase.h"
#include "game/ui/UIScreenBase.h"

namespace engine { class Label; class Puppet; }
class Fidget;

// Interface through which UIScreenTranversalEndGame uses the recorded comic. ComicRecorderManager implements it.
struct IIssueComics {
    virtual ~IIssueComics() = default;
    // Saves the recorded comic. If the last event was won, also ends the issue. If the comic can't be saved, returns false, and the
    // issue stays open.
    virtual bool KeepStory() = 0;
    virtual void ShowCurrentStoryInComicViewer() = 0;
    // Call it if KeepStory() has returned false: opens the comic viewer, too. The pointing hand then shows the back button, which asks
    // which comic to remove.
    virtual void MakeSpaceInComicViewer() = 0;
};

// The popup at the end of an issue. When the player chooses an option, the popup stays open until Hide() is called. So if the player
// chooses free roam, but then doesn't confirm it, they can still choose another option.
class EndGamePopup : public UIPopupBase, public IPopupWithThreeOptions {
public:
    Ref<Label> Title_;                         // "The end!", or the number of the finished part
    Ref<Puppet> Hero_;                         // figure on the comic's cover
    Ref<Object> Next_;                         // button that leads to the story's next part
    Ref<Fidget> Comic_;                        // animation of the button that opens the comic

    void Show() override;
    void OnClickNext();
    void OnClickOption01() { OnPressOption01(this); }
    void OnClickOption02() { OnPressOption02(this); }
    void OnClickOption03() { OnPressOption03(this); }

private:
    Routine PlayFanfareOnceSeen();
    DESCRIBED(EndGamePopup);
};

class UIScreenTranversalEndGame : public UIOverlayScreenBase {
public:
    EnumName GetScreenId() const override;
    void Construct(Ref<UIViewBase> view) override;
    void Show() override;
    void Back() override {}                    // the back button does nothing, because the player has to choose an option of the popup

private:
    void ReadComic(Ref<UIPopupBase>);
    void GoHome(Ref<UIPopupBase>);
    bool KeepComic(); // saves the comic and ends the issue; false if the comic wasn't saved, usually because the comic shelf is full
    void AskForFreeRoam(Ref<UIPopupBase>);
    void StartFreeRoam();
    void OnPopupClosed(Ref<UIPopupBase>);
    Ref<EndGamePopup> mPopup;
    DESCRIBED(UIScreenTranversalEndGame);
};
