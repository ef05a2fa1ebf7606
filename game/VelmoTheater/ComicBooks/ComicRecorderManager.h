// Makes the player's own comic book of a story: keeps the comics that were seen, in their order. Those of an event wait until it is
// over, and are forgotten when it wasn't won.
#pragma once
#include "game/VelmoTheater/Comic.h"
#include "game/nas/IStoryInPlay.h"
#include "game/kernel/VelmoSingleton.h"
#include "game/MissionsEngine/UserIssueProfiles.h"
#include "game/world/view/UIScreenTranversalEndGame.h"

class ComicRecorderManager : public VelmoSingleton<ComicRecorderManager>, public IIssueComics {
public:
    using Strip = std::shared_ptr<Tarnwick::MissionSystem::ComicPanelSequence>;
    using Strips = List<Strip>;

    void LoadStory();                          // of the issue that starts. What is recorded from now on goes with its saves
    void ResetStory();
    void AddSequenceToStory(Strip strip);      // unless it tells the same as the one before
    void SaveTempStory(EventExitResult result, bool needSaveIfFailed);         // an event is over
    const Strips& Story() const;               // recorded so far

    Tarnwick::MissionSystem::ComicPanelSequence GetFullStorySequence() const;
    void ShowCurrentStoryInComicViewer() override;             // where the shelf is full, the viewer asks which one may go
    void AddStoryToLibrary() override;         // once an issue; when it can't be written, it can be tried again
    bool KeepStory() override;                 // the same, and the act is over with it; false: there is no room for it
    bool HaveFreeComicSpace(const Guid& seriesId, int issueNumber) const;
    int NumComicSlots() const { return NumComicSlotsSubscription_; }           // of each issue
    void DeleteComic(const Comic& comic);

    Comic SelectedComic;                       // that the comic viewer opens

private:
    int NumComicSlotsSubscription_ = 5;
    std::shared_ptr<UserIssueProfile> mAct;    // whose comics are recorded; it stays when the issue is completed
    Strips mTempStory = EMPTY;
    Comic mKept;                               // of this act, once it is on the shelf
    DESCRIBED(ComicRecorderManager);
};
