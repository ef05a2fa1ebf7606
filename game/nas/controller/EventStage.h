// Interfaces through which the rules of events in rooms use screens, comics, the camera and the word game. The rules don't know the classes
// that implement the interfaces. Each time they need an interface, they look for a component that implements it. So this component must be
// on an object that stays active:
//
//   class NASSimpleUI : public VelmoSingleton<NASSimpleUI>, public IEventScreen { ... };
//
// An event can be played to its end without any of them: if a component is missing, or throws when it is called with tell(), only its own
// part is skipped.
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

// The gaps of a sentence. Noun_Object is the object of the sentence, Noun_Subject its target.
ENUM(NASWordType, None, Noun_Object, Noun_Subject, Adverb, Verb)
ENUM(NASTipID, DragLeftAndRight, RunningOutOfMoves, CheckObjectives, FailingToDrag)

// ---- interfaces to what the player sees

struct ISentenceLine {                     // implemented by NASSentenceUI
    virtual ~ISentenceLine() = default;
    virtual void SetWord(const std::string& word, NASWordType) = 0;
    virtual void StartNewSentence() = 0;   // empties all gaps except that of the object
    virtual void ResetSentences() = 0;     // empties all gaps
    virtual void ShowTargetingBlock(bool show) = 0;            // shows or hides the gap for the target
    virtual void SetCurrentFocus(NASWordType) = 0;             // shows which gap the player has to fill next
};

struct IGrammar {                          // implemented by NASGrammarManager
    virtual ~IGrammar() = default;
    virtual void SetDeterminerBlock(const GenericObject&) = 0;
    virtual void SetPreviewPrepositionBlock(const Action&) = 0;
    virtual void SetPrepositionBlock(const Action&, const GenericObject& target) = 0;
};

struct IEventScreen {                      // implemented by NASSimpleUI
    virtual ~IEventScreen() = default;
    virtual Ref<ISentenceLine> SentenceLine() = 0;
    virtual void ShowView() = 0;
    virtual void HideView() = 0;
    virtual void SetObjectiveText(const std::string&) = 0;
    virtual void SetTurns(int turns, int maxTurns) = 0;
    virtual void HideTurnsCounter() = 0;

    // The next three functions show a name or a word. The player can choose it if `isAvailable` is true. For objects, `id` is the key in
    // the room ("KETTLE_1"), and `place` is where the name appears: at the object itself, or at a place that the object has for its name.
    virtual void SpawnObjectMarker(
        Ref<Object> place, Vector3 offset, const std::string& id, const std::string& name, bool isTarget, bool isAvailable) = 0;
    virtual void SpawnHeroActionButton(
        const std::string& name, const std::string& id, bool isAvailable, int cost, const std::string& category, int threshold) = 0;
    virtual void SpawnSynonymButton(const std::string& interaction, const std::string& id, const std::string& synonymId, SynonymType,
        bool isAvailable, const std::string& category, int threshold) = 0;
    virtual void ResetButtons() = 0;
    virtual void ShowActionUI() = 0;       // opens the side bar with the words
    virtual void HideActionUI() = 0;
    virtual void SetSelectedObject(Ref<Object>) = 0;
    virtual void ShowStartTheaterScreen() = 0;                 // shows the button "Let's go", which starts the comic
};

struct IEventCamera {                      // implemented by NASCameraControl
    virtual ~IEventCamera() = default;
    virtual void EnableCameraControl() = 0;
    virtual void DisableCameraControl() = 0;
    virtual void FocusOnObject(Ref<Object>, Vector3 offset) = 0;
    virtual void UnFocus() = 0;
    virtual void TriggerShake() = 0;
};

struct IHitPoints {                        // implemented by NASHPBar
    virtual ~IHitPoints() = default;
    virtual void SetUp(int startingHP, Ref<Object> target) = 0;                // the bar stays above the target
    virtual void UpdateHP(int currentHP) = 0;
};

// ---- interfaces to tips and objectives

struct ITips {                             // implemented by NASTipManager
    virtual ~ITips() = default;
    virtual int GetTipValue(NASTipID) const = 0;
    virtual void SendTipCall(NASTipID, bool immediate) = 0;
    virtual void ShowReadyTip() = 0;
    virtual void DismissTip() = 0;
    virtual void DismissTipOfId(NASTipID) = 0;
};

