#include "game/MissionsEngine/Play/MissionController.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "game/MissionsEngine/HeroSettingsManager.h"
#include "game/MissionsEngine/LocationHandler.h"
#include "game/MissionsEngine/Play/IssueProgressDisplay.h"
#include "game/VelmoTheater/Assembly/SequenceCreator.h"
#include "game/VelmoTheater/ComicBooks/ComicRecorderManager.h"
#include "game/VelmoTheater/Playback/TheaterSession.h"
#include "game/content/ResourceContainer.h"
#include "game/kernel/GameContextManager.h"
#include "game/kernel/IAnalytics.h"
#include "game/nas/RoomObjects.h"
#include "game/nas/data/LearningManager.h"
#include "game/nas/data/NASObjectDataHandler.h"
#include "game/services/analytics/AnalyticsAvgTime.h"
#include "game/services/analytics/QuenorAnalytics.h"
#include "game/world/events/MissionSystemView.h"
#include "game/world/player/VelmoPlayerController.h"

namespace Tarnwick::MissionSystem {

using NAS::NASObjectDataHandler;
using PlayerController::VelmoPlayerController;
using enum MissionEventType;

DESCRIBE(MissionController, MEMBER(UseTestEvents_), OPERATION(PlayNextIssue), OPERATION(GiveStoryPoint))

namespace {

PlayedIssueData* playedData(const Guid& seriesId) {            // returns null if the player has never started the series
    auto& played = UserSaveDataManager::Get()->ActiveProfile().PlayedIssues;
    auto found = std::ranges::find(played, seriesId, &PlayedIssueData::Issue);
    return found == played.end() ? nullptr : &*found;
}

std::shared_ptr<const SeriesIssue> findIssue(const Series& series, int number) {
    return series.HasIssue(number) ? IssueCollection::Library()->GetIssue(series.IssueID[std::size_t(number)].str()) : nullptr;
}

}

void MissionController::Created() {
    VelmoSingleton::Created();
    mMissionProgressTracker = object().get<MissionProgressTracker>();
    mEventController = object().get<MissionSystem::EventController>();
    mProgressDisplay = object().get<IssueProgressDisplay>();
}

std::string MissionController::ActiveHeroId() const { return HeroSettingsManager::Get()->GetActiveHeroID(); }

// ---- starting, continuing and leaving stories

bool MissionController::StartNewIssue(const Guid& seriesId, int issueNumber, const std::string& heroId, const Text& macGuffin) {
    return StartNewIssue(ResourceContainer::GetISeries(seriesId), issueNumber, heroId, macGuffin);
}
bool MissionController::StartNewIssue(const std::string& seriesTitle, int issueNumber, const std::string& heroId, const Text& macGuffin) {
    return StartNewIssue(ResourceContainer::GetSeriesByName(seriesTitle), issueNumber, heroId, macGuffin);
}

bool MissionController::StartNewIssue(
    std::shared_ptr<const Series> series, int issueNumber, const std::string& heroId, const Text& macGuffin) {
    auto issue = series ? findIssue(*series, issueNumber) : nullptr;
    auto places = LocationHandler::Get();
    if (!issue || !places->SetCurrentRegion(issue->MapRegionID.str(), issue->MapLocationID.str(), issue->MapTime.str())) {
        auto title = series ? series->Title.str() : "?";
        logError("Act " + std::to_string(issueNumber) + " of the story '" + title + "' can't start: the act or its place doesn't exist.");
        return false;
    }
    logInfo("Starting the story " + series->UniqueID.str() + ", " + series->Title.str() + ", about " + series->MacGuffin.str());
    mActiveSeries = series;
    mActiveIssue = issue;
    mActiveIssueNumber = issueNumber;
    mEventPhase = EventPhase::None;
    mIsPlayOnBoarding = mHasSeenStoryIntro = mIsStaying = mIsNextIssueWanted = false;
    mNextMode = {};
    ComicGeneratedForCurrentIssue = false;
    mLastExitResult = EventExitResult::QuitEarly;
    mProgressDisplay->StartFromEmpty();
    mEventController->Initialise(issue);
    if (!UseTestEvents_) {
        mEventController->SetUpGeneralEventsList(issue->GeneralEvents);
        mEventController->SetUpThemedEventsList(issue->ThemedEvents);
    }
    ComicRecorderManager::Get()->LoadStory();

    auto saves = UserSaveDataManager::Get();
    auto& profile = saves->ActiveProfile();
    auto& act = mMissionProgressTracker->Act();
    bool isContinued = std::exchange(act.IsActSaved, true);
    auto* played = playedData(series->UniqueID);
    ChooseMacGuffin(isContinued && macGuffin.empty() && played ? played->MacGuffin : macGuffin);
    profile.LastIssuePlayed = series->UniqueID.str();
    profile.LastActPlayed = issueNumber;
    profile.LastHeroPlayed = heroId;
    profile.LastLocationPlayed = places->GetCurrentLocation()->LocationName;

    if (issue->HasOnboardingEvents && !profile.hasUserCompletedNASTutorial) {
        mOnBoardingEvents = issue->OnBoardingEvents;
        // Leaves out events that were already played.
        std::erase_if(mOnBoardingEvents, [&](auto& id) { return std::ranges::count(act.SubStoryEventsSpawned, id) > 0; });
        mIsPlayOnBoarding = true;
    }
    if (IsSandboxModeOn()) {
        act.ActiveGeneralEvents.clear();       // each walk in free roam begins with new events
        act.SubStoryEventsSpawned.clear();
        mEventController->SpawnLiveEvents(NASObjectDataHandler::LoadScheduleData());
    } else {
        mMissionProgressTracker->Begin(issue, heroId);
    }
    mSwitchToAlterEgo = act.IsPlayingAlterEgo;
    SetUpEvents();
    saves->Save();
    if (auto time = object().get<AnalyticsAvgTime>()) time->setEnabled(true);
    return true;
}

// Sets the object that the story is about: `macGuffin`, or if that is empty, a random object of the kind that the writers have set.
void MissionController::ChooseMacGuffin(const Text& macGuffin) {
    mMacGuffinID = macGuffin.empty() ? GenerateMacGuffinItem() : macGuffin.str();
    UserSaveDataManager::Get()->ActiveProfile().MacGuffin = mMacGuffinID;
    if (auto* played = playedData(mActiveSeries->UniqueID)) played->MacGuffin = mMacGuffinID;
}

std::string MissionController::GenerateMacGuffinItem() const {
    std::string kind = mActiveSeries->MacGuffin.empty() ? "BOTTLE_SQUIRT" : mActiveSeries->MacGuffin.str();
    NASObjectDataHandler::LoadUniqueObjects();
    auto& genericObjects = NASObjectDataHandler::LoadGenericObjects();
    auto found = std::ranges::find_if(genericObjects, [&](auto& each) { return each->ID == kind; });
    if (found == genericObjects.end() || (*found)->States.empty()) return "";
    auto chosen = NASObjectDataHandler::GetRandomUniqueObject((*found)->States.front().ObjectTags, {});
    return chosen ? chosen->ID.str() : "";
}

void MissionController::ClearMission() {
    if (auto time = object().get<AnalyticsAvgTime>()) time->setEnabled(false);
    mEventController->ClearAllEvents();
    mEventPhase = EventPhase::None;
    mSwitchToAlterEgo = mIsStaying = false;
    ReportEvent("Events_played", {{"int", std::to_string(mEventController->EventsPlayed)}});
    mEventController->EventsPlayed = 0;
}

Text MissionController::NoteAsPlayed(const Guid& seriesId, int issueNumber) {
    auto& all = UserSaveDataManager::Get()->ActiveProfile().PlayedIssues;
    std::ranges::stable_partition(all, [&](auto& each) { return each.Issue != seriesId; });     // moves this story to the end of the list
    auto* played = playedData(seriesId);
    if (played) {
        bool wasPlayed = std::erase(played->ActsPlayed, issueNumber) > 0;
        played->ActsPlayed.push_back(issueNumber);             // the latest comes last
        if (wasPlayed) {
            ReportEvent("Issues_Total_Continued");
            return "";
        }
    }
    auto object = played ? played->MacGuffin : Text("");
    if (!played) all.push_back({seriesId, {issueNumber}, ""});
    ReportEvent(QuenorAnalytics::GetIssueStartedEventID(seriesId, issueNumber));
    ReportEvent("Issues_Total_Started");
    return object;
}

bool MissionController::HaveNextIssue() const {
    auto next = mActiveSeries ? findIssue(*mActiveSeries, mActiveIssueNumber + 1) : nullptr;
    return next && next->IsIssuePlayable() && next->IsIssuePlayAsHero(ActiveHeroId());
}

// Saves the comic of this act first. If there is no space for another comic, the player can replace one in the comic viewer, which then
// starts the next issue.
void MissionController::PlayNextIssue() {
    if (!HaveNextIssue() || GameContextManager::Get()->IsMiddleOfContextChange()) return;
    mIsNextIssueWanted = !ComicRecorderManager::Get()->KeepStory();
    if (mIsNextIssueWanted) ComicRecorderManager::Get()->MakeSpaceInComicViewer();
    else BeginNextIssue();
}

bool MissionController::GoOnToNextIssue() {
    if (!mIsNextIssueWanted || !HaveNextIssue()) return false;
    if (!GameContextManager::Get()->IsMiddleOfContextChange()) BeginNextIssue();
    return true;
}

// If the player has already started the next issue at an earlier time, that issue continues where it was.
//
// UserSaveDataManager::PlayIssue can't be used here, because the player may still be in the old issue's street:
// - StartNewIssue must follow ChangeContext. ChangeContext leaves the street, and removes all events from the map before it returns. In the
//   other order, it would remove the events of the new issue.
// - The next mode must be IntroPanels, even if the hero has seen the intro comic. On the way to any other mode, ExploreContext would
//   try to unload the new issue's street instead of the old one.
void MissionController::BeginNextIssue() {
    auto saves = UserSaveDataManager::Get();
    if (mMissionProgressTracker->Act().IsActCompleted) saves->CompleteIssue();
    ClearMission();
    auto series = mActiveSeries;
    int next = mActiveIssueNumber + 1;
    auto hero = saves->ActiveProfile().LastHeroPlayed.str();
    auto macGuffin = NoteAsPlayed(series->UniqueID, next);
    if (!saves->IsActDataSaved(series->UniqueID, next, hero)) saves->CreateNewActProfile(series->UniqueID, next, hero);
    saves->LoadIssueData(series->UniqueID, next, hero);
    HeroSettingsManager::Get()->SetHero(hero);
    GameContextManager::Get()->ChangeContext(GameContextId::IntroPanels);
    StartNewIssue(series, next, hero, macGuffin);
}

void MissionController::StayInCity() {
    mIsStaying = true;
    mProgressDisplay->StartFromEmpty();
    UpdateStoryPointProgress();
    SetUpEvents();
}

std::vector<std::string> MissionController::StreetCharacters() const {
    std::vector<std::string> figures;
    if (!mActiveIssue) return figures;
    auto hero = ActiveHeroId();
    auto add = [&](const std::string& character) {
        if (auto figure = SequenceCreator::FigureOf(character); !figure.empty() && figure != hero && !std::ranges::count(figures, figure))
            figures.push_back(figure);
    };
    for (auto& guest : mActiveIssue->GuestStarData) add(guest);
    for (auto role :
        {QuenorWritersToolTag::Ally, QuenorWritersToolTag::Mastermind, QuenorWritersToolTag::Villains, QuenorWritersToolTag::Henchmen}) {
        auto* acts = mActiveSeries->EventIssues.find(role);
        if (!acts || !std::ranges::count(*acts, mActiveIssueNumber + 1)) continue;
        add(std::string(nameOf(role)));
        if (role == QuenorWritersToolTag::Henchmen) for (auto& helper : mActiveSeries->AllHenchmen()) add(helper);
    }
    return figures;
}

// ---- setting up the events on the map

// Adds all events that the act's save data requires, unless they are already on the map.
void MissionController::SetUpEvents() {
    if (mIsStaying) return OfferGeneralEvents();
    auto& act = mMissionProgressTracker->Act();
    if (act.IsActCompleted) mNextMode = GameContextId::StoryBeatOutro;
    if (act.IsActCompleted || SetOnBoardingEvents()) return;
    if (act.AlterEgoEventSpawned && !act.AlterEgoEvenCompleted) SetUpAlterEgoEvents();
    if (act.StoryBeatSpawned) SetStoryEvent();
    if (!act.IsPlayingAlterEgo && !act.IsPlayingStoryBeat && !mEventController->ContinueQuest()) OfferGeneralEvents();
}

// If no event of the alter ego can be played, that part of the act is skipped: otherwise the act could never end.
void MissionController::SetUpAlterEgoEvents() {
    if (mEventController->SpawnSavedEvents(AlterEgo)) return;
    bool isOffered = false;
    for (auto& id : mMissionProgressTracker->AlterEgoEvents()) isOffered |= mEventController->SpawnEventByID(id, true);
    if (!isOffered) {
        logWarning("We want to spawn an alter ego event but none has been set!");
        return EndAlterEgo();
    }
    ReportEvent(QuenorAnalytics::GetIssueThresholdEventID(mActiveSeries->UniqueID, mActiveIssueNumber));
}

void MissionController::SetStoryEvent() {
    using enum StoryEventTriggerThreshold;
    if (mEventController->SpawnSavedEvents(StoryBeat)) return;
    auto& issue = *mActiveIssue;
    if (issue.StoryTriggerThreshhold == TriggerTheater && !mHasSeenStoryIntro) {
        mNextMode = GameContextId::StoryBeatIntro;
        return;
    }
    bool isOffered = issue.StoryTriggerThreshhold == SpawnIntroEvent && mEventController->SpawnEventByID(issue.StoryIntroEvent, true);
    if (!isOffered) for (auto& id : issue.StoryEvents) isOffered |= mEventController->SpawnEventByID(id, true);
    if (isOffered) return;
    logWarning("We want to spawn a story beat event but none has been set!");
    EndAct();
}

bool MissionController::SetOnBoardingEvents() {
    while (mIsPlayOnBoarding && !mEventController->HasEvent(Onboarding)) {
        mIsPlayOnBoarding = !mOnBoardingEvents.empty();
        if (!mIsPlayOnBoarding) {
            UserSaveDataManager::Get()->ActiveProfile().hasUserCompletedNASTutorial = true;
            break;
        }
        auto next = mOnBoardingEvents.front();
        mOnBoardingEvents.erase(mOnBoardingEvents.begin());
        mEventController->SpawnEventByID(next, true);
    }
    return mIsPlayOnBoarding;
}

void MissionController::OfferGeneralEvents() {
    auto& act = mMissionProgressTracker->Act();
    bool hasEvents = mEventController->SpawnSavedEvents(General);
    for (auto& [event, threshold] : mActiveIssue->SubStoryEvents) {
        bool isDue = act.StoryPoint >= threshold && !std::ranges::count(act.SubStoryEventsSpawned, event);
        if (isDue && mEventController->SpawnEventByID(event, true)) act.SubStoryEventsSpawned.push_back(event);
    }
    if (hasEvents) return;
    mEventController->RemoveClosedEvents();
    // Without a new event, players who often go for a walk would meet nothing new on many days. It comes first, because the others could take
    // its place. If all events are in the street, there is only room for one at a time.
    bool hasNewEvent = IsSandboxModeOn() && !IsNewNAS() && mEventController->OfferNewEvent();
    mEventController->SpawnEvents(mActiveIssue->NumGeneralEvents - int(hasNewEvent), General);
    mEventController->SpawnEvents(mActiveIssue->NumThemedEvents, Themed);
}

// ---- playing an event

void MissionController::SetActiveEvent(const std::string& eventId) {
    if (IsPlayingEvent() || !mEventController->GetEventData(eventId)) return;
    std::erase(mNearbyEvents, eventId);
    mNearbyEvents.push_back(eventId);
    mEventController->SetActiveEvent(eventId);
    MissionSystemView::Get()->ShowEventButton();
}

// Places of events can overlap: the hero may reach the place of another event before leaving this one.
void MissionController::LeaveEventPlace(const std::string& eventId) {
    if (IsPlayingEvent()) return;
    std::erase_if(mNearbyEvents, [&](auto& id) { return id == eventId || !mEventController->GetEventData(id); });
    if (mEventController->ActiveEventID() != eventId) return;
    if (!mNearbyEvents.empty()) return SetActiveEvent(std::string(mNearbyEvents.back()));
    mEventController->SetActiveEvent("");
    MissionSystemView::Get()->HideEventButton();
}

void MissionController::ClearEventMarkers() {
    mNearbyEvents.clear();
    mEventController->ClearEventMarkers();
}

void MissionController::StartActiveEvent() {
    auto event = ActiveEvent();
    if (!event || IsPlayingEvent() || GameContextManager::Get()->IsMiddleOfContextChange()) return;
    auto hero = VelmoPlayerController::Get();
    if (hero) hero->SavePlayerPosition();
    if (!mEventController->StartActiveEvent()) return;
    mEventPhase = EventPhase::Playing;
    mNearbyEvents.clear();                     // the city is unloaded, so no event is near the hero
    mLastExitResult = EventExitResult::QuitEarly;              // the event counts as left early until its result is known
    MissionSystemView::Get()->HideEventButton();
    bool isAlterEgo = event->MissionEventType == AlterEgo, isStory = event->MissionEventType == StoryBeat;
    if (!isAlterEgo && !isStory) return;
    auto& act = mMissionProgressTracker->Act();
    (isAlterEgo ? act.IsPlayingAlterEgo : act.IsPlayingStoryBeat) = true;
    if (isAlterEgo) SwitchHero(true);
    mEventController->RemoveGeneralEvents();
    UserSaveDataManager::Get()->Save();
}

void MissionController::SwitchHero(bool isAlterEgo) {
    mSwitchToAlterEgo = isAlterEgo;
    if (auto hero = VelmoPlayerController::Get()) hero->SpawnCharacter(isAlterEgo);
}

void MissionController::SaveActiveEventResult(EventExitResult exitResult, int storyPoints) {
    if (IsPlayingEvent() && !OnCompleteActiveEvent.hasListeners()) CountResult(exitResult, storyPoints);
}

void MissionController::CompleteActiveEvent(EventExitResult exitResult, int storyPoints) {
    if (mEventPhase == EventPhase::None) return logWarning("A result was reported, but no event is being played.");
    if (IsPlayingEvent() && OnCompleteActiveEvent.hasListeners()) {
        mLastExitResult = exitResult;
        return OnCompleteActiveEvent();
    }
    auto event = ActiveEvent();
    bool isComic = event && event->EventVariation == EventVariation::Theater;
    CountResult(exitResult, storyPoints);
    if (isComic) LeaveEvent();
    mEventPhase = EventPhase::None;
    if (!mNextMode) mNextMode = GameContextId::Explore;
    auto modes = GameContextManager::Get();
    if (!modes->IsMiddleOfContextChange()) modes->ChangeContext(std::exchange(mNextMode, {}));
}

// The event's mode has ended. The result wasn't counted if the tutorial has handled it, or if the player has left the event in another way.
void MissionController::OnExitCurrentEvent() {
    if (IsPlayingEvent()) CountResult(mLastExitResult, 0);
    LeaveEvent();
}

void MissionController::CompleteActiveNewEvent(EventExitResult exitResult, int storyPoints) {
    if (IsPlayingEvent() || !ActiveEvent()) return logWarning("A result was reported, but no event is being played in the street.");
    EventMarkerManager::Get()->ShowOnly(mEventController->ActiveEventID());
    CountResult(exitResult, storyPoints);
}

void MissionController::LeaveActiveNewEvent() {
    LeaveEvent();
    EventMarkerManager::Get()->Show();
}

// Saves everything that the event has changed, including the events that follow. So nothing is lost if the game is closed on the loading
// page. Does nothing if the event's result was already counted.
void MissionController::CountResult(EventExitResult exitResult, int storyPoints) {
    auto event = ActiveEvent();
    if (std::exchange(mEventPhase, EventPhase::Counted) == EventPhase::Counted || !event) return;
    mLastExitResult = exitResult;
    bool isFollowed = mEventController->CompleteActiveEvent(exitResult);
    if (exitResult == EventExitResult::QuitEarly || isTutorial() || !HasStory()) return;
    AdvanceStory(*event, isFollowed, storyPoints);
    SetUpEvents();
    UserSaveDataManager::Get()->Save();
}

void MissionController::LeaveEvent() {
    mEventPhase = EventPhase::None;
    mEventController->LeaveEvent();
}

void MissionController::AdvanceStory(const EventData& event, bool isFollowed, int storyPoints) {
    bool isWon = mLastExitResult == EventExitResult::Success;
    if (event.MissionEventType == Onboarding) mMissionProgressTracker->Act().SubStoryEventsSpawned.push_back(event.ID);
    if (event.MissionEventType == StoryBeat) {
        mMissionProgressTracker->Act().IsPlayingStoryBeat = false;
        if (isWon && !isFollowed) EndAct();
        return;
    }
    if (event.MissionEventType == AlterEgo) {
        if (!mEventController->IsSequenceFinished(event)) return;
        EndAlterEgo();
    }
    if (!isWon) return;
    if (!IsSandboxModeOn()) mMissionProgressTracker->RecordStoryPoints(storyPoints);
    else NAS::LearningManager::Get()->UpdateHeroActionProgress(ActiveHeroId(), storyPoints);
}

void MissionController::EndAlterEgo() {
    mMissionProgressTracker->CompleteAlterEgo();
    mProgressDisplay->StartFromEmpty();
    mEventController->ClearUnfinishedAlterEgoEvent();
    SwitchHero(false);
    ReportEvent(QuenorAnalytics::GetAlterEgoCompletedEventID(mActiveSeries->UniqueID, mActiveIssueNumber));
}

void MissionController::EndAct() {
    auto& act = mMissionProgressTracker->Act();
    act.IsActCompleted = true;
    act.ActiveUniqueEvents.clear();
    mNextMode = GameContextId::StoryBeatOutro;
    ReportEvent(QuenorAnalytics::GetStoryCompletedEventID(mActiveSeries->UniqueID, mActiveIssueNumber));
}

void MissionController::ExitStoryIntro() {
    mHasSeenStoryIntro = true;
    SetUpEvents();
    UserSaveDataManager::Get()->Save();
    OnExitStoryIntro();
}

// Changes to mNextMode as soon as possible. The change may have to wait until the city is open. If the player has left an event very early,
// the change waits until the event's mode has opened.
void MissionController::Step(float) {
    using enum GameContextId;
    auto modes = GameContextManager::Get();
    auto theater = TheaterSession::Get();      // the theater may be playing the comic that follows an event in the street
    bool isReading = theater && theater->IsPlaying();
    if (!mNextMode || mEventPhase == EventPhase::Counted || isReading || modes->IsMiddleOfContextChange()) return;
    auto mode = modes->CurrentContextId();
    if (mode != Explore && mode != NASVersion01 && mode != TheaterEvent) return;
    auto next = std::exchange(mNextMode, {});
    if (next != mode) modes->ChangeContext(next);
}

// ---- the tutorial, tests and progress

void MissionController::SetupOnboarding(const std::string& eventId) {
    LocationHandler::Get()->SetCurrentRegion("Onboarding", "Street", TimeOfDay::Day);
    mEventPhase = EventPhase::None;
    mSwitchToAlterEgo = false;
    mActiveSeries = nullptr;                   // the story that was played before the tutorial is over
    mActiveIssue = nullptr;
    mEventController->InitialiseOnboarding();
    mEventController->SpawnEventByID(eventId, true);
}

void MissionController::TryEvent(const std::string& eventId) {
    mEventController->InitialiseOnboarding();
    mEventController->SpawnEventByID(eventId, false);
}

void MissionController::ShowProgressPopUp() { if (HasStory() && !isTutorial()) mProgressDisplay->ShowProgressPopUp(mLastExitResult); }
void MissionController::UpdateStoryPointProgress() { mProgressDisplay->UpdateStoryPointProgress(); }

void MissionController::RecordPersistentObject(const std::string& persistentId, const std::string& uniqueObjectId) {
    if (mEventController->RecordPersistentObject(persistentId, uniqueObjectId)) UserSaveDataManager::Get()->Save();
}

void MissionController::GiveStoryPoint() {
    if (!HasStory() || IsSandboxModeOn()) return;
    ++mMissionProgressTracker->Act().StoryPoint;
    UpdateStoryPointProgress();
    UserSaveDataManager::Get()->Save();
}

}
