#include "game/nas_1_5/street/NASManager.h"
#include "engine/core/Describe.h"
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

DESCRIBE(NASStateController, MEMBER_AS(mCurrentState, "Current_State"))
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
    mSentences = std::make_shared<MissionSystem::ComicPanelSequence>();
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
    question->Show();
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
    auto& said = LiveDataHandler()->Active;
    NAS::ActionPanelVariables panel;
    panel.Action = said.ActionId;
    panel.AdverbSynonym = said.Adverb;
    panel.Success = said.Degree != TrackDegreeOfSuccess::Fail;
    panel.Fail = !panel.Success;
    auto sentence = VelmoNASEnvironmentScreen::Current()->Sentence();
    auto& made = mSentences->ComicPanels;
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

void NASManager::Complete(EventExitResult result) {
    if (!mEvent) return;                       // the city has gone meanwhile
    mResult = result;
    mIsOver = true;
    mUncounted = mEvent->InstanceId();
    auto hero = NASPlayerManager::Get();
    mPoints = hero->GetPlayerHP() == hero->GetMaxHP() ? 3 : 2;
    auto& event = *mEvent->Data();
    auto* condition = GetWinCondition();
    bool hasOwnComic = condition && condition->OutroComicPanelSequence;
    auto comic = result != EventExitResult::Success ? event.OutroFailComicPanelSequence
        : hasOwnComic                               ? condition->OutroComicPanelSequence
                                                    : event.OutroSuccessComicPanelSequence;
    bool isWon = result == EventExitResult::Success;
    if (isWon && event.IntroComicPanelSequence) SequenceCreator::AddBridgingSequence(*event.IntroComicPanelSequence);
    // What was seen in the street
    if (isWon && event.IntroBridgingSequence) SequenceCreator::AddBridgingSequence(*event.IntroBridgingSequence);
    if (isWon) SequenceCreator::ForceAddSequenceToStory(mSentences);
    if (!comic || !TheaterSession::Get()) return OnComicEnds();
    TheaterSession::Get()->Play(
        {.strip = SequenceCreator::GetSequence(*comic, isWon), .pausesHero = true}, {this, &NASManager::OnComicEnds});
    bool isInCape = event.MissionEventType != MissionEventType::AlterEgo;          // who isn't, would be in the street already
    if (isInCape) start(CountBehindComic());
}

// Its things go from the street, which nobody should see.
Routine NASManager::CountBehindComic() {
    auto isHidden = [] { return bool(TheaterManager::Get()); };
    co_await until(isHidden);
    Count();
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
    if (!mEvent) ExploreContext::PlayMusic();  // its place has gone, and left its own
    ConfirmExit();
    mIsOver = false;
    Count();
    auto missions = MissionController::Get();
    if (!missions) return;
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
