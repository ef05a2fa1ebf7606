// The view of the sentence mode: sentences are made on its first screen, the word game has the second, the third lies over the comics.
#pragma once
#include "game/ui/UIScreenBase.h"
#include "game/ui/UIViewBase.h"

namespace engine { class Label; class Puppet; }
class BtnBackWidgets;

ENUM(NASViewScreens, Default, WordGame, PanelScreen)
ENUM(NASViewPopUps, AvailableForCharacters, WordUnlock)

namespace Tarnwick::NAS {

class NASObjectiveBar;

struct CounterColourSet {                      // of a number that gets serious
    Colour Face, Outline, Underlay, Glow;
    void ApplyTo(Label&) const;
    DESCRIBED(CounterColourSet);
};

class NASEventUIView : public UIOverlayViewBase {
public:
    void Construct() override;                 // in the hero's colours
    DESCRIBED(NASEventUIView);
};

class NASDefaultScreen : public UIOverlayScreenBase {
public:
    void Back() override;                      // leaves the event; in the tutorial, to its street. Nothing while a comic plays
    DESCRIBED(NASDefaultScreen);
};

class NASFinalPanelScreen : public UIOverlayScreenBase {
public:
    void Back() override {}
    void SetTurns(int turns, int maxTurns, const CounterColourSet&);           // is seen on this panel and the next one
    void HideTurnCounter();
    void SetObjectiveBar(const std::string& text, engine::Action onComplete);  // a notice for a while
    void DisableObjectiveBar();

private:
    Routine WaitToHideObjectiveBar(engine::Action onComplete);
    void OnNextPanel();

    Ref<NASObjectiveBar> ObjectiveBar_;
    float TimeToHide_ = 4;
    Ref<Label> TurnsText_;
    Ref<Object> TurnsCounter_;
    bool mTurnsDisplayed = true;               // the next panel keeps them
    Ref<Run> mNotice;
    DESCRIBED(NASFinalPanelScreen);
};

}
