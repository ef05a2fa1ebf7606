// The speech bubbles of a panel, which appear one after the other and stay.
#pragma once
#include "game/Game.h"
#include "game/VelmoTheater/ComicPanelSequence.h"

class DialogLocation;

struct ITheaterActiveCommicPanelDialogHandler {
    virtual ~ITheaterActiveCommicPanelDialogHandler() = default;
    virtual void Reset() = 0;                                  // what is shown already stays
    virtual void ProceedToNextDialog() = 0;                    // shows the next one, if there is one
    virtual void ShowAllDialogue() = 0;
    virtual bool IsFinishedAllDialogs() const = 0;
    virtual void Construct(const List<Tarnwick::MissionSystem::ComicPanelDialog>& bubbles) = 0;           // hidden, in this order
    virtual Ref<DialogLocation> GetPanelDialogWithId(int setId, int row) const = 0;                       // or none
};

// A bubble for which the panel has no location is reported and left out: it costs no tap.
class TheaterActiveCommicPanelDialogHandler : public Component, public ITheaterActiveCommicPanelDialogHandler {
public:
    void Reset() override { mCurrentPanelDialogIndex = -1; }
    void ProceedToNextDialog() override;
    void ShowAllDialogue() override;
    bool IsFinishedAllDialogs() const override { return int(mQueuedDialogLocations.size()) == mCurrentPanelDialogIndex + 1; }
    void Construct(const List<Tarnwick::MissionSystem::ComicPanelDialog>& bubbles) override;
    Ref<DialogLocation> GetPanelDialogWithId(int setId, int row) const override;

    int BubbleCount() const { return int(mQueuedDialogLocations.size()); }

    Ref<Object> RootOfDialogs_;

private:
    void Created() override;
    std::vector<Ref<DialogLocation>> mQueuedDialogLocations;   // by bubble
    int mCurrentPanelDialogIndex = -1;                         // of the last one that is shown
    DESCRIBED(TheaterActiveCommicPanelDialogHandler);
};
