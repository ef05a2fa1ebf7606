// What the rules of a sentence event ask of everything around them: screens, comics, the camera, the word game. The rules know none of
// these. Whoever plays such a part derives from its interface, stands on an object that stays active, and is found when it is needed:
//
//   class NASSimpleUI : public VelmoSingleton<NASSimpleUI>, public IEventScreen { ... };
//
// An event can be played to its end without any of them: what is missing or fails costs only itself.
#pragma once
#include "engine/core/Event.h"
#include "engine/core/Log.h"
#include "game/Game.h"
#include "game/MissionsEngine/Actor.h"
#include "game/VelmoTheater/BlendShapeSetting.h"
#include "game/VelmoTheater/TheaterPanelSequence.h"
#include "game/kernel/Manager.h"
#include "game/nas/ActionPanelVariables.h"
#include "game/nas/Words.h"
#include <algorithm>

namespace Tarnwick::NAS {

struct EventObjective;
struct GenericObject;

ENUM(NASWordType, None, Noun_Object, Noun_Subject, Adverb, Verb)           // the gaps of a sentence; the subject is its target
ENUM(NASTipID, DragLeftAndRight, RunningOutOfMoves, CheckObjectives, FailingToDrag)

// ---- what the player sees

struct ISentenceLine {                     // NASSentenceUI
    virtual ~ISentenceLine() = default;
    virtual void SetWord(const std::string& word, NASWordType) = 0;
    virtual void StartNewSentence() = 0;
    virtual void ResetSentences() = 0;     // all gaps are empty
    virtual void ShowTargetingBlock(bool show) = 0;
    virtual void SetCurrentFocus(NASWordType) = 0;             // the gap that is asked for
};

struct IGrammar {                          // NASGrammarManager
    virtual ~IGrammar() = default;
    virtual void SetDeterminerBlock(const GenericObject&) = 0;
    virtual void SetPreviewPrepositionBlock(const Action&) = 0;
    virtual void SetPrepositionBlock(const Action&, const GenericObject& target) = 0;
};

struct IEventScreen {                      // NASSimpleUI
    virtual ~IEventScreen() = default;
    virtual Ref<ISentenceLine> SentenceLine() = 0;
    virtual void ShowView() = 0;
    virtual void HideView() = 0;
    virtual void SetObjectiveText(const std::string&) = 0;
    virtual void SetTurns(int turns, int maxTurns) = 0;
    virtual void HideTurnsCounter() = 0;

