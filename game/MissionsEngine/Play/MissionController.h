// Runs the current act of a story. It puts the act's events on the map of the city, starts the one where the hero stands, and handles the
// result that the event's mode reports. The player collects story points to reach the alter ego's event, and then the act's last event. A
// comic ends the act.
//
//   MissionController::Get()->StartNewIssue(seriesId, 0, "lumira", "");
//   ...
//   MissionController::Get()->CompleteActiveEvent(EventExitResult::Success, 2);       // called once, by the mode that played the event
//
// In a story, the events on the map follow from the act's save data (SetUpEvents). So an interrupted act continues where it was.
#pragma once
#include "game/MissionsEngine/IMissions.h"
#include "game/MissionsEngine/Play/EventController.h"
#include "game/MissionsEngine/Play/MissionProgressTracker.h"
#include "game/MissionsEngine/UserSaveDataManager.h"
#include "game/kernel/GameContext.h"
#include "game/onboarding/OnboardingManager.h"
#include "game/world/events/EventMarkers.h"

namespace Tarnwick::MissionSystem {

class IssueProgressDisplay;

class MissionController : public VelmoSingleton<MissionController>, public IMissions {
public:
    // Raised when a room or a comic reports the event's result. If there is a listener, such as the tutorial, only the listener decides
    // what follows the event.
    static inline Event<> OnCompleteActiveEvent;
    // True: the game adds no new general or themed events to the map, so that developers can test their own events. False in the game's own
    // scene.
    bool UseTestEvents_ = true;
    // Despite its name, doesn't mean that the issue is complete: raised each time that the street is ready. After the issue's last comic,
    // the end screen waits for this.
    Event<> OnCompleteIssue;
    Event<> OnExitStoryIntro;

    // ---- stories: these functions return false, and change nothing, if the game has no such act
    bool StartNewIssue(const Guid& seriesId, int issueNumber, const std::string& heroId, const Text& macGuffin) override;
    bool StartNewIssue(const std::string& seriesTitle, int issueNumber, const std::string& heroId, const Text& macGuffin);
    bool StartNewIssue(std::shared_ptr<const Series> series, int issueNumber, const std::string& heroId, const Text& macGuffin);
    void ClearMission() override;              // call it when the player leaves the story
    // Notes in the player's profile that the act was started; the caller saves the profile. If the act is new, but another act of the
    // series was played before, returns the id of the object that the story is about. Otherwise returns an empty text: StartNewIssue then
    // finds or chooses the object.
    static Text NoteAsPlayed(const Guid& seriesId, int issueNumber);

    std::shared_ptr<const Series> ActiveSeries() const override { return mActiveSeries; }
    std::shared_ptr<const SeriesIssue> ActiveIssue() const { return mActiveIssue; }
    int ActiveIssueNumber() const override { return mActiveIssueNumber; }
    std::string ActiveHeroId() const override;
    std::string MacGuffinId() const override { return mMacGuffinID; }
    const std::string& GetMacGuffinID() const { return mMacGuffinID; }
    bool HasStory() const override { return mActiveIssue != nullptr; }
    // True in free roam (a walk through the city without a story), and after StayInCity(). In both cases, no story points are collected.
    bool IsSandboxModeOn() const override { return mIsStaying || (mActiveIssue && mActiveIssue->StoryPoints == 0); }
    bool IsNewNAS() const override { return mActiveIssue && mActiveIssue->IsNewNas; }
    bool IsAlterEgo() const override { return mSwitchToAlterEgo; }
    MissionProgressTracker& MissionTracker() const { return *mMissionProgressTracker; }
    MissionSystem::EventController& EventController() const { return *mEventController; }

    bool HaveNextIssue() const override;
    void PlayNextIssue() override;
    void StayInCity() override;                // call it after the end of the act, so that the player can go on playing in the act's rooms
    bool IsStayingInCity() const { return mIsStaying; }
    bool GoOnToNextIssue() override;

    // ---- the event where the hero stands
    void SetActiveEvent(const std::string& eventId) override;
    void LeaveEventPlace(const std::string& eventId) override;
    void ClearActiveEvent() { LeaveEventPlace(std::string(mEventController->ActiveEventID())); }
    EventRecord ActiveEvent() const override { return mEventController->ActiveEvent(); }
    void StartActiveEvent() override;
    bool IsPlayingEvent() const override { return mEventPhase == EventPhase::Playing; }
    void SaveActiveEventResult(EventExitResult exitResult, int storyPoints) override;
    // Only the first result of an event counts, even if SaveActiveEventResult() has reported it.
    void CompleteActiveEvent(EventExitResult exitResult, int storyPoints) override;
    void OnExitCurrentEvent() override;        // call it when the event's mode has ended
    std::string PersistentObject(const std::string& persistentId) const override {
        return mEventController->PersistentObject(persistentId);
    }
    void RecordPersistentObject(const std::string& persistentId, const std::string& uniqueObjectId) override;

    // ---- events that are played in the street itself, without a mode of their own
    void SetActiveNewEvent(const std::string& eventId) { mEventController->SetActiveEvent(eventId); }
    // Updates and saves the story's progress; the event stays visible in the street.
    void CompleteActiveNewEvent(EventExitResult exitResult, int storyPoints);
    void LeaveActiveNewEvent();                // call it after the event's comic: shows the events that follow

    void ExitStoryIntro();                     // call it when the comic that introduces the act's last event is over

    void GiveStoryPoint();                     // for development: adds a point, but doesn't put the events that it unlocks on the map

    // ---- the tutorial's street
    void SetupOnboarding(const std::string& eventId);          // puts only this event into Tower Street

    // ---- functions that the city uses
    void ShowProgressPopUp() override;
    void UpdateStoryPointProgress() override;
    void CompleteIssue() override { OnCompleteIssue(); }
    void TryEvent(const std::string& eventId) override;
    void ClearEventMarkers() override;
    std::vector<std::string> StreetCharacters() const override; // the people in the street: guests, ally and villains, without the hero
    Map<std::string, bool> ObjectVisibility() const override {
        return mActiveIssue ? mActiveIssue->ObjectVisibility : Map<std::string, bool>();
    }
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
    void CountResult(EventExitResult exitResult, int storyPoints);
    void LeaveEvent();
    void AdvanceStory(const EventData& event, bool isFollowed, int storyPoints);
    void SwitchHero(bool isAlterEgo);

    Ref<MissionProgressTracker> mMissionProgressTracker;
    Ref<MissionSystem::EventController> mEventController;
    std::vector<std::string> mNearbyEvents;    // ids of the events near the hero; the last one is active
    Ref<IssueProgressDisplay> mProgressDisplay;

    std::shared_ptr<const Series> mActiveSeries;
    std::shared_ptr<const SeriesIssue> mActiveIssue;
    int mActiveIssueNumber = 0;
    std::string mMacGuffinID;
    std::vector<Text> mOnBoardingEvents;       // ids of the tutorial's events that weren't on the map yet
    EventExitResult mLastExitResult = EventExitResult::QuitEarly;
    EnumName mNextMode;                        // the mode to change to as soon as possible; empty: none
    // Counted: the event's result has been counted, but its mode, or the comic after an event in the street, isn't over yet.
    enum class EventPhase { None, Playing, Counted } mEventPhase{};
    bool mSwitchToAlterEgo = false, mIsPlayOnBoarding = false, mHasSeenStoryIntro = false;
    bool mIsStaying = false;                   // true: the act is over, but the player still plays in the act's rooms
    bool mIsNextIssueWanted = false;           // true: the next issue starts when the player leaves the comic viewer
    DESCRIBED(MissionController);
};
}
