// Records the comics that the player sees during a story, in their order, for the player's own comic book. Comics that are shown during an
// event are kept separately until the event is over. If the player hasn't won the event, its comics are usually dropped. Only
// a StoryBeat event without EventEndState::RespawnOnFail keeps them.
#pragma once
#include "game/MissionsEngine/MissionEvents.h"
#include "game/MissionsEngine/UserIssueProfiles.h"
#include "game/VelmoTheater/Comic.h"
#include "game/kernel/VelmoSingleton.h"
#include "game/world/view/UIScreenTranversalEndGame.h"

class ComicRecorderManager : public VelmoSingleton<ComicRecorderManager>, public IIssueComics {
public:
    using Strip = std::shared_ptr<Tarnwick::MissionSystem::ComicPanelSequence>;
    using Strips = List<Strip>;

    void LoadStory();                          // call it when an issue starts: comics are then recorded in the save data of this issue
    void ResetStory();
    void AddSequenceToStory(Strip strip);      // ignores a strip that is the same as the one recorded before it
    // Call it at the end of an event: adds the comics that were shown during the event to the story, or drops them.
    void SaveTempStory(EventExitResult result, bool needSaveIfFailed);
    const Strips& Story() const;               // the recorded strips, without those of an event that isn't over yet

    Tarnwick::MissionSystem::ComicPanelSequence GetFullStorySequence() const;
    // Opens the viewer even if there is no free place for the comic; the player can replace another comic later
    void ShowCurrentStoryInComicViewer() override;
    void MakeSpaceInComicViewer() override;
    void AddStoryToLibrary();                  // saves the comic, but only once; if saving fails, call it again
    // Saves the comic. If the issue's last event was won, also ends the issue. If there is no free place for the comic (see NumComicSlots),
    // or if it can't be written, returns false, and the issue stays open.
    bool KeepStory() override;
    bool HaveFreeComicSpace(const Guid& seriesId, int issueNumber) const;
    int NumComicSlots() const { return NumComicSlotsSubscription_; }           // number of comics that the player can keep of each issue
    void DeleteComic(const Comic& comic);

    Comic SelectedComic;                       // the comic that the viewer opens
    bool IsSpaceNeeded = false;                // true: the viewer is only open because there is no free place for SelectedComic

private:
    int NumComicSlotsSubscription_ = 5;
    std::shared_ptr<UserIssueProfile> mAct;    // save data in which the comics are recorded; kept even after the issue is completed
    Strips mTempStory;
    Comic mSavedComic;                         // the comic that belongs to mAct; empty until it is saved
    DESCRIBED(ComicRecorderManager);
};
