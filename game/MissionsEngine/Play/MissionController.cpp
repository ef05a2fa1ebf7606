#include "game/MissionsEngine/Play/MissionController.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "game/MissionsEngine/HeroSettingsManager.h"
#include "game/MissionsEngine/LocationHandler.h"
#include "game/MissionsEngine/Play/EventSchedules.h"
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

PlayedIssueData* playedData(const Guid& seriesId) {            // none when it was never begun
    auto& played = UserSaveDataManager::Get()->ActiveProfile().PlayedIssues;
    auto found = std::ranges::find(played, seriesId, &PlayedIssueData::Issue);
    return found == played.end() ? nullptr : &*found;
}

// What a story is about, whichever were played since. Older saves know it of the last one only.
Text objectOf(const Guid& seriesId) {
    auto& profile = UserSaveDataManager::Get()->ActiveProfile();
    auto* played = playedData(seriesId);
    if (played && !played->MacGuffin.empty()) return played->MacGuffin;
    return profile.LastIssuePlayed == seriesId.str() ? profile.MacGuffin : Text("");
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

// ---- a story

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
        logError("The game has no act " + std::to_string(issueNumber) + " of the story '" + (series ? series->Title.str() : "?") + "'.");
        return false;
    }
    logInfo("The story " + series->UniqueID.str() + ", " + series->Title.str() + ", about " + series->MacGuffin.str());
    mActiveSeries = series;
    mActiveIssue = issue;
    mActiveIssueNumber = issueNumber;
    mIsPlayingEvent = mIsEventCounted = mIsPlayOnBoarding = mHasSeenStoryIntro = mIsStaying = mIsNextIssueWanted = false;
    mNextMode = {};
    ComicGeneratedForCurrentIssue = false;
    mLastExitResult = EventExitResult::QuitEarly;
    mProgressDisplay->StartFromEmpty();
    mEventController->Initialise(issue);
    if (!UseTestEvents_) {
        mEventController->SetUpGeneralEventsList(issue->GeneralEvents);
        mEventController->SetUpThemedEventsList(issue->ThemedEvents);
    }
    if (auto comics = ComicRecorderManager::Get()) comics->LoadStory();

    auto saves = UserSaveDataManager::Get();
    auto& profile = saves->ActiveProfile();
    auto& act = mMissionProgressTracker->Act();
    bool goesOn = std::exchange(act.IsActSaved, true);
    ChooseMacGuffin(goesOn && macGuffin.empty() ? objectOf(series->UniqueID) : macGuffin);
    profile.LastIssuePlayed = series->UniqueID.str();
    profile.LastActPlayed = issueNumber;
    profile.LastHeroPlayed = heroId;
    profile.LastLocationPlayed = places->GetCurrentLocation()->LocationName;

    if (issue->HasOnboardingEvents && !profile.hasUserCompletedNASTutorial) {
        mOnBoardingEvents = issue->OnBoardingEvents;
        // Was played before
        std::erase_if(mOnBoardingEvents, [&](auto& id) { return std::ranges::count(act.SubStoryEventsSpawned, id) > 0; });
        mIsPlayOnBoarding = true;
    }
    if (IsSandboxModeOn()) {
        act.ActiveGeneralEvents.clear();       // each walk has its own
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

// The thing that the story is about: one that can stand for what the writers thought of.
void MissionController::ChooseMacGuffin(const Text& macGuffin) {
    mMacGuffinID = macGuffin.empty() ? GenerateMacGuffinItem() : macGuffin.str();
    UserSaveDataManager::Get()->ActiveProfile().MacGuffin = mMacGuffinID;
    if (auto* played = playedData(mActiveSeries->UniqueID)) played->MacGuffin = mMacGuffinID;
}

std::string MissionController::GenerateMacGuffinItem() const {
    std::string kind = mActiveSeries->MacGuffin.empty() ? "BOTTLE_SQUIRT" : mActiveSeries->MacGuffin.str();
    NASObjectDataHandler::LoadUniqueObjects();
    auto& things = NASObjectDataHandler::LoadGenericObjects();
    auto thing = std::ranges::find_if(things, [&](auto& each) { return each->ID == kind; });
    if (thing != things.end() && !(*thing)->States.empty())
        if (auto chosen = NASObjectDataHandler::GetRandomUniqueObject((*thing)->States.front().ObjectTags, {})) return chosen->ID.str();
    return "";
}

void MissionController::ClearMission() {
    if (auto time = object().get<AnalyticsAvgTime>()) time->setEnabled(false);
    mEventController->ClearAllEvents();
    mSwitchToAlterEgo = mIsPlayingEvent = mIsEventCounted = mIsStaying = false;
    ReportEvent("Events_played", {{"int", std::to_string(mEventController->EventsPlayed)}});
    mEventController->EventsPlayed = 0;
}

Text MissionController::NoteAsPlayed(const Guid& seriesId, int issueNumber) {
    auto& all = UserSaveDataManager::Get()->ActiveProfile().PlayedIssues;
    std::ranges::stable_partition(all, [&](auto& each) { return each.Issue != seriesId; });     // the latest stands last
    auto* played = playedData(seriesId);
    if (played && std::ranges::count(played->ActsPlayed, issueNumber)) {
        ReportEvent("Issues_Total_Continued");
        return "";
    }
    auto object = played ? objectOf(seriesId) : Text("");
    if (played) played->ActsPlayed.push_back(issueNumber);
    else all.push_back({seriesId, {issueNumber}, ""});
    ReportEvent(QuenorAnalytics::GetIssueStartedEventID(seriesId, issueNumber));
    ReportEvent("Issues_Total_Started");
    return object;
}

bool MissionController::HaveNextIssue() const {
    auto next = mActiveSeries ? findIssue(*mActiveSeries, mActiveIssueNumber + 1) : nullptr;
    return next && next->IsIssuePlayable() && next->IsIssuePlayAsHero(ActiveHeroId());
}

// The comic of this act is kept first. On a full shelf the comic viewer asks which one may go, and leads on from there.
void MissionController::PlayNextIssue() {
    if (!HaveNextIssue() || GameContextManager::Get()->IsMiddleOfContextChange()) return;
    auto comics = ComicRecorderManager::Get();
    mIsNextIssueWanted = comics && !comics->KeepStory();
    if (mIsNextIssueWanted) comics->ShowCurrentStoryInComicViewer();
    else BeginNextIssue();
}

bool MissionController::GoOnToNextIssue() {
    if (!mIsNextIssueWanted || !HaveNextIssue()) return false;
    if (!GameContextManager::Get()->IsMiddleOfContextChange()) BeginNextIssue();
    return true;
}

// Leaving the mode clears the mission at once, so the next one starts after that. Who has begun it before goes on there.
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

std::vector<std::string> MissionController::PeopleAbout() const {
    std::vector<std::string> figures;
    if (!mActiveIssue) return figures;
    auto hero = ActiveHeroId();
    auto add = [&](const std::string& who) {
        if (auto figure = SequenceCreator::FigureOf(who); !figure.empty() && figure != hero && !std::ranges::count(figures, figure))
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

// ---- what the map shows

// Puts there what the act's save asks for, and isn't there yet.
void MissionController::SetUpEvents() {
    if (mIsStaying) return OfferGeneralEvents();
    auto& act = mMissionProgressTracker->Act();
    if (act.IsActCompleted) mNextMode = GameContextId::StoryBeatOutro;
    if (act.IsActCompleted || SetOnBoardingEvents()) return;
    if (act.AlterEgoEventSpawned && !act.AlterEgoEvenCompleted) SetUpAlterEgoEvents();
    if (act.StoryBeatSpawned) SetStoryEvent();
    if (!act.IsPlayingAlterEgo && !act.IsPlayingStoryBeat && !mEventController->GoesOnWithQuest()) OfferGeneralEvents();
}

// An alter ego without an event that could be played would end the story for good, so it has had its turn.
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
    bool hasSome = mEventController->SpawnSavedEvents(General);
    for (auto& [event, threshold] : mActiveIssue->SubStoryEvents) {
        bool isDue = act.StoryPoint >= threshold && !std::ranges::count(act.SubStoryEventsSpawned, event);
        if (isDue && mEventController->SpawnEventByID(event, true)) act.SubStoryEventsSpawned.push_back(event);
    }
    if (hasSome) return;
    mEventController->RemovePlayedEvents();
    mEventController->SpawnEvents(mActiveIssue->NumGeneralEvents, General);
    mEventController->SpawnEvents(mActiveIssue->NumThemedEvents, Themed);
}

// ---- an event

void MissionController::SetActiveEvent(const std::string& eventId) {
    if (mIsPlayingEvent || eventId == mJustWon || !mEventController->GetEventData(eventId)) return;
    std::erase(mEventsHere, eventId);
    mEventsHere.push_back(eventId);
    mEventController->SetActiveEvent(eventId);
    MissionSystemView::Get()->ShowEventButton();
}

// Places lie so close that the hero comes to the next one before this one is left.
void MissionController::LeaveEventPlace(const std::string& eventId) {
    if (mIsPlayingEvent) return;
    if (eventId == mJustWon) mJustWon.clear();
    std::erase_if(mEventsHere, [&](auto& id) { return id == eventId || !mEventController->GetEventData(id); });
    if (mEventController->ActiveEventID() != eventId) return;
    if (!mEventsHere.empty()) return SetActiveEvent(std::string(mEventsHere.back()));
    mEventController->SetActiveEvent("");
    MissionSystemView::Get()->HideEventButton();
}

void MissionController::ClearEventMarkers() {
    mEventsHere.clear();
    mEventController->ClearEventMarkers();
}

// Only walks have seasons; in a story the same event stays.
std::string MissionController::TimeRemaining() const {
    auto event = IsSandboxModeOn() && !mIsStaying ? ActiveEvent() : nullptr;
    auto schedules = EventScheduleSaveData::Get();
    if (event && schedules) for (auto& designed : NASObjectDataHandler::LoadScheduleData())
            if (auto& schedule = schedules->Find(*designed);
                schedule.GetScheduleStatus() == ScheduleStatus::Live && std::ranges::count(schedule.EventIDs, event->ID))
                return schedule.GetTimeRemainingLabel();
    return "";
}

void MissionController::StartActiveEvent() {
    auto event = ActiveEvent();
    if (!event || mIsPlayingEvent || GameContextManager::Get()->IsMiddleOfContextChange()) return;
    auto hero = VelmoPlayerController::Get();
    if (hero) hero->SavePlayerPosition();
    if (!mEventController->StartActiveEvent()) return;
    mIsPlayingEvent = true;
    mEventsHere.clear();                       // the city goes, and the hero comes back into it
    mLastExitResult = EventExitResult::QuitEarly;              // until somebody says otherwise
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

void MissionController::CountActiveEvent(EventExitResult exitResult, int storyPoints) {
    if (!mIsPlayingEvent || !ActiveEvent() || OnCompleteActiveEvent.hasListeners()) return;
    mLastExitResult = exitResult;
    mIsEventCounted = true;
    EndEvent(storyPoints);
}

void MissionController::CompleteActiveEvent(EventExitResult exitResult, int storyPoints) {
    auto event = ActiveEvent();
    if (!mIsEventCounted && (!mIsPlayingEvent || !event)) return logWarning("No event is played that could end.");
    if (!std::exchange(mIsEventCounted, false)) {
        mLastExitResult = exitResult;
        if (OnCompleteActiveEvent.hasListeners()) return OnCompleteActiveEvent();
        EndEvent(storyPoints);
        if (event->EventVariation == EventVariation::Theater) mEventController->LeaveEvent();
    }
    if (!mNextMode) mNextMode = GameContextId::Explore;
    auto modes = GameContextManager::Get();
    if (!modes->IsMiddleOfContextChange()) modes->ChangeContext(std::exchange(mNextMode, {}));
}

void MissionController::CompleteActiveNewEvent(EventExitResult exitResult, int storyPoints) {
    if (mIsPlayingEvent || !ActiveEvent()) return logWarning("No event is played in the street that could end.");
    mLastExitResult = exitResult;
    mIsEventCounted = true;
    EventMarkerManager::Get()->ShowOnly(mEventController->ActiveEventID());
    EndEvent(storyPoints);
}

void MissionController::LeaveActiveNewEvent() {
    mIsEventCounted = false;
    EventMarkerManager::Get()->Show();
}

// All that an event changes is saved at once: whoever closes the game now or during the loading page finds all of it, or nothing.
void MissionController::EndEvent(int storyPoints) {
    auto event = ActiveEvent();
    mIsPlayingEvent = false;
    bool isFollowed = mEventController->CompleteActiveEvent(mLastExitResult);
    mJustWon = mEventController->IsFavourite(mEventController->ActiveEventID()) ? mEventController->ActiveEventID() : "";
    if (mLastExitResult == EventExitResult::QuitEarly || isTutorial() || !HasStory()) return;
    Continue(*event, isFollowed, storyPoints);
    SetUpEvents();
    UserSaveDataManager::Get()->Save();
}

void MissionController::Continue(const EventData& event, bool isFollowed, int storyPoints) {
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
    else if (auto words = NAS::LearningManager::Get()) words->UpdateHeroActionProgress(ActiveHeroId(), storyPoints);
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

// In the tutorial, nobody has ended the event before its mode does.
void MissionController::OnExitCurrentEvent() {
    if (mIsPlayingEvent && ActiveEvent()) EndEvent(0);
    mIsEventCounted = false;
    mEventController->LeaveEvent();
}

void MissionController::ExitStoryIntro() {
    mHasSeenStoryIntro = true;
    SetUpEvents();
    UserSaveDataManager::Get()->Save();
    OnExitStoryIntro();
}

// What waits for the city, and the way out of an event that was left while it still opened.
void MissionController::Step(float) {
    using enum GameContextId;
    auto modes = GameContextManager::Get();
    auto theater = TheaterSession::Get();      // whose comic is the end of an event in the street
    bool isReading = theater && theater->IsPlaying();
    if (!mNextMode || mIsEventCounted || isReading || !modes || modes->IsMiddleOfContextChange()) return;
    auto mode = modes->CurrentContextId();
    if (mode != Explore && mode != NASVersion01 && mode != TheaterEvent) return;
    auto next = std::exchange(mNextMode, {});
    if (next != mode) modes->ChangeContext(next);
}

// ---- around it

void MissionController::SetupOnboarding(const std::string& eventId) {
    LocationHandler::Get()->SetCurrentRegion("Onboarding", "Street", TimeOfDay::Day);
    mIsPlayingEvent = mSwitchToAlterEgo = false;
    mActiveSeries = nullptr;                   // a story that was played before has no part in it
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
