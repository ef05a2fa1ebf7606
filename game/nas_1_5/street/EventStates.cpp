// What happens in each state of an event in the street, in the order in which a sentence goes through them.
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
#include "game/nas_1_5/street/NASDialogue.h"
#include "game/nas_1_5/street/NASEvent.h"
#include "game/nas_1_5/street/NASManager.h"
#include "game/nas_1_5/street/NASMarkerSystem.h"
#include "game/nas_1_5/street/NASPeople.h"
#include "game/nas_1_5/street/NASPlayerManager.h"
#include "game/nas_1_5/street/VelmoNASEnvironmentScreen.h"
#include "game/ui/ConfirmationPopups.h"
#include "game/world/player/VelmoPlayerController.h"

namespace Tarnwick::NAS_1_5 {

namespace {

using PlayerController::VelmoPlayerController;

NASManager& game() { return *NASManager::Get(); }
NASPlayerManager& player() { return *NASPlayerManager::Get(); }
NASLiveDataHandler& live() { return *game().LiveDataHandler(); }
VelmoNASEnvironmentScreen& page() { return *VelmoNASEnvironmentScreen::Current(); }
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

// ---- the hero comes

class PlayerEntryState : public EventState<NASStates::PlayerEntry> {
    void OnEnter() override {
        auto intro = game().Event()->Data()->IntroComicPanelSequence;
        auto theater = TheaterSession::Get();
        if (!intro || !theater) return Begin();
        theater->Play({.strip = SequenceCreator::GetSequence(*intro, false), .pausesHero = true}, {this, &PlayerEntryState::Begin});
    }
    void Begin() {
        if (!game().IsPlaying()) return;       // the city has gone meanwhile
        VelmoNASEnvironmentScreen::Open();
        game().Event()->BeLookedAt(true);
        game().Event()->Greet();
        page().ShowHP(player().GetPlayerHP(), player().GetMaxHP());
        if (auto quest = game().Event()->object().get<NASEventQuestCompleteListener>()) page().ShowQuest(quest->QuestDescription());
        if (auto lines = game().Event()->object().get<NASEventDialogueListener>()) lines->ResetDialogueEvents();
        live().RegisterInteractables();
        for (auto& thing : live().object().findAllBelow<NASInteractableObject>(Find::All))
            if (auto kind = thing->Data()) NASMarkerSystem::Get()->SetUpNewMarker(thing->InstanceId(), *kind, &thing->object());
        for (auto& thing : live().InteractableObjects()) thing->EnableSFX();
        go(NASStates::Interactable);
    }
    DESCRIBED(PlayerEntryState);
};
DESCRIBE(PlayerEntryState)

// ---- a sentence

class InteractableState : public EventState<NASStates::Interactable> {
    void OnEnter() override {
        if (auto hero = VelmoPlayerController::Get()) hero->Active();
        page().ShowInteractableMarkers(live().InteractableObjects());
    }
    DESCRIBED(InteractableState);
};
DESCRIBE(InteractableState)

// The words come while the hero is still on the way: nobody waits.
class NounState : public EventState<NASStates::Noun> {
    void OnEnter() override {
        auto thing = live().ActiveInteractable();
        thing->Thing().Hop();
        page().SetNoun(*thing, false, false);
        player().SendTo(*thing);
        go(NASStates::Action);
    }
    DESCRIBED(NounState);
};
DESCRIBE(NounState)

class ActionState : public EventState<NASStates::Action> {
    void OnEnter() override { page().ShowActions(live().ActiveInteractable()->ActionIds()); }
    void OnUpdate() override {
        if (!live().GetActiveInteraction().ActionId.empty()) go(live().NeedsTarget() ? NASStates::Targeting : NASStates::Adjective);
    }
    DESCRIBED(ActionState);
};
DESCRIBE(ActionState)

// The hero takes it, and everybody sees at whom it could go.
class TargetingState : public EventState<NASStates::Targeting> {
    void OnEnter() override {
        auto trait = live().GetActiveTraitData();
        page().ShowTargetingMarkers(trait ? live().TargetsOf(*live().ActiveInteractable(), *trait) : VelmoNASEnvironmentScreen::Things());
        live().InitialiseTargeting();
    }
    DESCRIBED(TargetingState);
};
DESCRIBE(TargetingState)

// What it is like, is written into the sentence: that tells how it wants to be treated.
class AdjectiveState : public EventState<NASStates::Adjective> {
    void OnEnter() override {
        live().RefreshActiveAdjective();
        page().SetNoun(*live().Noun(), !live().GetActiveInteraction().TargetInstanceId.empty(), true);
        if (live().ActiveAdjective) PlayFX(SoundOf(live().ActiveAdjective->SoundsEffectType));
        go(NASStates::Adverb);
    }
    DESCRIBED(AdjectiveState);
};
DESCRIBE(AdjectiveState)

// Who has too few words of their own for three different ones has those, too, that heroes of their kind say with such a verb; or else all.
class AdverbState : public EventState<NASStates::Adverb> {
    void OnEnter() override {
        auto offer = live().GetActiveAdverbDeck();
        auto words = player().GetHeroAdverbDeck();
        auto action = live().GetActiveInteraction().GetActiveAction();
        for (auto& more : {player().GetAdverbDeck(action ? action->Class : NASWordClass()), allAdverbs()}) {
            if (std::set<std::string>(offer.begin(), offer.end()).size() == 3) break;
            words.insert(words.end(), more.begin(), more.end());
            offer = live().GetAdverbDeck(words);
        }
        host().shuffles.shuffle(offer);        // or one could learn where the best one stands
        page().ShowAdverbs(offer);
    }
    static List<Text> allAdverbs() {
        List<Text> all = EMPTY;
        for (auto& adverb : NAS::NASObjectDataHandler::GetAdverbs()) all.push_back(adverb->AdverbID);
        return all;
    }
    DESCRIBED(AdverbState);
};
DESCRIBE(AdverbState)

class SentenceResolve : public EventState<NASStates::SentenceResolveState> {
    void OnEnter() override {
        auto trait = live().GetActiveTraitData();
        game().Degree = live().DegreeOf(live().ActiveAdverb);
        auto action = live().GetActiveInteraction().GetActiveAction();
        bool takesSkill = trait && trait->SkillLevel > 0 && !(action && action->SkipTracks);
        go(takesSkill && !live().IsWrongWord() ? NASStates::Tracks : NASStates::Behaviour);
    }
    DESCRIBED(SentenceResolve);
};
DESCRIBE(SentenceResolve)

// What takes skill is decided by a game: by the one for how it is done. Its stage is there only meanwhile. For who has lost one in this
// event, the next ones are easier.
class TracksState : public EventState<NASStates::Tracks> {
    void OnEnter() override {
        if (std::exchange(mPlayedIn, game().Event()) != game().Event()) mLost = 0;
        page().HideActions();
        page().ShowTracks();
        mPlay = start(Play());
    }
    void OnExit(NASStates) override {          // also when somebody has decided it otherwise
        stop(mPlay);
        if (mStage) mStage->destroy();
    }
    Routine Play() {
        auto isThere = [] { return player().HasArrived(); };
        co_await until(isThere);
        co_await seconds(0.3);
        auto adverb = NAS::NASObjectDataHandler::GetAdverbByID(live().ActiveAdverb);
        mStage = instantiate(loadTemplate("Prefabs/UI/Minigames/Stage"), Ref<Object>(&object()));
        auto games = MinigamesManager::Get();
        auto whom = live().Target() ? live().Target() : live().ActiveInteractable();
        games->Whom = whom ? whom->Thing().id : "";
        int level = NAS::ISkillGames::LevelAfter(mLost, live().GetActiveTraitData()->SkillLevel - 1);
        games->ConfigMinigames(adverb ? adverb->Category.str() : "", level, false);
        auto result = game().Degree;
        if (games->IsMinigameReady()) {
            mIsOver = false;
            games->OnComplete.add(this, &TracksState::OnComplete);
            auto isOver = [this] { return mIsOver; };
            co_await until(isOver);
            co_await seconds(0.8);         // the curtain opens
            if (!mIsWon) result = TrackDegreeOfSuccess::Fail, ++mLost;
        }
        game().OnCompleteTracks(result);
    }
    void OnComplete(bool isWon) {
        mIsWon = isWon;
        mIsOver = true;
    }
    Ref<NASEvent> mPlayedIn;
    Ref<Run> mPlay;
    Ref<Object> mStage;
    int mLost = 0;                             // games, there
    bool mIsOver = false, mIsWon = false;
    DESCRIBED(TracksState);
};
DESCRIBE(TracksState)

// ---- what comes of it

class BehaviourState : public EventState<NASStates::Behaviour> {
    void OnEnter() override {
        page().HideActions();
        start(Act());
    }
    Routine Act() {
        auto isThere = [] { return player().HasArrived(); };
        co_await until(isThere);
        co_await seconds(0.3);
        auto result = game().Degree == TrackDegreeOfSuccess::Fail ? Fail() : Succeed();
        co_await std::move(result);
        if (!game().Event()) co_return;    // the city has gone meanwhile
        game().RememberSentence();
        game().SetPlayerHasInteracted();
        auto talk = game().TriggerReactionDialogue();
        co_await std::move(talk);
        if (!game().Event()) co_return;
        auto action = live().GetActiveInteraction().GetActiveAction();
        bool isDefeated = live().IsWrongWord() && action && action->AffectsHeroHealth && player().RemoveHP().IsDefeated;
        go(isDefeated ? NASStates::EventFailure : NASStates::CheckSuccess);
    }
    // First what the thing itself does, then what that means to its target, and to all around. What the last sentence spread is over.
    Routine Succeed() {
        auto event = game().LiveDataHandler();
        for (auto& area : event->object().findAllBelow<NASAreaOfEffect>(Find::All)) area->Reset();
        auto trait = event->GetActiveTraitData();
        auto degree = game().Degree;
        for (auto& reaction : trait->Reactions) {
            if (reaction.Input != NASIO::Itself) continue;
            auto own = event->RegisterActiveBehaviour(reaction, degree);
            co_await std::move(own);
        }
        PlayFX(GameSFX::SFX::NAS150_SFX_NASActionSuccess);
        event->ApplyActiveAreaOfEffect(trait->AreaOfEffectTrigger);
        if (event->Target() && event->GetActiveInteraction().ActionId == "Throw") ReportProgress(AchievementIDS::THROW_OBJECT);
        auto answer = event->RegisterTargetBehaviour(trait->BehaviourOutput, degree);
        co_await std::move(answer);
        co_await seconds(0.3);
        auto spreading = event->UpdateAreaOfEffect();
        co_await std::move(spreading);
    }
    // Who doesn't like the word says which one they would like. Who can't leave others alone gives the hero a bump.
    Routine Fail() {
        auto event = game().LiveDataHandler();
        auto trait = event->GetActiveTraitData();
        auto noun = event->Noun();
        auto failing = event->ApplyFailBehaviour(trait->Reactions[0].Behaviour);
        co_await std::move(failing);
        if (!event->IsWrongWord()) {           // it was the hands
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
        auto rival = noun ? noun->object().get<NASNPCBehaviour>() : nullptr;
        auto hero = VelmoPlayerController::Get();
        if (rival && !rival->Rival_.empty() && hero) {
            auto bumping = rival->TriggerAttack(&hero->object());
            co_await std::move(bumping);
            NASPlayerManager::ApplyCharacterAnimation("NAS_Dazed");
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
        page().HideActions();
        live().CleanUpActiveData();
        if (auto hero = VelmoPlayerController::Get(); hero && !player().HasArrived()) hero->ResetTargetToPosition();
        go(NASStates::Interactable);
    }
    DESCRIBED(CleanUpState);
};
DESCRIBE(CleanUpState)

// ---- and out of it

// Who has said something is asked first.
class LeaveEarlyState : public EventState<NASStates::LeaveEarly> {
    void OnEnter() override {
        auto question = FindPopup<GenericTwoButtonConfirmationPopup>(GlobalPopUps::GenericTwoButtonConfirmationPopup);
        bool isOver = NASStateController::Get()->GetPreviousStateId() == NASStates::EventFailure;
        if (!game().IsPlaying() || !game().PlayerHasInteracted() || isOver || !question) return game().ConfirmExit();
        question->SetText("It isn't over yet. All stays as it is until you come back.", "Yes", "No", "LEAVE?");
        question->SetActions({&game(), &NASManager::ConfirmExit}, {&game(), &NASManager::CancelExit});
        auto hero = VelmoPlayerController::Get();              // waits for the answer
        for (auto* answered : {&question->OnPressOption01, &question->OnPressOption02})
            answered->add(this, [hero](Ref<UIPopupBase>) { if (hero) hero->Resume(); });
        question->Show();
        if (hero) hero->PauseWithDelay();
    }
    void OnExit(NASStates next) override {
        if (next == NASStates::PlayerEntry) return;            // of another one
        game().Event()->TakeBack();
        if (auto audio = GameAudio()) audio->PlayNAS150Music();
        if (auto thing = live().ActiveInteractable()) player().SendTo(*thing);
    }
    DESCRIBED(LeaveEarlyState);
};
DESCRIBE(LeaveEarlyState)

class EventCompleteState : public EventState<NASStates::EventComplete> {
    void OnEnter() override {
        if (auto hero = VelmoPlayerController::Get()) hero->StartCelebration();
        PlayFX(GameSFX::SFX::NAS150_SFX_NASEventSuccessPopup);
        game().Complete(EventExitResult::Success, 2.2f);       // everybody cheers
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
