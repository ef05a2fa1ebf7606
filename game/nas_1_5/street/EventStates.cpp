// The states of a street event, in the order in which a sentence passes them.
#include "engine/core/Describe.h"
#include "engine/core/Template.h"
#include "game/VelmoTheater/Assembly/SequenceCreator.h"
#include "game/VelmoTheater/Playback/TheaterSession.h"
#include "game/audio/QuenorSpecificAudio.h"
#include "game/kernel/IAchievements.h"
#include "game/minigames/skill/MinigamesManager.h"
#include "game/nas/data/NASObjectDataHandler.h"
#include "game/nas/room/RoomThing.h"
#include "game/nas_1_5/street/NASAreaOfEffect.h"
#include "game/nas_1_5/street/NASBehaviourModules.h"
#include "game/nas_1_5/street/NASDialogue.h"
#include "game/nas_1_5/street/NASEvent.h"
#include "game/nas_1_5/street/NASManager.h"
#include "game/nas_1_5/street/NASMarkerSystem.h"
#include "game/nas_1_5/street/NASPlayerManager.h"
#include "game/nas_1_5/street/VelmoNASEnvironmentScreen.h"
#include "game/ui/ConfirmationPopups.h"
#include "game/world/player/VelmoPlayerController.h"
#include "game/world/view/EventFaces.h"

