// Runs the story that the player is in. It puts the story's events on the map of the city, starts the one where the hero stands, takes it
// back when its mode has played it, and leads on: from collecting story points to the alter ego's event, to the story's last one, to the
// comic at its end.
//
//   MissionController::Get()->StartNewIssue(seriesId, 0, "lumira", "");
//   ...
//   MissionController::Get()->CompleteActiveEvent(EventExitResult::Success, 2);       // whoever played the event, once
//
// What the map shows follows from the act's save alone (SetUpEvents). So wherever play was interrupted, it goes on from there: no event is
// lost, and none comes twice.
#pragma once
#include "game/MissionsEngine/Play/EventController.h"
#include "game/MissionsEngine/Play/MissionProgressTracker.h"
#include "game/MissionsEngine/UserSaveDataManager.h"
#include "game/nas/IStoryInPlay.h"
#include "game/onboarding/OnboardingManager.h"
#include "game/world/ExploreContext.h"
#include "game/world/events/EventMarkers.h"
#include "game/world/view/VelmoTraversalScreen.h"

namespace Tarnwick::MissionSystem {

class IssueProgressDisplay;

class MissionController : public VelmoSingleton<MissionController>,
                          public IMissions,
                          public IStoryInPlay,
                          public IActiveEvent,
                          public IExploredStory,
                          public ITraversalMissions {
public:
    // While somebody listens, as the tutorial does, they alone decide where an event leads.
    static inline Event<> OnCompleteActiveEvent;
    bool UseTestEvents_ = true;                // streets stay empty, for makers who try events in them. The game's scene says no
    Event<> OnCompleteIssue;                   // each time that the city has been entered
    Event<> OnExitStoryIntro;

    // ---- a story. False when the game has no such act; then nothing changes.
    bool StartNewIssue(const Guid& seriesId, int issueNumber, const std::string& heroId, const Text& macGuffin) override;
    bool StartNewIssue(const std::string& seriesTitle, int issueNumber, const std::string& heroId, const Text& macGuffin);
    bool StartNewIssue(std::shared_ptr<const Series> series, int issueNumber, const std::string& heroId, const Text& macGuffin);
    void ClearMission() override;              // the player leaves it
    // Remembers that the act was begun. Answers what the story goes on to be about; empty: something new.
    static Text NoteAsPlayed(const Guid& seriesId, int issueNumber);

    std::shared_ptr<const Series> ActiveSeries() const override { return mActiveSeries; }
    std::shared_ptr<const SeriesIssue> ActiveIssue() const { return mActiveIssue; }
    int ActiveIssueNumber() const override { return mActiveIssueNumber; }
    std::string ActiveHeroId() const override;
    std::string MacGuffinId() const override { return mMacGuffinID; }
    const std::string& GetMacGuffinID() const { return mMacGuffinID; }
    bool HasStory() const override { return mActiveIssue != nullptr; }
    // No story: the player only walks about
    bool IsSandboxModeOn() const override { return mIsStaying || (mActiveIssue && mActiveIssue->StoryPoints == 0); }
    bool IsNewNAS() const override { return mActiveIssue && mActiveIssue->IsNewNas; }
    bool IsAlterEgo() const override { return mSwitchToAlterEgo; }
    MissionProgressTracker& MissionTracker() const { return *mMissionProgressTracker; }
    MissionSystem::EventController& EventController() const { return *mEventController; }

    bool HaveNextIssue() const override;
    void PlayNextIssue() override;
    void StayInCity() override;                // who solved a room at once can now see what else it does
    bool IsStaying() const { return mIsStaying; }
    bool GoOnToNextIssue() override;

    // ---- the event where the hero stands
    void SetActiveEvent(const std::string& eventId) override;
    void LeaveEventPlace(const std::string& eventId) override;
    void ClearActiveEvent() { LeaveEventPlace(std::string(mEventController->ActiveEventID())); }
    EventRecord ActiveEvent() const override { return mEventController->ActiveEvent(); }
    const EventData* ActiveEventData() const override { return ActiveEvent().get(); }
    std::string TimeRemaining() const override;
    bool WasActiveEventPlayed() const override { return mEventController->IsFavourite(mEventController->ActiveEventID()); }
    void StartActiveEvent() override;
    bool IsPlayingEvent() const override { return mIsPlayingEvent; }
    void CountActiveEvent(EventExitResult exitResult, int storyPoints) override;
    void CompleteActiveEvent(EventExitResult exitResult, int storyPoints) override;        // once; whatever comes after it doesn't count
    void OnExitCurrentEvent() override;        // its mode has ended
    std::string PersistentObject(const std::string& persistentId) const override {
        return mEventController->PersistentObject(persistentId);
    }
    void RecordPersistentObject(const std::string& persistentId, const std::string& uniqueObjectId) override;

    // ---- one that is played in the street itself: no mode is entered for it, and none is left
    void SetActiveNewEvent(const std::string& eventId) { mEventController->SetActiveEvent(eventId); }
    void CompleteActiveNewEvent(EventExitResult exitResult, int storyPoints);      // counts, and is saved; it stays to be seen
    void LeaveActiveNewEvent();                // until its comic has ended: here comes what follows from it

    void ExitStoryIntro();                     // the comic before the story's last event has

    void GiveStoryPoint();                     // in development: one more. What it leads to comes with the next event that is won

    // ---- the tutorial's street
    void SetupOnboarding(const std::string& eventId);          // Tower Street, with this event of the tutorial

    // ---- for the city
    void ShowProgressPopUp() override;
    void UpdateStoryPointProgress() override;
    void CompleteIssue() override { OnCompleteIssue(); }
    void TryEvent(const std::string& eventId) override;
    void ClearEventMarkers() override;
    std::vector<std::string> PeopleAbout() const override;     // guests of the act, and the story's own people; never the hero
    Map<std::string, bool> ThingsOfPlace() const override { return mActiveIssue ? mActiveIssue->ThingsOfPlace : Map<std::string, bool>(); }
    Map<Mood, int> PedestrianMoodData() const override { return mActiveIssue ? mActiveIssue->PedestrianMoodData : Map<Mood, int>(); }

private:
    void Created() override;
    void Step(float seconds) override;
    void BeginNextIssue();
    void ChooseMacGuffin(const Text& macGuffin);
    std::string GenerateMacGuffinItem() const;
    void SetUpEvents();
    void SetUpAlterEgoEvents();
    void SetStoryEvent();
    bool SetOnBoardingEvents();
    void OfferGeneralEvents();
    void EndAlterEgo();
    void EndAct();
    void EndEvent(int storyPoints);
    void Continue(const EventData& event, bool isFollowed, int storyPoints);
    void SwitchHero(bool isAlterEgo);

    Ref<MissionProgressTracker> mMissionProgressTracker;
    Ref<MissionSystem::EventController> mEventController;
    std::vector<std::string> mEventsHere;      // around the hero; the last one that was entered is active
    std::string mJustWon;                      // a favourite, until the hero leaves its place: who wants to go on isn't asked again
    Ref<IssueProgressDisplay> mProgressDisplay;

    std::shared_ptr<const Series> mActiveSeries;
    std::shared_ptr<const SeriesIssue> mActiveIssue;
    int mActiveIssueNumber = 0;
    std::string mMacGuffinID;
    std::vector<Text> mOnBoardingEvents;       // still to come
    EventExitResult mLastExitResult = EventExitResult::QuitEarly;
    EnumName mNextMode;                        // from the city, as soon as it is there
    bool mIsEventCounted = false;              // and its mode still goes on
    bool mIsPlayingEvent = false, mSwitchToAlterEgo = false, mIsPlayOnBoarding = false, mHasSeenStoryIntro = false;
    bool mIsStaying = false;                   // the act is over, and its rooms are there to play with
    bool mIsNextIssueWanted = false;           // as soon as there is room for the comic of this one
    DESCRIBED(MissionController);
};
}
