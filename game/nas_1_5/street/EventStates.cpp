// What happens in each state of an event in the street, in the order in which a sentence goes through them.
#include "engine/core/Describe.h"
#include "engine/core/Template.h"
#include "game/VelmoTheater/Assembly/SequenceCreator.h"
#include "game/VelmoTheater/Playback/TheaterSession.h"
#include "game/audio/QuenorSpecificAudio.h"
#include "game/minigames/skill/MinigamesManager.h"
#include "game/nas/data/NASObjectDataHandler.h"
#include "game/nas/room/RoomThing.h"
#include "game/nas_1_5/street/NASDialogue.h"
#include "game/nas_1_5/street/NASEvent.h"
#include "game/nas_1_5/street/NASManager.h"
#include "game/nas_1_5/street/NASPeople.h"
#include "game/nas_1_5/street/NASPlayerManager.h"
#include "game/nas_1_5/street/VelmoNASEnvironmentScreen.h"
#include "game/world/player/VelmoPlayerController.h"
#include "game/world/ExploreContext.h"
#include "game/world/view/RadarManager.h"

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
        if (auto radar = RadarManager::Get()) radar->HideRadar();
        auto intro = game().Event()->TakeIntro();
        auto theater = TheaterSession::Get();
        if (!intro || !theater) return Begin();
        theater->Play({.strip = SequenceCreator::GetSequence(*intro, false), .isSkippable = true, .pausesHero = true},
            {this, &PlayerEntryState::Begin});
    }
    void Begin() {
        if (!game().Event()) return;       // the city has gone meanwhile
        VelmoNASEnvironmentScreen::Open();
        page().ShowHP(player().GetPlayerHP(), player().GetMaxHP());
        page().ShowQuest(game().Event()->Data()->EventExpositionText.str());
        game().Event()->BeLookedAt(true);
        game().Event()->Greet();
        if (auto lines = game().Event()->object().get<NASEventDialogueListener>()) lines->ResetDialogueEvents();
        live().RegisterInteractables();
        go(NASStates::Interactable);
    }
    DESCRIBED(PlayerEntryState);
};
DESCRIBE(PlayerEntryState)

// ---- a sentence

class InteractableState : public EventState<NASStates::Interactable> {
    void OnEnter() override {
        if (auto hero = VelmoPlayerController::Get()) hero->Active();
        page().ShowInteractableMarkers(live().LiveInteractables());
    }
    DESCRIBED(InteractableState);
};
DESCRIBE(InteractableState)

// The words come while the hero is still on the way: nobody waits.
class NounState : public EventState<NASStates::Noun> {
    void OnEnter() override {
        auto thing = live().ActiveInteractable();
        thing->Thing().Hop();
        game().Event()->PlayMusic();
        page().SetNoun(*thing, false, false);
        player().SendTo(*thing);
        go(NASStates::Action);
    }
    DESCRIBED(NounState);
};
DESCRIBE(NounState)

class ActionState : public EventState<NASStates::Action> {
    void OnEnter() override { page().ShowActions(live().ActiveInteractable()->ActionIds()); }
    DESCRIBED(ActionState);
};
DESCRIBE(ActionState)

// The hero takes it, and everybody sees at whom it could go.
class NounSecondState : public EventState<NASStates::NounSecond> {
    void OnEnter() override {
        auto trait = live().GetActiveTraitData();
        page().ShowTargetingMarkers(trait ? live().TargetsOf(*live().ActiveInteractable(), *trait) : VelmoNASEnvironmentScreen::Things());
        PlayFX(GameSFX::SFX::NAS150_SFX_Target_Appear);
        live().InitialiseTargeting();
    }
    DESCRIBED(NounSecondState);
};
DESCRIBE(NounSecondState)

// What it is like, is written into the sentence: that tells how it wants to be treated.
class AdjectiveState : public EventState<NASStates::Adjective> {
    void OnEnter() override {
        page().SetNoun(*live().Noun(), !live().Active.TargetInstanceId.empty(), true);
        if (auto adjective = live().ActiveAdjective()) PlayFX(SoundOf(adjective->SoundsEffectType));
        go(NASStates::Adverb);
    }
    DESCRIBED(AdjectiveState);
};
DESCRIBE(AdjectiveState)

