#include "game/VelmoTheater/Panel/TheaterActiveCommicPanelDialogHandler.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "game/VelmoTheater/Panel/DialogLocation.h"

DESCRIBE(TheaterActiveCommicPanelDialogHandler, MEMBER(RootOfDialogs_))

void TheaterActiveCommicPanelDialogHandler::Created() { if (RootOfDialogs_) RootOfDialogs_->setActive(true); }

Ref<DialogLocation> TheaterActiveCommicPanelDialogHandler::GetPanelDialogWithId(int setId, int row) const {
    for (auto& location : object().findAllBelow<DialogLocation>(Find::All))
        if (location->GetSetId() == setId && location->UniqueDialogId() == row) return location;
    return nullptr;
}

void TheaterActiveCommicPanelDialogHandler::Construct(const List<Tarnwick::MissionSystem::ComicPanelDialog>& bubbles) {
    for (auto& location : object().findAllBelow<DialogLocation>(Find::All)) location->SetDialogBoxActive(false);
    mQueuedDialogLocations.clear();
    Reset();
    for (auto& bubble : bubbles) {
        auto location = GetPanelDialogWithId(bubble.SetId, bubble.RowId);
        if (!location) {
            logWarning("the panel " + object().name + " has no place for a bubble in column " + std::to_string(bubble.SetId) + ", row "
                + std::to_string(bubble.RowId));
            continue;
        }
        location->Construct(bubble.Text, bubble.Type, bubble.Tail.get());
        mQueuedDialogLocations.push_back(location);
    }
}

void TheaterActiveCommicPanelDialogHandler::ProceedToNextDialog() {
    if (IsFinishedAllDialogs()) return;
    if (auto& next = mQueuedDialogLocations[std::size_t(++mCurrentPanelDialogIndex)]) next->SetDialogBoxActive(true);
}

void TheaterActiveCommicPanelDialogHandler::ShowAllDialogue() { while (!IsFinishedAllDialogs()) ProceedToNextDialog(); }
