// An issue's story is over: the player reads the comic that came of it, goes home, or stays and walks about.
#pragma once
#include "game/ui/PopupOptions.h"
#include "game/ui/UIPopupBase.h"
#include "game/ui/UIScreenBase.h"

namespace engine { class Label; class Puppet; }
class Fidget;

// What it asks of whoever recorded the story.
struct IIssueComics {
    virtual ~IIssueComics() = default;
    virtual void AddStoryToLibrary() = 0;
    virtual bool KeepStory() = 0;              // the same; false: there is no room for it, or it can't be written
    virtual void ShowCurrentStoryInComicViewer() = 0;
};

// Stays until it is hidden: the last answer may be taken back
class EndGamePopup : public UIPopupBase, public IPopupWithThreeOptions {
public:
    Ref<Label> Title_;                         // "The end!", or which part it was
    Ref<Puppet> Hero_;                         // on the comic's cover
    Ref<Object> Next_;                         // the way to the story's next part
    Ref<Fidget> Comic_;                        // on the button that leads to it

    EnumName GetPopupId() const override;
    void Show() override;
    void OnClickNext();
    void OnClickOption01() { OnPressOption01(this); }
    void OnClickOption02() { OnPressOption02(this); }
    void OnClickOption03() { OnPressOption03(this); }

private:
    DESCRIBED(EndGamePopup);
};

class UIScreenTranversalEndGame : public UIOverlayScreenBase {
public:
    EnumName GetScreenId() const override;
    void Construct(Ref<UIViewBase> view) override;
    void Show() override;
    void Back() override {}                    // its popup has the ways out

private:
    void ReadComic(Ref<UIPopupBase>);
    void GoHome(Ref<UIPopupBase>);
    bool Complete();                           // false: the player is asked first where the comic may stand
    void AskForFreeRoam(Ref<UIPopupBase>);
    void StartFreeRoam();
    void OnPopupClosed(Ref<UIPopupBase>);
    Ref<EndGamePopup> mPopup;
    DESCRIBED(UIScreenTranversalEndGame);
};