class AdverbState : public EventState<NASStates::Adverb> {
    void OnEnter() override {
        auto offer = live().GetActiveAdverbDeck();
        host().shuffles.shuffle(offer);    // or one could learn where the best one stands
        page().ShowAdverbs(offer);
    }
    DESCRIBED(AdverbState);
};
DESCRIBE(AdverbState)

class SentenceResolve : public EventState<NASStates::SentenceResolveState> {
    void OnEnter() override {
        auto trait = live().GetActiveTraitData();
        live().Active.Degree = live().DegreeOf(live().Active.Adverb);
        auto action = live().GetActiveAction();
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
        start(Play());
    }
    Routine Play() {
        auto isThere = [] { return player().HasArrived(); };
        co_await until(isThere);
        co_await seconds(0.3);
        auto adverb = NAS::NASObjectDataHandler::GetAdverbByID(live().Active.Adverb);
        auto stage = instantiate(loadTemplate("Prefabs/UI/Minigames/Stage"), Ref<Object>(&object()));
        auto games = MinigamesManager::Get();
        auto whom = live().Target() ? live().Target() : live().ActiveInteractable();
        games->Whom = whom ? whom->Thing().id : "";
        int level = NAS::ISkillGames::LevelAfter(mLost, live().GetActiveTraitData()->SkillLevel - 1);
        games->ConfigMinigames(adverb ? adverb->Category.str() : "", level, false);
        auto result = live().Active.Degree;
        if (games->IsMinigameReady()) {
            mIsOver = false;
            games->OnComplete.add(this, &TracksState::OnComplete);
            auto isOver = [this] { return mIsOver; };
            co_await until(isOver);
            co_await seconds(0.8);         // the curtain opens
            if (!mIsWon) result = TrackDegreeOfSuccess::Fail, ++mLost;
        }
        stage->destroy();
        game().OnCompleteTracks(result);
    }
    void OnComplete(bool isWon) {
        mIsWon = isWon;
        mIsOver = true;
    }
    Ref<NASEvent> mPlayedIn;
    int mLost = 0;                             // games, there
    bool mIsOver = false, mIsWon = false;
    DESCRIBED(TracksState);
};
DESCRIBE(TracksState)

// ---- what comes of it

class BehaviourState : public EventState<NASStates::Behaviour> {
    void OnEnter() override {
        page().HideActions();
        if (auto hero = VelmoPlayerController::Get()) hero->Deactive();
        start(Act());
    }
    Routine Act() {
        bool isFailed = live().Active.Degree == TrackDegreeOfSuccess::Fail;
        auto isThere = [] { return player().HasArrived(); };
        co_await until(isThere);
        co_await seconds(0.3);
        auto result = isFailed ? live().ApplyFailBehaviour() : live().RegisterActiveBehaviour();
        co_await std::move(result);
        if (!game().Event()) co_return;    // the city has gone meanwhile
        game().RememberSentence();
        auto lines = game().Event()->object().get<NASEventDialogueListener>();
        if (lines) {
            auto talk = lines->PlayDialogue();
            co_await std::move(talk);
            if (!game().Event()) co_return;
        }
        auto action = live().GetActiveAction();
        bool isDefeated = live().IsWrongWord() && action && action->AffectsHeroHealth && player().RemoveHP().IsDefeated;
        go(isDefeated ? NASStates::EventFailure : NASStates::CheckSuccess);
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

class LeaveEarlyState : public EventState<NASStates::LeaveEarly> {
    void OnEnter() override {
        if (auto event = game().Event()) {
            live().ClearLiveData();
            event->BeLookedAt(false);
            event->StopMusic();
        }
        VelmoNASEnvironmentScreen::Close();
        if (auto radar = RadarManager::Get()) radar->ShowRadar();
        if (auto hero = VelmoPlayerController::Get()) hero->Active();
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
