// The view of events in rooms. It has a screen for building sentences, one for the word game, and one that lies over the comics.
#pragma once
#include "game/ui/UIScreenBase.h"
#include "game/ui/UIViewBase.h"

namespace engine { class Label; class Puppet; }
class BtnBackWidgets;

ENUM(NASViewScreens, Default, WordGame, PanelScreen)
ENUM(NASViewPopUps, AvailableForCharacters, WordUnlock)

namespace Tarnwick::NAS {

class NASObjectiveBar;

struct CounterColourSet {                      // colours of the turn counter; they change when half, and when a fifth of the turns are left
    Colour Face, Outline, Underlay, Glow;
    void ApplyTo(Label&) const;
    DESCRIBED(CounterColourSet);
};

class NASEventUIView : public UIOverlayViewBase {
public:
    void Construct() override;                 // gives the back button the hero's colours
    DESCRIBED(NASEventUIView);
};

class NASDefaultScreen : public UIOverlayScreenBase {
public:
    // Leaves the event or, if the list of objectives is open, only closes the list. In the tutorial, returns to the tutorial's street. Does
    // nothing while a comic plays.
    void Back() override;
    DESCRIBED(NASDefaultScreen);
};

class NASFinalPanelScreen : public UIOverlayScreenBase {
public:
    void Back() override {}
    void SetTurns(int turns, int maxTurns, const CounterColourSet&); // shows the turns on the comic's current panel and the next one
    void HideTurnCounter();
    void SetObjectiveBar(const std::string& text, engine::Action onComplete);  // shows a notice for TimeToHide_ seconds
    void DisableObjectiveBar();

private:
    Routine WaitToHideObjectiveBar(engine::Action onComplete);
    void OnNextPanel();

    Ref<NASObjectiveBar> ObjectiveBar_;
    float TimeToHide_ = 4;
    Ref<Label> TurnsText_;
    Ref<Object> TurnsCounter_;
    bool mTurnsDisplayed = true;               // true: the number of turns stays visible on the next panel
    Ref<Run> mNotice;
    DESCRIBED(NASFinalPanelScreen);
};

}