    // What is offered. Objects are named by their room key; `place` is the thing in the room that the marker belongs to.
    virtual void SpawnObjectMarker(
        Ref<Object> place, Vector3 offset, const std::string& id, const std::string& name, bool isTarget, bool isAvailable) = 0;
    virtual void SpawnHeroActionButton(
        const std::string& name, const std::string& id, bool isAvailable, int cost, const std::string& category, int threshold) = 0;
    virtual void SpawnSynonymButton(const std::string& interaction, const std::string& id, const std::string& synonymId, SynonymType,
        bool isAvailable, const std::string& category, int threshold) = 0;
    virtual void ResetButtons() = 0;
    virtual void ShowActionUI() = 0;       // the side bar of words
    virtual void HideActionUI() = 0;
    virtual void SetSelectedObject(Ref<Object>) = 0;
    virtual void ShowStartTheaterScreen() = 0;                 // "Let's go"
};

struct IEventCamera {                      // NASCameraControl
    virtual ~IEventCamera() = default;
    virtual void EnableCameraControl() = 0;
    virtual void DisableCameraControl() = 0;
    virtual void FocusOnObject(Ref<Object>, Vector3 offset) = 0;
    virtual void UnFocus() = 0;
    virtual void TriggerShake() = 0;
};

struct IRoomLight {                        // NASLightingManager
    virtual ~IRoomLight() = default;
    virtual void EnableLighting() = 0;
    virtual void DisableLighting() = 0;
};

struct IHitPoints {                        // NASHPBar
    virtual ~IHitPoints() = default;
    virtual void SetUp(int startingHP, Ref<Object> target) = 0;                // goes where the target goes, in the room
    virtual void UpdateHP(int currentHP) = 0;
};

struct IThreatLevel {                      // NASThreatLevelUI
    virtual ~IThreatLevel() = default;
    virtual void SetThreatLevel(int level) = 0;
};

// ---- what helps and what counts

struct ITips {                             // NASTipManager
    virtual ~ITips() = default;
    virtual int GetTipValue(NASTipID) const = 0;
    virtual void SendTipCall(NASTipID, bool immediate) = 0;
    virtual void ShowReadyTip() = 0;
    virtual void DismissTip() = 0;
    virtual void DismissTipOfId(NASTipID) = 0;
};

struct IObjectives {                       // NASObjectiveController
    virtual ~IObjectives() = default;
    virtual void SetUpObjectives(const EventObjective&, const std::string& uniqueObject, const std::string& mainObjective, int turns) = 0;
    virtual void CheckFirstObjectiveMet(bool isEventSuccess) = 0;
    virtual void CheckSecondObjectiveMet(const std::string& genericObject, const std::string& stateId) = 0;
    virtual void CheckThirdObjectiveMet(int turnCount) = 0;
    virtual void CheckObjectiveQueue() = 0;
    virtual int GetCompletedObjectiveCount() const = 0;
};

// ---- comics and the game between them

struct IPanelBuilder {                     // NASPanelBuilder
    virtual ~IPanelBuilder() = default;
    virtual void Initialise() = 0;
    virtual void PlayIntroTheatre() = 0;
    virtual void AddToReplacementDictionary(const std::string& overrideId, const std::string& replacementId) = 0;
    virtual void StartNewSequence() = 0;                       // for the next sentence
    virtual void ResetSequenceList() = 0;
    virtual void StartTheatre() = 0;
    // What its thing has to say of its own, or none
    virtual void AddActionToTheatre(const ActionPanelVariables&, const DefaultDialogueData* ownLines) = 0;
    virtual void AddPanelToActiveTheatre(const ActionPanelVariables&, const DefaultDialogueData* ownLines) = 0;            // a reaction
    virtual void AddEnvironmentChangePanel(const std::string& dialogue, CharacterBlendShape, const std::string& adverbCategory) = 0;
    // Of this sentence, with its thing as it is by then
    virtual void AddSequenceToTheater(int index, const std::string& objectState) = 0;
    virtual void AddMeanwhilePanel(int meanwhilePoint) = 0;
    virtual void AddOutroPanels(bool addInRuntime, DesignedSequence) = 0;
};

struct IWordGame {                         // WordMiniGameManager
    virtual ~IWordGame() = default;
    // coreWords[i] is what synonyms[i] stands for. One of the callbacks is called, once.
    virtual void Initialise(
        const List<std::string>& synonyms, const List<std::string>& coreWords, engine::Action onSuccess, engine::Action onFail) = 0;
};

struct ISkillGames {                       // MinigamesManager
    virtual ~ISkillGames() = default;
    std::string Whom;                      // of the cast, for whom the next one is played; empty: for anybody in town
    // The game for this way of doing things, as hard as `action` says, from 0; below that it can't be lost. CompleteWordGame hears how it
    // ended.
    virtual void ConfigMinigames(const std::string& category, int action, bool isSimulated) = 0;
    virtual bool IsMinigameReady() const = 0;                  // it has begun; false where there is none
    // For who has played that many and won no event since, or lost them, each is easier than the one before
    static int LevelAfter(int games, int level) { return games < 2 ? std::max(0, level - games) : -1; }
};

struct IEventTheater {                     // EventTheater, over the comic theater
    virtual ~IEventTheater() = default;
    // To the comic that plays next, until it has finished
    virtual void Listen(engine::Action onFinish, engine::Action onReadyToClose) = 0;
    virtual void Hold() = 0;               // the comic waits
    virtual void GoOn() = 0;               // with the next panel, or to the end when nothing was added
    virtual void AddPanels(const TheaterPanelSequence&) = 0;   // to the comic that plays
    virtual void Remember(const TheaterPanelSequence&) = 0;    // in the player's comic book, without showing it
    virtual void Renew() = 0;              // a fresh theater for the next turn
    virtual std::string ActorOf(QuenorWritersToolTag role) const = 0;          // empty: nobody plays it
};

// tell(&IEventScreen::SetTurns, 3, 6): false when nobody plays this part, or when it failed.
template<class I, class... P, class... A> bool tell(void (I::*what)(P...), A&&... with) {
    auto part = manager<I>();
    return part && guarded(className(typeid(I)), [&] { ((*part).*what)(std::forward<A>(with)...); });
}

}