namespace Tarnwick::NAS_1_5 {

namespace {

using PlayerController::VelmoPlayerController;

NASManager& game() { return *NASManager::Get(); }
NASPlayerManager& player() { return *NASPlayerManager::Get(); }
VelmoNASEnvironmentScreen& eventScreen() { return *VelmoNASEnvironmentScreen::Current(); }
EnumName SoundOf(AdjectiveSFXGroup group) {
    using enum GameSFX::SFX;
    return group == AdjectiveSFXGroup::Strong ? NAS150_SFX_NAS_Adjective_Strong
        : group == AdjectiveSFXGroup::Medium  ? NAS150_SFX_NAS_Adjective_Medium
                                              : NAS150_SFX_NAS_Adjective_Light;
}
void go(NASStates next) { NASStateController::Get()->ChangeState(next); }

}

template<NASStates id> class EventState : public Component, public INASState {
    NASStates GetStateId() const override { return id; }
};

// ---- entering the event

class PlayerEntryState : public EventState<NASStates::PlayerEntry> {
    void OnEnter() override {
        auto intro = game().Event()->Data()->IntroComicPanelSequence;
        if (!intro) return Begin();
        TheaterSession::Get()->Play(
            {.strip = SequenceCreator::GetSequence(*intro, false), .pausesHero = true}, {this, &PlayerEntryState::Begin});
    }
    void Begin() {
        if (!game().IsPlaying()) return;       // the player has left the city during the comic
        VelmoNASEnvironmentScreen::Open();
        game().Event()->SetCameraActive(true);
        game().Event()->Greet();
        eventScreen().ShowHP(player().GetPlayerHP(), player().GetMaxHP());
        if (auto quest = game().Event()->object().get<NASEventQuestCompleteListener>()) eventScreen().ShowQuest(quest->QuestDescription());
        if (auto lines = game().Event()->object().get<NASEventDialogueListener>()) lines->ResetDialogueEvents();
        LiveEvent().RegisterInteractables();
        for (auto& thing : LiveEvent().object().findAllBelow<NASInteractableObject>(Find::All))
            if (auto kind = thing->Data()) NASMarkerSystem::Get()->SetUpNewMarker(thing->InstanceId(), *kind, &thing->object());
        for (auto& thing : LiveEvent().InteractableObjects()) thing->EnableSFX();
        go(NASStates::Interactable);
    }
    DESCRIBED(PlayerEntryState);
};
DESCRIBE(PlayerEntryState)

// ---- choosing the words of a sentence

class InteractableState : public EventState<NASStates::Interactable> {
    void OnEnter() override {
        if (auto hero = VelmoPlayerController::Get()) hero->Active();
        eventScreen().ShowInteractableMarkers(LiveEvent().InteractableObjects());
    }
    DESCRIBED(InteractableState);
};
DESCRIBE(InteractableState)

// Shows the verbs while the hero is still walking to the thing, so that the player doesn't have to wait.
class NounState : public EventState<NASStates::Noun> {
    void OnEnter() override {
        auto thing = LiveEvent().ActiveInteractable();
        thing->Thing().Hop();
        eventScreen().SetNoun(*thing, false, false);
        player().SendTo(*thing);
        go(NASStates::Action);
    }
    DESCRIBED(NounState);
};
DESCRIBE(NounState)

class ActionState : public EventState<NASStates::Action> {
    void OnEnter() override { eventScreen().ShowActions(LiveEvent().ActiveInteractable()->ActionIds()); }
    void OnUpdate() override {
        if (LiveEvent().GetActiveInteraction().ActionId.empty()) return;
        go(LiveEvent().NeedsTarget() ? NASStates::Targeting : NASStates::Adjective);
    }
    DESCRIBED(ActionState);
};
DESCRIBE(ActionState)

// The hero picks up the thing, and rings show its possible targets.
class TargetingState : public EventState<NASStates::Targeting> {
    void OnEnter() override {
        auto trait = LiveEvent().GetActiveTraitData();
        eventScreen().ShowTargetingMarkers(
            trait ? LiveEvent().TargetsOf(*LiveEvent().ActiveInteractable(), *trait) : VelmoNASEnvironmentScreen::Things());
        LiveEvent().InitialiseTargeting();
    }
    DESCRIBED(TargetingState);
};
DESCRIBE(TargetingState)

// Adds the noun's adjective to the sentence, as a hint which adverb suits.
class AdjectiveState : public EventState<NASStates::Adjective> {
    void OnEnter() override {
        LiveEvent().RefreshActiveAdjective();
        eventScreen().SetNoun(*LiveEvent().Noun(), !LiveEvent().GetActiveInteraction().TargetInstanceId.empty(), true);
        if (LiveEvent().ActiveAdjective) PlayFX(SoundOf(LiveEvent().ActiveAdjective->SoundsEffectType));
        go(NASStates::Adverb);
    }
    DESCRIBED(AdjectiveState);
};
DESCRIBE(AdjectiveState)

// Offers three different adverbs. If the hero has too few, adverbs of similar heroes for this class of verbs are added. If there are still
// too few, all adverbs of the game are added.
class AdverbState : public EventState<NASStates::Adverb> {
    void OnEnter() override {
        auto offer = LiveEvent().GetActiveAdverbDeck();
        auto words = player().GetHeroAdverbDeck();
        auto action = LiveEvent().GetActiveInteraction().GetActiveAction();
        for (auto& more : {player().GetAdverbDeck(action ? action->Class : NASWordClass()), allAdverbs()}) {
            if (std::set<std::string>(offer.begin(), offer.end()).size() == 3) break;
            words.insert(words.end(), more.begin(), more.end());
            offer = LiveEvent().GetAdverbDeck(words);
        }
        host().shuffles.shuffle(offer);        // otherwise, players could learn at which position the best adverb always is
        eventScreen().ShowAdverbs(offer);
    }
    static List<Text> allAdverbs() {
        List<Text> all;
        for (auto& adverb : NAS::NASObjectDataHandler::GetAdverbs()) all.push_back(adverb->AdverbID);
        return all;
    }
    DESCRIBED(AdverbState);
};
DESCRIBE(AdverbState)

class SentenceResolve : public EventState<NASStates::SentenceResolveState> {
    void OnEnter() override {
        auto trait = LiveEvent().GetActiveTraitData();
        game().Degree = LiveEvent().DegreeOf(LiveEvent().ActiveAdverb);
        auto action = LiveEvent().GetActiveInteraction().GetActiveAction();
        bool takesSkill = trait && trait->SkillLevel > 0 && !(action && action->SkipTracks);
        go(takesSkill && !LiveEvent().IsWrongWord() ? NASStates::Tracks : NASStates::Behaviour);
    }
    DESCRIBED(SentenceResolve);
};
DESCRIBE(SentenceResolve)

// Plays the skill game for the adverb's category, on a stage that exists only during the skill game. After two lost skill games in an
// event, no further one can be lost.
class TracksState : public EventState<NASStates::Tracks> {
    void OnEnter() override {
        if (std::exchange(mLastEvent, game().Event()) != game().Event()) mLostGames = 0;
        eventScreen().HideActions();
        eventScreen().ShowTracks();
        mPlay = start(Play());
    }
    void OnExit(NASStates) override {          // also called if a developer ends the skill game early with a button
        stop(mPlay);
        if (mStage) mStage->destroy();
    }
    Routine Play() {
        auto isThere = [] { return player().HasArrived(); };
        co_await until(isThere);
        co_await seconds(0.3);
        auto adverb = NAS::NASObjectDataHandler::GetAdverbByID(LiveEvent().ActiveAdverb);
        mStage = instantiate(loadTemplate("Prefabs/UI/Minigames/Stage"), Ref<Object>(&object()));
        auto games = MinigamesManager::Get();
        auto person = LiveEvent().Target() ? LiveEvent().Target() : LiveEvent().ActiveInteractable();
        games->TargetCharacter = person ? person->Thing().id : "";
        int level = mLostGames < 2 ? LiveEvent().GetActiveTraitData()->SkillLevel - 1 : -1;
        games->ConfigMinigames(adverb ? adverb->Category.str() : "", level, false);
        auto result = game().Degree;
        if (games->IsMinigameReady()) {
            mIsOver = false;
            games->OnComplete.add(this, &TracksState::OnComplete);
            auto isOver = [this] { return mIsOver; };
            co_await until(isOver);
            co_await seconds(0.8);         // the curtain needs this time to open
            if (!mIsWon) result = TrackDegreeOfSuccess::Fail, ++mLostGames;
        }
        game().OnCompleteTracks(result);
    }
    void OnComplete(bool isWon) {
        mIsWon = isWon;
        mIsOver = true;
    }
    Ref<NASEvent> mLastEvent;
    Ref<Run> mPlay;
    Ref<Object> mStage;
    int mLostGames = 0;                        // number of lost skill games in this event
    bool mIsOver = false, mIsWon = false;
    DESCRIBED(TracksState);
};
DESCRIBE(TracksState)

// ---- effects of the sentence

class BehaviourState : public EventState<NASStates::Behaviour> {
    void OnEnter() override {
        eventScreen().HideActions();
        start(Act());
    }
    Routine Act() {
        auto isThere = [] { return player().HasArrived(); };
        co_await until(isThere);
        co_await seconds(0.3);
        auto result = game().Degree == TrackDegreeOfSuccess::Fail ? Fail() : Succeed();
        co_await std::move(result);
        if (!game().Event()) co_return;    // the player has left the city in the meantime
        game().RecordSentence();
        game().SetPlayerHasInteracted();
        auto talk = game().TriggerReactionDialogue();
        co_await std::move(talk);
        auto isHeartThere = [] { return !NASRestoreHealthModule::Get() || !NASRestoreHealthModule::Get()->IsActive(); };
        co_await until(isHeartThere);
        if (!game().Event()) co_return;
        auto action = LiveEvent().GetActiveInteraction().GetActiveAction();
        bool isDefeated = LiveEvent().IsWrongWord() && action && action->AffectsHeroHealth && player().RemoveHP().IsDefeated;
        go(isDefeated ? NASStates::EventFailure : NASStates::CheckSuccess);
    }
    // First removes the areas of effect, such as puddles, that earlier sentences have caused. Then things react to the new sentence: first
    // the thing that it uses, then its target, and then all things in a new area of effect. Like Fail(), ends early if the event disappears
    // in the meantime, because the player closes the game.
    Routine Succeed() {
        auto event = game().LiveDataHandler();
        for (auto& area : event->object().findAllBelow<NASAreaOfEffect>(Find::All)) area->Reset();
        auto trait = event->GetActiveTraitData();
        auto degree = game().Degree;
        for (auto& reaction : trait->Reactions) {
            if (reaction.Input != NASIO::Itself) continue;
            auto own = event->RegisterActiveBehaviour(reaction, degree);
            co_await std::move(own);
            if (!event) co_return;
        }
        PlayFX(GameSFX::SFX::NAS150_SFX_NASActionSuccess);
        event->ApplyActiveAreaOfEffect(trait->AreaOfEffectTrigger);
        if (event->Target() && event->GetActiveInteraction().ActionId == "Throw") ReportProgress(AchievementIDS::THROW_OBJECT);
        auto answer = event->RegisterTargetBehaviour(trait->BehaviourOutput, degree);
        co_await std::move(answer);
        co_await seconds(0.3);
        if (!event) co_return;
        auto spreading = event->UpdateAreaOfEffect();
        co_await std::move(spreading);
    }
    // After an unsuitable adverb, the thing that the adjective describes says how it wants to be treated. If it is a person with a rival,
    // this person also bumps into the hero.
    Routine Fail() {
        auto event = game().LiveDataHandler();
        auto trait = event->GetActiveTraitData();
        auto noun = event->Noun();
        auto failing = event->ApplyFailBehaviour(trait->Reactions[0].Behaviour);
        co_await std::move(failing);
        if (!event) co_return;
        if (!event->IsWrongWord()) {           // the player chose a suitable adverb, but lost the skill game
            auto talk = NASDialogueHandler::Get()->StartDialogue(Text("Clumsy"));
            co_await std::move(talk);
            co_return;
        }
        if (auto adjective = event->ActiveAdjective) {
            PlayFX(GameSFX::SFX::NAS150_SFX_Failed_Action);
            noun->Thing().Hop();
            noun->Say(adjective->Description.str());
            co_await seconds(1.6);
        }
    }
    DESCRIBED(BehaviourState);
};
DESCRIBE(BehaviourState)

class CheckSuccessState : public EventState<NASStates::CheckSuccess> {
    void OnEnter() override { go(game().IsWon() ? NASStates::EventComplete : NASStates::CleanUp); }
    DESCRIBED(CheckSuccessState);
};
DESCRIBE(CheckSuccessState)

class CleanUpState : public EventState<NASStates::CleanUp> {
    void OnEnter() override {
        eventScreen().HideActions();
        LiveEvent().CleanUpActiveData();
        if (auto hero = VelmoPlayerController::Get(); hero && !player().HasArrived()) hero->ResetTargetToPosition();
        go(NASStates::Interactable);
    }
    DESCRIBED(CleanUpState);
};
DESCRIBE(CleanUpState)

// ---- leaving the event

// If the player has made a sentence since the hero came, a popup asks whether to leave. After a lost event, there is no popup.
class LeaveEarlyState : public EventState<NASStates::LeaveEarly> {
    void OnEnter() override {
        auto question = FindPopup<GenericTwoButtonConfirmationPopup>(GlobalPopUps::GenericTwoButtonConfirmationPopup);
        bool isOver = NASStateController::Get()->GetPreviousStateId() == NASStates::EventFailure;
        if (!game().IsPlaying() || !game().PlayerHasInteracted() || isOver || !question) return game().ConfirmExit();
        question->SetText("It isn't over yet. Somebody here still needs your help.", "Yes", "No", "LEAVE?");
        auto event = game().Event()->Data();
        question->SetPictures({heroInTheStreet, "Scenery/Markers/" + SignName(event->EventType, event->MissionEventType)});
        question->SetActions({&game(), &NASManager::ConfirmExit}, {&game(), &NASManager::CancelExit});
        auto hero = VelmoPlayerController::Get();              // the hero stands still until the player has answered
        for (auto* option : {&question->OnPressOption01, &question->OnPressOption02})
            option->add(this, [hero](Ref<UIPopupBase>) { if (hero) hero->Resume(); });
        question->Show();
        if (hero) hero->PauseWithDelay();
    }
    void OnExit(NASStates next) override {
        if (next == NASStates::PlayerEntry) return;            // the hero has really left, and now enters an event
        game().Event()->ReturnHero();
        if (auto audio = GameAudio()) audio->PlayNAS150Music();
        if (auto thing = LiveEvent().ActiveInteractable()) player().SendTo(*thing);
    }
    DESCRIBED(LeaveEarlyState);
};
DESCRIBE(LeaveEarlyState)

class EventCompleteState : public EventState<NASStates::EventComplete> {
    void OnEnter() override {
        if (auto hero = VelmoPlayerController::Get()) hero->StartCelebration();
        PlayFX(GameSFX::SFX::NAS150_SFX_NASEventSuccessPopup);
        game().Complete(EventExitResult::Success, 1.2f);       // 1.2 seconds for the celebration
    }
    DESCRIBED(EventCompleteState);
};
DESCRIBE(EventCompleteState)

class EventFailureState : public EventState<NASStates::EventFailure> {
    void OnEnter() override {
        PlayFX(GameSFX::SFX::NAS150_SFX_NASEventFailPopup);
        game().Complete(EventExitResult::Fail, 0.8f);
    }
    DESCRIBED(EventFailureState);
};
DESCRIBE(EventFailureState)

}