struct IObjectives {                       // implemented by NASObjectiveController
    virtual ~IObjectives() = default;
    virtual void SetUpObjectives(const EventObjective&, const std::string& uniqueObject, const std::string& mainObjective, int turns) = 0;
    virtual void CheckFirstObjectiveMet(bool isEventSuccess) = 0;
    virtual void CheckSecondObjectiveMet(const std::string& genericObject, const std::string& stateId) = 0;
    virtual void CheckThirdObjectiveMet(int turnCount) = 0;
    virtual void CheckObjectiveQueue() = 0;
    virtual int GetCompletedObjectiveCount() const = 0;
};

// ---- interfaces to comics, and to the games between their panels

struct IPanelBuilder {                     // implemented by NASPanelBuilder
    virtual ~IPanelBuilder() = default;
    virtual void Initialise() = 0;
    virtual void PlayIntroTheatre() = 0;
    virtual void AddToReplacementDictionary(const std::string& overrideId, const std::string& replacementId) = 0;
    virtual void StartNewSequence() = 0;                       // begins a new comic, for the next sentence
    virtual void ResetSequenceList() = 0;
    virtual void StartTheatre() = 0;
    // `ownLines`: lines of the sentence's object that replace the verb's usual ones, or null.
    virtual void AddActionToTheatre(const ActionPanelVariables&, const DefaultDialogueData* ownLines) = 0;
    // Adds a panel with the effect of a sentence to the comic that is playing.
    virtual void AddPanelToActiveTheatre(const ActionPanelVariables&, const DefaultDialogueData* ownLines) = 0;
    virtual void AddEnvironmentChangePanel(const std::string& dialogue, CharacterBlendShape, const std::string& adverbCategory) = 0;
    // Adds the comic of the turn's sentence number `index`, counted from 0. `objectState`: the state of the sentence's object after the
    // earlier sentences.
    virtual void AddSequenceToTheater(int index, const std::string& objectState) = 0;
    virtual void AddMeanwhilePanel(int meanwhilePoint) = 0;
    virtual void AddOutroPanels(bool addInRuntime, DesignedSequence) = 0;
    virtual void AddPanels(const TheaterPanelSequence&) = 0;   // adds the panels to the comic that is playing
    virtual void AddToComicBook(const TheaterPanelSequence&) = 0; // adds the panels to the player's comic book, without showing them
};

struct IWordGame {                         // implemented by WordMiniGameManager
    virtual ~IWordGame() = default;
    bool CanBeLost = true;                     // for the next game; false: the player has as much time as needed
    // coreWords[i] is the core word of synonyms[i]. At the end of the game, one of the callbacks is called.
    virtual void Initialise(
        const List<std::string>& synonyms, const List<std::string>& coreWords, engine::Action onSuccess, engine::Action onFail) = 0;
};

struct ISkillGames {                       // implemented by MinigamesManager
    virtual ~ISkillGames() = default;
    std::string TargetCharacter;               // id of the character for the next game, if that game shows one; empty: any citizen
    // Starts the skill game for this category of adverbs. `difficulty` is 0 or more; with -1, the game can't be lost. In rooms, the game
    // calls NASController::CompleteWordGame at its end, unless `isSimulated` is set.
    virtual void ConfigMinigames(const std::string& category, int difficulty, bool isSimulated) = 0;
    virtual bool IsMinigameReady() const = 0;                  // true if the last call of ConfigMinigames has started a game
};

struct IEventTheater {                     // implemented by EventTheater, which uses the comic theater
    virtual ~IEventTheater() = default;
    // Sets callbacks for the next comic. They are removed when that comic ends.
    virtual void SetCallbacks(engine::Action onFinish, engine::Action onReadyToClose) = 0;
    virtual void Pause() = 0;
    virtual void Resume() = 0;             // continues with the next panel, or ends the comic if no panel was added
    virtual void Reload() = 0;             // closes the comic, and loads the theater again for the next turn
    // Returns the id of the actor who has this role in the story. It may be empty.
    virtual std::string ActorOf(QuenorWritersToolTag role) const = 0;
};

// Calls a function of the component that implements an interface: tell(&IEventScreen::SetTurns, 3, 6). Returns false if there is no such
// component, or if the function throws.
template<class I, class... P, class... A> bool tell(void (I::*function)(P...), A&&... arguments) {
    auto component = manager<I>();
    return component && guarded(className(typeid(I)), [&] { ((*component).*function)(std::forward<A>(arguments)...); });
}

}
