#include "game/nas_1_5/street/NASManager.h"
#include "engine/core/Describe.h"
#include "engine/core/ReadOnly.h"
#include "engine/resources/Resources.h"
#include "game/MissionsEngine/Play/MissionController.h"
#include "game/VelmoTheater/Assembly/SequenceCreator.h"
#include "game/VelmoTheater/Playback/TheaterSession.h"
#include "game/VelmoTheater/Rig.h"
#include "game/audio/QuenorSpecificAudio.h"
#include "game/kernel/GameContextManager.h"
#include "game/kernel/IAnalytics.h"
#include "game/nas/mode/NASPanelBuilder.h"
#include "game/nas/room/RoomThing.h"
#include "game/nas_1_5/street/NASDialogue.h"
#include "game/nas_1_5/street/NASEvent.h"
#include "game/nas_1_5/street/NASMarkerSystem.h"
#include "game/nas_1_5/street/NASParticleEffectsHandler.h"
#include "game/nas_1_5/street/NASPeople.h"
#include "game/nas_1_5/street/NASPlayerManager.h"
#include "game/nas_1_5/street/VelmoNASEnvironmentScreen.h"
#include "game/ui/UIPopupBase.h"
#include "game/world/ExploreContext.h"
#include "game/world/player/VelmoPlayerController.h"
#include "game/world/view/RadarManager.h"

