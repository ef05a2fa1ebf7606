// The speech bubbles of a panel, which appear one after the other and stay visible.
#pragma once
#include "game/Game.h"
#include "game/VelmoTheater/ComicPanelSequence.h"

class DialogLocation;

struct ITheaterActiveCommicPanelDialogHandler {
    virtual ~ITheaterActiveCommicPanelDialogHandler() = default;
    virtual void Reset() = 0;                                  // starts again with the first bubble; visible bubbles stay
    virtual void ProceedToNextDialog() = 0;                    // shows the next bubble, if there is one
    virtual void ShowAllDialogue() = 0;
    virtual bool IsFinishedAllDialogs() const = 0;
    virtual void Construct(const List<Tarnwick::MissionSystem::ComicPanelDialog>& bubbles) = 0; // creates hidden bubbles, in this order
    virtual Ref<DialogLocation> GetPanelDialogWithId(int setId, int row) const = 0;                // null if the panel has no such location
};

// If the panel has no location for a bubble, this is logged, and the bubble is left out, so that the player needn't tap for it.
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
    std::vector<Ref<DialogLocation>> mQueuedDialogLocations;   // the locations of the bubbles, in the order in which the bubbles appear
    int mCurrentPanelDialogIndex = -1;                         // index of the latest bubble that was shown; -1: the first bubble is next
    DESCRIBED(TheaterActiveCommicPanelDialogHandler);
};
