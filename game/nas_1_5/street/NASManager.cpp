#include "game/nas_1_5/street/NASManager.h"
#include "engine/core/Describe.h"
#include "engine/core/ReadOnly.h"
#include "engine/resources/Resources.h"
#include "game/MissionsEngine/Play/MissionController.h"
#include "game/VelmoTheater/Assembly/SequenceCreator.h"
#include "game/VelmoTheater/Playback/TheaterManager.h"
#include "game/VelmoTheater/Playback/TheaterSession.h"
#include "game/VelmoTheater/Rig.h"
#include "game/audio/QuenorSpecificAudio.h"
#include "game/kernel/GameContextManager.h"
#include "game/kernel/IAnalytics.h"
#include "game/nas/mode/NASPanelBuilder.h"
#include "game/nas/room/RoomThing.h"
#include "game/nas_1_5/street/NASDialogue.h"
#include "game/nas_1_5/street/NASEvent.h"
#include "game/nas_1_5/street/NASParticleEffectsHandler.h"
#include "game/nas_1_5/street/NASPlayerManager.h"
#include "game/nas_1_5/street/VelmoNASEnvironmentScreen.h"
#include "game/ui/ConfirmationPopups.h"
#include "game/world/ExploreContext.h"
#include "game/world/events/NASEventEdge.h"
#include "game/world/player/VelmoPlayerController.h"