namespace Tarnwick::NAS_1_5 {

DESCRIBE(NASStateController, ReadOnlyAttribute(MEMBER_AS(mCurrentState, "Current_State")))
DESCRIBE(NASManager)

using MissionSystem::MissionController;
using PlayerController::VelmoPlayerController;

namespace {

// False while a comic, a popup or a change of mode needs the player's attention.
bool isCityReady() {
    // True if the popup covers the city. The popup for achievements doesn't count, because it disappears by itself.
    auto covers = [](const Ref<UIPopupBase>& popup) {
        return popup && popup->IsVisible() && popup->GetPopupId() != GlobalPopUps::AchievementPopup;
    };
    return VelmoNASEnvironmentScreen::Current() && !GameContextManager::Get()->IsMiddleOfContextChange()
        && !TheaterSession::Get()->IsPlaying() && !std::ranges::any_of(UIPopupBase::ActivePopups(), covers);
}

}

// ---- the states of an event

void NASStateController::Created() {
    VelmoSingleton::Created();
    std::set<NASStates> known;
    for (auto& state : object().findAllBelow<INASState>(Find::All))
        if (auto id = state->GetStateId(); !known.insert(id).second)
            logError("NAS State Machine -- We already have a state with ID " + std::string(nameOf(id)) + " in states dictionary.");
}

Ref<INASState> NASStateController::GetState(NASStates id) const {
    for (auto& state : object().findAllBelow<INASState>(Find::All)) if (state->GetStateId() == id) return state;
    return nullptr;
}

void NASStateController::Step(float) { if (mState) mState->OnUpdate(); }

void NASStateController::ChangeState(NASStates next) {
    if (next == mCurrentState) return;
    logInfo("NAS STATE MACHINE -- Changing state to: " + std::string(nameOf(next)));
    mPreviousState = std::exchange(mCurrentState, next);
    if (auto previous = std::exchange(mState, GetState(next))) previous->OnExit(next);
    if (mState) mState->OnEnter();
    else if (next != NASStates::None) logError("NAS State Machine -- Missing state " + std::string(nameOf(next)) + " in state dictionary!");
}

// ---- entering and leaving an event

Ref<NASLiveDataHandler> NASManager::LiveDataHandler() const { return mEvent ? mEvent->object().get<NASLiveDataHandler>() : nullptr; }

void NASManager::EnterEvent(Ref<NASEvent> event) {
    auto data = event->Data();
    if (mEvent || mIsOver || !isCityReady() || !data) return;  // an event without data is over, and will be removed
    mEvent = event;
    mIsInside = true;
    if (!event->object().get<NASEventQuestCompleteListener>())
        logError("You forgot to attach the NASEventQuestCompleteListener script to the root of your NAS event");
    NASParticleEffectsHandler::LoadParticleEffects();
    for (std::string lesson : {"1", "2"})
        if (data->ID == "Onboarding_NAS_Event_" + lesson) ReportEvent("Tutorial_Event_0" + lesson + "_Start");
    if (auto markers = NASMarkerSystem::Get()) markers->SetNewMarkerParent(&event->object());
    if (!event->InstanceId().empty()) MissionController::Get()->SetActiveNewEvent(event->InstanceId());
    if (auto radar = RadarManager::Get()) radar->HideRadar();
    NASPlayerManager::Get()->SetArrived();
    // Otherwise a held finger would carry the hero through the event before the player has seen it.
    if (auto hero = VelmoPlayerController::Get()) hero->StopFollowingFinger();
    mPlayerHasInteracted = false;
    NASStateController::Get()->ChangeState(NASStates::PlayerEntry);
    if (auto audio = GameAudio()) audio->PlayNAS150Music();
}

void NASManager::ExitEvent() {
    ReportTime();
    auto states = NASStateController::Get();
    bool isThere = IsPlaying();                // false if the player has left the city in the meantime
    if (!states->IsIn({NASStates::EventComplete, NASStates::LeaveEarly})) states->ChangeState(NASStates::LeaveEarly);
    if (isThere) ExploreContext::PlayMusic();
}

void NASManager::ConfirmExit() {
    mIsInside = false;
    if (auto radar = RadarManager::Get()) radar->ShowRadar();
    if (auto hero = VelmoPlayerController::Get()) hero->Active();
    VelmoNASEnvironmentScreen::Close();
    if (auto markers = NASMarkerSystem::Get()) markers->ClearMarkers();
    ReportTime();
    if (auto live = LiveDataHandler()) live->CleanUpActiveData();
    auto event = std::exchange(mEvent, nullptr);
    if (!event) return;
    for (auto& thing : event->object().findAllBelow<NASInteractableObject>(Find::All)) thing->DisableSFX();
    event->SetCameraActive(false);
    // Another event near the hero may be the active one already. Then it stays active.
    auto missions = MissionController::Get();
    if (!mIsOver && missions->EventController().ActiveEventID() == event->InstanceId()) missions->ClearActiveEvent();
}

void NASManager::CancelExit() {
    auto states = NASStateController::Get();
    states->ChangeState(states->GetPreviousStateId());
}

void NASManager::ReportTime() { ReportEvent("Event_Time", {{"time", double(std::exchange(mEventTime, 0))}}); }

// Leaves the event if its street was unloaded while the hero was in the event.
void NASManager::Step(float seconds) {
    mEventTime += seconds;
    if (!mIsInside || mEvent || mIsOver) return;
    ExitEvent();
    if (mIsInside) ConfirmExit();
}

const List<NAS::EventWinCondition>& NASManager::GetWinConditions() const {
    static const List<NAS::EventWinCondition> none;
    auto data = mEvent ? mEvent->Data() : nullptr; // the data stays in memory after this function, because the story or the cache keeps it
    return data ? data->NewWinConditions : none;
}

bool NASManager::IsWon() const {
    auto quest = mEvent->object().get<NASEventQuestCompleteListener>();
    return MetWinCondition() || (quest && quest->CheckCompleteEventQuests());
}

const NAS::EventWinCondition* NASManager::MetWinCondition() const {
    auto live = LiveDataHandler();
    auto holds = [&](const NAS::EventWinConditionRule& rule) {
        auto thing = live->GetInteractableObject(rule.ObjectID.str());
        return thing && thing->IsIn(rule.StateID.str());
    };
    for (auto& condition : GetWinConditions()) if (std::ranges::all_of(condition.WinConditionRules, holds)) return &condition;
    return nullptr;
}

void NASManager::RecordDialogue(const std::string& instanceId, NASBehaviour behaviour, const std::string& value) {
    auto lines = mEvent ? mEvent->object().get<NASEventDialogueListener>() : nullptr;
    if (lines) lines->RecordDialogueEvent(instanceId, behaviour, value);
}

Routine NASManager::TriggerReactionDialogue() {
    auto lines = mEvent->object().get<NASEventDialogueListener>();
    if (!lines) co_return;
    auto talk = lines->PlayDialogue();
    co_await std::move(talk);
}

void NASManager::RecordSentence() {
    auto live = LiveDataHandler();
    auto& verb = live->GetActiveInteraction().ActionId;
    NAS::ActionPanelVariables panel;
    panel.Action = verb;
    panel.AdverbSynonym = live->ActiveAdverb;
    bool isDone = Degree != TrackDegreeOfSuccess::Fail;
    panel.Fail = !isDone;                      // without Success, the panel shows the deed, not what comes of it
    auto sentence = VelmoNASEnvironmentScreen::Current()->Sentence();
    auto& panels = mEvent->Sentences->ComicPanels;
    auto isSaid = [&](auto& line) { return line.Text == sentence; };
    // If the player repeats a sentence, its new result replaces the last panel.
    if (!panels.empty() && std::ranges::any_of(panels.back().ComicPanelDialogCollection, isSaid)) panels.pop_back();
    panel.Dialogue = {{.RandomDialogueStrings = {sentence}}};
    auto asked = isDone && verb == "Ask" ? live->ActiveInteractable()->object().get<NASQuestionBehaviour>() : nullptr;
    if (asked) panel.Dialogue.push_back({.Column = 1, .RandomDialogueStrings = {asked->FirstWords(Degree)}});
    panel.Characters = SequenceCreator::AddCharacters({Text(NASPlayerManager::GetHeroId())});
    for (auto& thing : {live->ActiveInteractable(), live->Target()}) {
        if (!thing) continue;
        // The ids of people can begin with this prefix: "OneBoot_Grizzle".
        std::string id = thing->Thing().id, eventPrefix = mEvent->Data()->Name + "_";
        auto name = id.starts_with(eventPrefix) ? id.substr(eventPrefix.size()) : id;
        bool isPerson = hasResource(rigPath(name), ".xml"), isTargetNext = live->Target() && thing != live->Target();
        panel.Add({.Id = id, .Rig = isPerson ? rigOf(name) : "", .State = thing->Thing().state}, isTargetNext);
    }
    panels.push_back(NAS::NASPanelBuilder::BuildPanel(panel));
    auto before = mEvent->Data()->IntroBridgingSequence;
    if (before && !before->Panels.empty()) panels.back().OverriddenBackgroundId = before->Panels[0].Background;
}

// The result is usually saved before the celebration, so that it counts even if the player quits during the celebration.
void NASManager::Complete(EventExitResult result, float pause) {
    mResult = result;
    mIsOver = true;
    mUnreportedEvent = mEvent->InstanceId();
    auto hero = NASPlayerManager::Get();
    mPoints = hero->GetPlayerHP() == hero->GetMaxHP() ? 3 : 2;
    auto comic = RecordComic();
    // The result of an alter ego event is reported after its comic. If it was reported now, the hero would already be in costume in the
    // street.
    bool isHeroInCostume = mEvent->Data()->MissionEventType != MissionEventType::AlterEgo;
    if (isHeroInCostume) ReportResult();
    start(ShowOutro(comic, pause));
}

std::shared_ptr<MissionSystem::ComicPanelSequence> NASManager::RecordComic() const {
    bool isWon = mResult == EventExitResult::Success;
    auto& event = *mEvent->Data();
    auto* condition = MetWinCondition();
    auto comic = !isWon                                   ? event.OutroFailComicPanelSequence
        : condition && condition->OutroComicPanelSequence ? condition->OutroComicPanelSequence
                                                          : event.OutroSuccessComicPanelSequence;
    // In the comic book, a won event starts with the comics that tell how it began.
    if (isWon) for (auto& before : {event.IntroComicPanelSequence, event.IntroBridgingSequence})
            if (before) SequenceCreator::AddBridgingSequence(*before);
    if (isWon) SequenceCreator::ForceAddSequenceToStory(mEvent->Sentences);
    return comic ? SequenceCreator::GetSequence(*comic, isWon) : nullptr;
}

Routine NASManager::ShowOutro(std::shared_ptr<MissionSystem::ComicPanelSequence> comic, float pause) {
    co_await seconds(pause);
    if (!comic) OnComicEnds();
    else TheaterSession::Get()->Play({.strip = comic, .pausesHero = true}, {this, &NASManager::OnComicEnds});
}

void NASManager::ReportResult() {
    auto id = std::exchange(mUnreportedEvent, "");
    auto missions = MissionController::Get();
    if (id.empty()) return;
    // Makes this event the active one again, because another event nearby may have taken its place.
    missions->SetActiveNewEvent(id);
    missions->CompleteActiveNewEvent(mResult, mPoints);
}

// Leaves the event before the next events appear in the street, because one of them can be where the hero stands. The result was usually
// reported before the comic, in Complete(). Only the result of an alter ego event is reported here.
void NASManager::OnComicEnds() {
    auto hero = NASPlayerManager::Get();
    hero->RecoverHP(hero->GetMaxHP());
    if (auto live = LiveDataHandler()) live->ClearLiveData();
    bool isOfStory = mEvent && !mEvent->InstanceId().empty();
    ExitEvent();
    if (mIsInside) ConfirmExit();
    mIsOver = false;
    ReportResult();
    if (!isOfStory) return;
    auto missions = MissionController::Get();
    missions->LeaveActiveNewEvent();
    missions->ShowProgressPopUp();
    missions->UpdateStoryPointProgress();
}

// ---- what the player chooses

void NASManager::OnInteractableSelected(const std::string& instanceId) {
    auto states = NASStateController::Get();
    if (!states->IsIn({NASStates::Interactable}) || !LiveDataHandler()->GetInteractableObject(instanceId)) return;
    LiveDataHandler()->RegisterActiveInteractable(instanceId);
    PlayFX(GameSFX::SFX::NAS150_SFX_Button_Small);
    states->ChangeState(NASStates::Noun);
}

void NASManager::OnActionSelected(const std::string& actionId) {
    if (NASStateController::Get()->IsIn({NASStates::Action})) LiveDataHandler()->RegisterActiveAction(actionId);
}

void NASManager::OnTargetSelected(const std::string& instanceId) {
    auto states = NASStateController::Get();
    if (!states->IsIn({NASStates::Targeting})) return;
    LiveDataHandler()->RegisterActiveTarget(instanceId);
    LiveDataHandler()->RegisterSecondaryNoun(instanceId);
    states->ChangeState(NASStates::Adjective);
}

void NASManager::OnAdverbSelected(const std::string& adverbId) {
    auto states = NASStateController::Get();
    if (!states->IsIn({NASStates::Adverb})) return;
    LiveDataHandler()->RegisterActiveAdverb(adverbId);
    states->ChangeState(NASStates::SentenceResolveState);
}

void NASManager::OnCompleteTracks(TrackDegreeOfSuccess result) {
    auto states = NASStateController::Get();
    if (!states->IsIn({NASStates::Tracks})) return;
    Degree = result;
    states->ChangeState(NASStates::Behaviour);
}

void NASManager::OnCancelInteraction() {
    auto states = NASStateController::Get();
    if (!states->IsIn({NASStates::Noun, NASStates::Action, NASStates::Targeting, NASStates::Adjective, NASStates::Adverb})) return;
    ReportEvent("Track_cancelled");
    states->ChangeState(NASStates::CleanUp);
}

void NASManager::WalkOut() {
    auto hero = VelmoPlayerController::Get();
    if (hero && NASStateController::Get()->IsIn({NASStates::Interactable})) hero->SetTarget(mEvent->ExitPosition(hero->GetPosition()), {});
}

}
