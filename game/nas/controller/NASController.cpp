#include "game/nas/controller/NASController.h"
#include "engine/core/Describe.h"
#include "engine/core/Host.h"
#include "engine/core/ReadOnly.h"
#include "engine/core/World.h"
#include "game/MissionsEngine/HeroSettingsManager.h"
#include "game/MissionsEngine/IMissions.h"
#include "game/MissionsEngine/StateAction.h"
#include "game/audio/QuenorSpecificAudio.h"
#include "game/kernel/IAnalytics.h"
#include "game/nas/controller/EventStage.h"
#include "game/nas/controller/NASAchievementInterpreter.h"
#include "game/nas/controller/NASEventPlaygroundManager.h"
#include "game/nas/data/NASObjectDataHandler.h"
#include "game/nas/room/NASEventLoader.h"
#include "game/nas/room/NASLightingManager.h"
#include "game/nas/room/NASObject.h"
#include <algorithm>

namespace Tarnwick::NAS {

// The inspector (F1) shows the step of the turn and the number of turns left.
DESCRIBE(NASController, MEMBER(NASEventLoader_), MEMBER(AchievementInterpreter_), ReadOnlyAttribute(MEMBER(mCurrentState)),
    ReadOnlyAttribute(MEMBER(mCurrentRunningState)), MEMBER(mCurrentTurnCount))

// ---- the start of the event

void NASController::Created() {
    VelmoSingleton::Created();
    using Store = NASObjectDataHandler;
    Store::LoadUniqueObjects();
    Store::LoadGenericObjects();
    Store::LoadActions();
    Store::LoadAdverbs();
    Store::LoadAdverbCategories();
    Store::LoadSynonyms();
    Store::LoadTags();
    Store::LoadDialogue();
    ChooseEvent();
    if (!mActiveEvent) return logError("There is no event to play: the story has no active event, and no test event was chosen.");
    mCurrentActionSequenceLength = mActiveEvent->GetActionSequenceLength(mCurrentMeanwhileLevel);
    if (auto audio = GameAudio()) audio->StartLayeredMusic(mActiveEvent->EventType);
    else logWarning("No audio controller found in the NAS..?");
    if (NASEventLoader_) NASEventLoader_->LoadNASEvent(mActiveEvent->SceneName);
}

void NASController::ChooseEvent() {
    auto story = manager<IMissions>();
    if (story) mActiveEvent = story->ActiveEvent();
    if (mActiveEvent) return OnNASIDCreated(mActiveEvent->ID);
    mIsTest = true;
    logWarning("Using test data for the NAS event rather than Mission System!");
    mActiveEvent = NASEventPlaygroundManager::Get()->GetTestEventData();
}

void NASController::Started() {
    if (!mActiveEvent) return QuitEvent();
    ReportScreen("NAS_Events", ScreenClass::NAS);
    mPlaysComic = tell(&IEventTheater::SetCallbacks, engine::Action(this, &NASController::OnExitTheater),
        engine::Action(this, &NASController::OnReadyToClose));
    tell(&IPanelBuilder::Initialise);
    mPlaysComic = tell(&IPanelBuilder::PlayIntroTheatre) && mPlaysComic;
    if (!mPlaysComic) start(FinishWithoutComic());
    tell(&IEventScreen::HideView);
    tell(&IEventScreen::SetObjectiveText, mActiveEvent->EventExpositionText);
    tell(&IPanelBuilder::StartNewSequence);
}

Routine NASController::FinishWithoutComic() {
    co_await nextFrame();
    OnExitTheater();
}

// ---- the room

bool NASController::CheckObjectHasState(const std::string& state, const std::string& roomKey) const {
    auto* data = GetObjectData(roomKey);
    return data && data->GetState(state);
}

Ref<NASObject> NASController::GetRoomObject(const std::string& roomKey) const {
    auto* found = mRoom.Find(roomKey);
    return found ? found->object : nullptr;
}

const GenericObject* NASController::GetObjectData(const std::string& roomKey) const {
    auto* found = mRoom.Find(roomKey);
    return found ? &found->data : nullptr;
}

// ---- the turns of the event

void NASController::StartNAS() {
    tell(&IEventCamera::EnableCameraControl);
    // RoomKeys returns a copy of the keys, because objects can join the room during the loop.
    for (auto& key : RoomKeys()) if (auto object = GetRoomObject(key)) object->InitialiseState();
    ShowObjectMarkers(false, false);
    mCurrentTurnCount = mActiveEvent->TurnCount;
    tell(&IEventScreen::SetTurns, mCurrentTurnCount, mActiveEvent->TurnCount);
    static const std::pair<MissionEventType, const char*> counted[] = {{MissionEventType::General, "EventTotal_General"},
        {MissionEventType::AlterEgo, "EventTotal_AlterEgo"}, {MissionEventType::StoryBeat, "EventTotal_Story"}};
    for (auto& [type, name] : counted) if (mActiveEvent->MissionEventType == type) ReportEvent(name);
    FocusOnHenchman();
    SetUpObjectives();
}

// In the tutorial's second event, the camera moves to the henchman at the start of each turn, and before something is thrown.
void NASController::FocusOnHenchman() {
    auto* henchman = IsActiveEvent("O_001_B") ? mRoom.Find("HENCHMAN_ONBOARDING_1") : nullptr;
    if (henchman) FocusOn(*henchman);
}

bool NASController::CanHeroDo(const PossibleSentence& candidate) const {
    auto& state = GetObjectData(candidate.object)->CurrentState;
    return state && std::ranges::any_of(state->StateActions, [&](auto& offered) {
        return offered.Action == candidate.verb && HeroSettingsManager::Get()->CheckActionThreshold(offered);
    });
}

void NASController::SetUpObjectives() {
    auto& objectives = mActiveEvent->Objectives;
    if (objectives.empty()) return;
    auto& objective = objectives[std::size_t(host().chance.between(0, int(objectives.size())))];
    auto& all = mRoom.Objects();
    auto object = std::ranges::find_if(all, [&](auto& each) { return each.key.find(objective.ObjectID.str()) != std::string::npos; });
    if (object == all.end()) logError("NO UNIQUE ID FOUND FOR THIS EVENT OBJECTIVE!");
    std::string name = object == all.end() ? "{No unique id}" : object->uniqueName;
    tell(&IObjectives::SetUpObjectives, objective, name, mActiveEvent->EventExpositionText, mActiveEvent->ObjectiveTurnCount);
}

void NASController::BeginTheater() {
    if (mCurrentState != NASState::Running || mTheaterIsActive || mCurrentSentenceProgress < mCurrentActionSequenceLength) return;
    mTheaterIsActive = true;
    mCurrentRunningState = RunningState::Theater;
    mRoom.RemoveAllObjectsFromRemovalList();
    mPlaysComic = tell(&IEventTheater::SetCallbacks, engine::Action(this, &NASController::OnExitTheater),
                      engine::Action(this, &NASController::OnReadyToClose))
        && tell(&IPanelBuilder::StartTheatre);
    tell(&IEventScreen::ResetButtons);
    tell(&IEventScreen::HideView);
    if (!mPlaysComic) OnReadyToClose();
}

// ---- what happens after each comic

// Sentences with an adverb of the category "Strength" shake the whole room.
bool NASController::ShakesRoom(const Sentence& sentence) { return sentence.AdverbCategory() == "Strength"; }

void NASController::OnExitTheater() {
    if (mCurrentState != NASState::Complete) ShowRoom();
    if (mActiveEvent->UseMeanwhile && mCurrentState == NASState::Running) start(ContinueAfterMeanwhile());
    else ContinueEvent();
}

Routine NASController::ContinueAfterMeanwhile() {
    co_await seconds(MeanwhileSeconds);
    ContinueEvent();
}

void NASController::ShowRoom() {
    tell(&IEventTheater::Reload);
    tell(&NASLightingManager::EnableLighting);
    for (auto& each : mRoom.Objects()) {
        if (std::exchange(each.hasChanged, false) && each.object) each.object->ReplayChange();
        if (std::exchange(each.isGivenAway, false) && each.object) each.object->GiveAway();
    }
    if (std::ranges::any_of(mSentences, ShakesRoom)) tell(&IEventCamera::TriggerShake);
    OnRoomShown();
}

void NASController::ContinueEvent() {
    mTheaterIsActive = mIsInWordGame = false;
    mSentences.clear();
    mCurrentPanelProgress = mCurrentSentenceProgress = 0;
    if (mCurrentState == NASState::Complete) {
        SaveResult();
        return Leave(mIsEventSuccess, mStoryPointReward);
    }

    tell(&IEventCamera::EnableCameraControl);
    if (auto audio = GameAudio()) {
        audio->StartNASAudio();
        if (mActiveEvent->TurnCount > 0) audio->SetTurnsLeft(mCurrentTurnCount);
    }
    tell(&IEventScreen::ShowView);
    mCurrentActionSequenceLength = mActiveEvent->GetActionSequenceLength(mCurrentMeanwhileLevel);
    if (mCurrentState == NASState::Intro) {
        mCurrentState = NASState::Running;
        StartNAS();
        OnNASEventStarted(mActiveEvent->ID);
        OnCompleteIntroTheater();
    } else {
        ShowObjectMarkers(false, false);
        tell(&IPanelBuilder::ResetSequenceList);
        tell(&IPanelBuilder::StartNewSequence);
        tell(&ITips::ShowReadyTip);
        FocusOnHenchman();
        OnCompleteRunningTheater(mLastWordGameWasWin);
    }
}

void NASController::QuitEvent() { Leave(EventExitResult::QuitEarly, 0); }

void NASController::SaveResult() {
    if (std::exchange(mIsResultSaved, true)) return;
    bool isWon = mIsEventSuccess == EventExitResult::Success;
    if (auto bridge = isWon ? mActiveEvent->OutroSuccessBridgingSequence : mActiveEvent->OutroFailBridgingSequence)
        tell(&IPanelBuilder::AddToComicBook, *bridge);
    tell(&IMissions::SaveActiveEventResult, mIsEventSuccess, mStoryPointReward);
}

void NASController::Leave(EventExitResult result, int storyPoints) {
    if (std::exchange(mHasLeft, true)) return;
    if (mIsTest) return NASEventPlaygroundManager::Get()->CompleteTestEvent(result);
    if (auto story = manager<IMissions>()) story->CompleteActiveEvent(result, storyPoints);
}

}
