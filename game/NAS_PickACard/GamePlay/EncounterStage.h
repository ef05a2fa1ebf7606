// Interfaces through which runs and encounters use the world, the theater and the popups. Components in the loaded scenes implement them.
// If a component is missing, the game continues without it.
#pragma once
#include "game/NAS_PickACard/Model/Dialogs.h"
#include "game/NAS_PickACard/ModelRuntime/RuntimeCards.h"
#include "game/kernel/Manager.h"

enum class QuenorHeroID : int;

namespace Tarnwick::NASPickACard::GamePlay {

using namespace Model;

struct EventRoundResultPanel;

// ---- comics, which hide the user interface while they play; PlaySequence also pauses the hero

struct IComicTheater {
    virtual ~IComicTheater() = default;
    // Both functions return false if there is no comic to play. In this case, onFinish isn't called.
    virtual bool PlaySequence(const std::string& sequenceId, const std::string& heroDeckId, Action onFinish) = 0;
    virtual bool PlayRound(const std::vector<EventRoundResultPanel>&, const std::string& heroDeckId, Action onFinish) = 0;
    virtual void Stop() {}                     // ends the comic that is playing; onFinish is called soon afterwards
};
// Plays a comic. If the id is empty or unknown, calls onFinish immediately.
void PlayComic(const std::string& sequenceId, const std::string& heroDeckId, Action onFinish);

// ---- the narrator

enum class NarratorLocation { Left_Middle, Left_Bottom, Left_Top };
struct NarratorOptions {
    NarratorLocation location = NarratorLocation::Left_Middle;
    bool hasTransparentBlocker = false;
    std::function<void()> onHide = [] {};
    // An aside doesn't stop the player. It replaces another aside, but isn't shown while a normal dialog is open.
    bool isAside = false;
    bool lastLineStays = false;                // true: the last line of an aside stays until another dialog or EndAside()
};
struct INarrativePopUpView {                   // shows one dialog at a time, and queues the others (but not asides)
    virtual ~INarrativePopUpView() = default;
    virtual void Show(const NarrativeDialogData&, const NarratorOptions&) = 0;
    virtual void EndAside() {}
};
// Shows a dialog. onHide is called when the dialog closes, or immediately if it can't be shown. If the same dialog is already open, it
// isn't shown again: for an aside, onHide is then called immediately; for a normal dialog, it isn't called.
void Narrate(const NarrativeDialogData&, const NarratorOptions&);
void Narrate(const std::string& dialogId, const NarratorOptions&);             // shows the dialog with this id in the designer tables
void EndNarratorAside();                       // ends the current aside (a dialog that doesn't stop the player), if there is one
// Prepares a dialog in which somebody asks the hero for help. If the speaker is the active hero, who can't ask themselves, the character
// Pim speaks instead.
NarrativeDialogData ReplaceHeroSpeaker(NarrativeDialogData);

// ---- popups. Each calls one of its callbacks when it closes, or immediately if it can't be shown.

struct IRunPopups {
    virtual ~IRunPopups() = default;
    // Shows the cards that the mastermind adds to the run's deck.
    virtual void ShowMastermindsCards(const CardList& cards, MastermindId, Action onContinue) = 0;
    virtual void ShowUnlockedCards(const CardList& cards, Action onConfirm) = 0;
    virtual void ShowPowerUp(
        const CardList& candidates, const InPlay<RuntimeHeroEffectCard>&, ActionOf<InPlay<RuntimeCardBase>> onSelect) = 0;
    virtual void ShowPowerDown(const CardList& candidates, const InPlay<RuntimeCardBase>& chosen, Action onClose) = 0;
    // The popup closes by itself after 3 seconds.
    virtual void ShowSuccess(const std::string& objective, const std::string& chapter, Action onClose) = 0;
    virtual void ShowFail(const std::string& advice, Action onRetry, Action onBackToMap) = 0; // `advice`: see AdviceTextKey()
    virtual void ShowCardUpgrade(const CardList& offer, Action onOk) = 0;
};

// Shows the comic to which a found piece belongs; it is shown before the piece is added to the player's collection.
struct ICollectableFound {
    virtual ~ICollectableFound() = default;
    virtual void ShowFoundCollectable(const std::string& collectableId) = 0;
};

// ---- the hero, the encounters and the screens in the street

struct IEncounterHero {
    virtual ~IEncounterHero() = default;
    virtual void BookMarkEventEnterdPos() = 0; // stores where the hero entered the encounter
    virtual void ResetToEventEnterdPosAndRotation() = 0;
    virtual void MoveToDefaultPos(Ref<Object> standPoint, Action onArrival) = 0;
    virtual void LockUserControl() = 0;
    virtual void UnlockUserControl() = 0;
    virtual void Pause() = 0;
    virtual bool EnableDamageEffect(bool) = 0; // returns false if this hero has no damage effect
    virtual void ShowHero(QuenorHeroID) {}     // changes the visible hero, because a friend may take over in an encounter
};

struct IEventTarget {                          // a target of the encounter, as it is shown in the world
    virtual ~IEventTarget() = default;
    virtual int TargetIndex() const = 0;
    virtual void ResetTarget() = 0;
    virtual bool EnableDamageEffect(bool) = 0;
    virtual void SetTargetDefeted() = 0;
    virtual void SetTargetDazzeled(bool) = 0;
};

struct IEventInStreet {                        // an encounter as a whole, as it is shown in the street
    virtual ~IEventInStreet() = default;
    // Tells the encounter which event it is, because several events can share a template.
    virtual void SetEventId(const std::string&) = 0;
};

struct PacEventUtils {
    // Returns the template that the event's record names. Null if the event or one of its targets isn't in the tables, or if the template
    // is missing.
    static Ref<Object> GetEventPrefab(const std::string& eventId);
};

struct ITraversalView {
    virtual ~ITraversalView() = default;
    virtual void ShowEncounterScreen() = 0;
    virtual void ShowDefaultScreen() = 0;      // the screen between encounters; after the first runs, it has a button back to the map
    virtual void HideRadar() = 0;
    virtual void SetBackButton(bool isShown) { (void)isShown; }
};

}