namespace Tarnwick::NAS_1_5 {

DESCRIBE(NASStateController, ReadOnlyAttribute(MEMBER_AS(mCurrentState, "Current_State")))
DESCRIBE(NASManager)

using MissionSystem::MissionController;
using PlayerController::VelmoPlayerController;

namespace {

// Nobody else has the player's ear.
bool isCityReady() {
    auto theater = TheaterSession::Get();
    auto modes = GameContextManager::Get();
    // A badge only comes by
    auto covers = [](const Ref<UIPopupBase>& popup) {
        return popup && popup->IsVisible() && popup->GetPopupId() != GlobalPopUps::AchievementPopup;
    };
    return VelmoNASEnvironmentScreen::Current() && modes && !modes->IsMiddleOfContextChange() && !(theater && theater->IsPlaying())
        && !std::ranges::any_of(UIPopupBase::ActivePopups(), covers);
}

}

// ---- states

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

// ---- the event

Ref<NASLiveDataHandler> NASManager::LiveDataHandler() const { return mEvent ? mEvent->object().get<NASLiveDataHandler>() : nullptr; }

void NASManager::EnterEvent(Ref<NASEvent> event) {
    if (mEvent || mIsOver || !isCityReady() || !event->Data()) return;         // without data it is over, and about to go
    MissionController::Get()->SetActiveNewEvent(event->InstanceId());
    mEvent = event;
    mTimedFrom = host().clock.now();
    NASPlayerManager::Get()->Stay();
    NASParticleEffectsHandler::LoadParticleEffects();
    mPlayerHasInteracted = false;
    NASStateController::Get()->ChangeState(NASStates::PlayerEntry);
}

void NASManager::ExitEvent(Ref<NASEvent> event) {
    if (mEvent != event || IsIn({NASStates::Tracks, NASStates::Behaviour, NASStates::EventComplete, NASStates::EventFailure})) return;
    auto question = FindPopup<GenericTwoButtonConfirmationPopup>(GlobalPopUps::GenericTwoButtonConfirmationPopup);
    bool isAsked = PlayerHasInteracted() && question;
    if (isAsked && question->IsVisible()) return;
    ReportTime();
    if (!isAsked) return Leave();
    question->SetText("It isn't over yet. All stays as it is until you come back.", "Yes", "No", "LEAVE?");
    question->SetActions({this, &NASManager::Leave}, {this, &NASManager::CancelExit});
    auto hero = VelmoPlayerController::Get();                  // waits for the answer
    for (auto* answered : {&question->OnPressOption01, &question->OnPressOption02})
        answered->add(this, [hero](Ref<UIPopupBase>) { if (hero) hero->Resume(); });
    question->Show();
    if (hero) hero->PauseWithDelay();
}

void NASManager::Leave() {
    if (!mEvent) return;                       // the city has gone meanwhile
    auto id = mEvent->InstanceId();
    ConfirmExit();
    auto missions = MissionController::Get();                  // where the hero goes may be another one's place already
    if (missions && missions->EventController().ActiveEventID() == id) missions->ClearActiveEvent();
}

void NASManager::CancelExit() {
    if (!mEvent) return;
    mEvent->TakeBack();
    if (auto thing = LiveDataHandler()->ActiveInteractable()) NASPlayerManager::Get()->SendTo(*thing);
}

void NASManager::ConfirmExit() {
    NASStateController::Get()->ChangeState(NASStates::LeaveEarly);
    if (auto event = std::exchange(mEvent, nullptr)) event->object().get<NASEventEdge>()->ConfirmExit();
    ReportTime();
}

void NASManager::ReportTime() {
    double now = host().clock.now();
    ReportEvent("Event_Time", {{"time", now - std::exchange(mTimedFrom, now)}});
}

bool NASManager::IsIn(std::initializer_list<NASStates> states) const {
    return std::ranges::find(states, NASStateController::Get()->GetActiveStateId()) != states.end();
}

// The city may go in the middle of it.
void NASManager::Step(float) {
    if (mEvent || mIsOver || IsIn({NASStates::None, NASStates::LeaveEarly})) return;
    NASStateController::Get()->ChangeState(NASStates::LeaveEarly);
}

bool NASManager::IsWon() const {
    auto quest = mEvent->object().get<NASEventQuestCompleteListener>();
    return GetWinCondition() || (quest && quest->CheckCompleteEventQuests());
}

const NAS::EventWinCondition* NASManager::GetWinCondition() const {
    auto live = LiveDataHandler();
    auto holds = [&](const NAS::EventWinConditionRule& rule) {
        auto thing = live->GetInteractableObject(rule.ObjectID.str());
        return thing && thing->IsIn(rule.StateID.str());
    };
    for (auto& condition : mEvent->Data()->NewWinConditions) if (std::ranges::all_of(condition.WinConditionRules, holds)) return &condition;
    return nullptr;
}

void NASManager::RememberSentence() {
    mPlayerHasInteracted = true;
    auto& said = LiveDataHandler()->Active;
    NAS::ActionPanelVariables panel;
    panel.Action = said.ActionId;
    panel.AdverbSynonym = said.Adverb;
    panel.Success = said.Degree != TrackDegreeOfSuccess::Fail;
    panel.Fail = !panel.Success;
    auto sentence = VelmoNASEnvironmentScreen::Current()->Sentence();
    auto& made = mEvent->Sentences->ComicPanels;
    auto isSaid = [&](auto& line) { return line.Text == sentence; };
    if (!made.empty() && std::ranges::any_of(made.back().ComicPanelDialogCollection, isSaid)) return;          // once is enough for a book
    panel.Dialogue = {{.RandomDialogueStrings = {sentence}}};
    if (auto asked = LiveDataHandler()->ActiveInteractable(); asked && panel.Success && said.ActionId == "Ask")
        panel.Dialogue.push_back({.Column = 1,
            .RandomDialogueStrings = {NASDialogueHandler::FirstWords(
                NASDialogueHandler::AnswerId(*asked, said.Degree == TrackDegreeOfSuccess::Perfect_Success))}});
    List<Text> people{NASPlayerManager::GetHeroId()};
    for (auto& thing : {LiveDataHandler()->ActiveInteractable(), LiveDataHandler()->Target()}) {
        if (!thing) continue;
        auto id = thing->Thing().id, own = mEvent->Data()->Name + "_";         // "OneBoot_Grizzle" is Grizzle
        if (id.starts_with(own) && hasResource(rigPath(id.substr(own.size())), ".xml"))
            id.erase(0, own.size());
        bool isPerson = hasResource(rigPath(id), ".xml");
        (isPerson ? people : panel.UsedObjects).push_back(id);
        if (!isPerson) panel.ObjectStates.push_back(thing->State());
    }
    panel.Characters = SequenceCreator::AddCharacters(people);
    made.push_back(NAS::NASPanelBuilder::BuildPanel(panel));
    auto before = mEvent->Data()->IntroBridgingSequence;
    if (before && !before->Panels.empty()) made.back().OverriddenBackgroundId = before->Panels[0].Background;
}

// Whoever closes the game while everybody cheers has won all the same.
void NASManager::Complete(EventExitResult result, float pause) {
    mResult = result;
    mIsOver = true;
    mUncounted = mEvent->InstanceId();
    auto hero = NASPlayerManager::Get();
    mPoints = hero->GetPlayerHP() == hero->GetMaxHP() ? 3 : 2;
    auto comic = TellEnd();
    bool isInCape = mEvent->Data()->MissionEventType != MissionEventType::AlterEgo;            // who isn't, would be in the street already
    if (isInCape) Count();
    start(ShowEnd(comic, pause));
}

std::shared_ptr<MissionSystem::ComicPanelSequence> NASManager::TellEnd() const {
    bool isWon = mResult == EventExitResult::Success;
    auto& event = *mEvent->Data();
    auto* condition = GetWinCondition();
    auto comic = !isWon                                   ? event.OutroFailComicPanelSequence
        : condition && condition->OutroComicPanelSequence ? condition->OutroComicPanelSequence
                                                          : event.OutroSuccessComicPanelSequence;
    // What was seen in the street
    if (isWon) for (auto& before : {event.IntroComicPanelSequence, event.IntroBridgingSequence})
            if (before) SequenceCreator::AddBridgingSequence(*before);
    if (isWon) SequenceCreator::ForceAddSequenceToStory(mEvent->Sentences);
    return comic ? SequenceCreator::GetSequence(*comic, isWon) : nullptr;
}

Routine NASManager::ShowEnd(std::shared_ptr<MissionSystem::ComicPanelSequence> comic, float pause) {
    co_await seconds(pause);
    if (!comic || !TheaterSession::Get()) OnComicEnds();
    else TheaterSession::Get()->Play({.strip = comic, .pausesHero = true}, {this, &NASManager::OnComicEnds});
}

void NASManager::Count() {
    auto id = std::exchange(mUncounted, "");
    auto missions = MissionController::Get();
    if (!missions || id.empty()) return;
    missions->SetActiveNewEvent(id);           // a marker nearby may have taken its place
    missions->CompleteActiveNewEvent(mResult, mPoints);
}

// Everything that follows from it may put a new event around the hero, so this one is left first.
void NASManager::OnComicEnds() {
    ConfirmExit();
    mIsOver = false;
    Count();
    auto missions = MissionController::Get();
    if (!missions) return;
    missions->LeaveActiveNewEvent();
    missions->ShowProgressPopUp();
    missions->UpdateStoryPointProgress();
}

// ---- what the player chooses

void NASManager::OnInteractableSelected(const std::string& instanceId) {
    if (!IsIn({NASStates::Interactable}) || !LiveDataHandler()->GetInteractableObject(instanceId)) return;
    LiveDataHandler()->Active = {.InstanceId = instanceId};
    NASStateController::Get()->ChangeState(NASStates::Noun);
}

void NASManager::OnActionSelected(const std::string& actionId) {
    if (!IsIn({NASStates::Action})) return;
    LiveDataHandler()->Active.ActionId = actionId;
    NASStateController::Get()->ChangeState(LiveDataHandler()->NeedsTarget() ? NASStates::NounSecond : NASStates::Adjective);
}

void NASManager::OnTargetSelected(const std::string& instanceId) {
    if (!IsIn({NASStates::NounSecond})) return;
    LiveDataHandler()->Active.TargetInstanceId = instanceId;
    NASStateController::Get()->ChangeState(NASStates::Adjective);
}

void NASManager::OnAdverbSelected(const std::string& adverbId) {
    if (!IsIn({NASStates::Adverb})) return;
    LiveDataHandler()->Active.Adverb = adverbId;
    NASStateController::Get()->ChangeState(NASStates::SentenceResolveState);
}

void NASManager::OnCompleteTracks(TrackDegreeOfSuccess result) {
    if (!IsIn({NASStates::Tracks})) return;
    LiveDataHandler()->Active.Degree = result;
    NASStateController::Get()->ChangeState(NASStates::Behaviour);
}

void NASManager::OnCancelInteraction() {
    if (!IsIn({NASStates::Noun, NASStates::Action, NASStates::NounSecond, NASStates::Adjective, NASStates::Adverb})) return;
    ReportEvent("Track_cancelled");
    NASStateController::Get()->ChangeState(NASStates::CleanUp);
}

void NASManager::WalkOut() {
    auto hero = VelmoPlayerController::Get();
    if (hero && IsIn({NASStates::Interactable})) hero->SetTarget(mEvent->WayOut(hero->GetPosition()), {});
}

}
