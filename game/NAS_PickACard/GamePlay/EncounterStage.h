// What runs and encounters ask of the world, the theater and the popups around them. Each is a component in a loaded scene.
// Where one is missing, play goes on without it: rules never wait for a picture that nobody shows.
#pragma once
#include "game/NAS_PickACard/Model/Dialogs.h"
#include "game/NAS_PickACard/ModelRuntime/RuntimeCards.h"
#include "game/kernel/Manager.h"

enum class QuenorHeroID : int;

namespace Tarnwick::NASPickACard::GamePlay {

using namespace Model;

struct EventRoundResultPanel;

// ---- comics, which hide the view and pause the hero while they play

struct IComicTheater {
    virtual ~IComicTheater() = default;
    // False: there is no such comic, and onFinish never runs.
    virtual bool PlayDesigned(const std::string& sequenceId, const std::string& heroDeckId, Action onFinish) = 0;
    virtual bool PlayRound(const std::vector<EventRoundResultPanel>&, const std::string& heroDeckId, Action onFinish) = 0;
};
// None, or a missing one, has finished at once
void PlayComic(const std::string& sequenceId, const std::string& heroDeckId, Action onFinish);

// ---- the narrator

enum class NarratorLocation { Left_Middle, Left_Bottom };
struct NarratorOptions {
    NarratorLocation location = NarratorLocation::Left_Middle;
    bool hasTransparentBlocker = false;
    std::function<void()> onHide = [] {};
    bool isAside = false;                      // said while play goes on. The next aside takes its place; who has the word keeps it
    bool stays = false;                        // an aside's last line, until somebody else speaks or it is out of date
};
struct INarrativePopUpView {                   // shows one dialog and keeps the others for later
    virtual ~INarrativePopUpView() = default;
    virtual void Show(const NarrativeDialogData&, const NarratorOptions&) = 0;
    virtual void EndAside() {}
};
// onHide runs after the last line; at once, when nobody can say it.
void Narrate(const NarrativeDialogData&, const NarratorOptions&);
void Narrate(const std::string& dialogId, const NarratorOptions&);             // of the designed dialogs
void Hush();                                   // an aside is out of date
// What an encounter says. Who comes to help can't be the one who asks for it: then Pim does.
NarrativeDialogData AskedFor(NarrativeDialogData);

// ---- popups. Each calls back once.

struct IRunPopups {
    virtual ~IRunPopups() = default;
    virtual void ShowMastermindsCards(const CardList& cards, MastermindId, Action onContinue) = 0;     // which they put into the run's deck
    virtual void ShowUnlockedCards(const CardList& cards, Action onConfirm) = 0;
    virtual void ShowLearntTrick(const InPlay<RuntimeCardBase>& trick, Action onSeeDeck, Action onConfirm) = 0;
    virtual void ShowPowerUp(
        const CardList& candidates, const InPlay<RuntimeHeroEffectCard>&, ActionOf<InPlay<RuntimeCardBase>> onSelect) = 0;
    virtual void ShowPowerDown(const CardList& candidates, const InPlay<RuntimeCardBase>& chosen, Action onClose) = 0;
    // Closes by itself after 3 s
    virtual void ShowSuccess(const std::string& objective, const std::string& chapter, Action onClose) = 0;
    virtual void ShowFail(const std::string& advice, Action onRetry, Action onBackToMap) = 0;          // its key, or none
    virtual void ShowCardUpgrade(const CardList& offer, Action onOk) = 0;
};

struct ICollectableFound {                     // shows the comic that a piece was just found of, as it is without it
    virtual ~ICollectableFound() = default;
    virtual void ShowFoundCollectable(const std::string& collectableId) = 0;
};

struct ITrickPages {                           // where the hero's tricks lie, to choose from
    virtual ~ITrickPages() = default;
    virtual void ShowTricksNext() = 0;         // the next visit to the front end begins there
};

// ---- the world

struct IEncounterHero {
    virtual ~IEncounterHero() = default;
    virtual void BookMarkEventEnterdPos() = 0; // where the encounter was entered
    virtual void ResetToEventEnterdPosAndRotation() = 0;
    virtual void MoveToDefaultPos(Ref<Object> standPoint, Action onArrival) = 0;
    virtual void LockUserControl() = 0;
    virtual void UnlockUserControl() = 0;
    virtual void Pause() = 0;
    virtual bool EnableDamageEffect(bool) = 0; // false when this hero has none
    virtual void ShowHero(QuenorHeroID) {}     // who stands there: in an encounter a friend may take over
};

struct IEncounterCameras {
    virtual ~IEncounterCameras() = default;
    virtual void SetEventCameraData(Ref<Component> shots) = 0;
    virtual void TransitTraversalToNasCamera(Action onFinish) = 0;
    virtual void TransitFromNasCameraToTraversal() = 0;
    virtual void EnableDefaultCamera() = 0;
    virtual void EnableTagetDefaultCamera(int targetIndex) = 0;
    virtual void ChangeDefaultCameraTargetAtHero(QuenorHeroID) = 0;            // nothing when the event has no shot of this hero
};

struct IEventTarget {                          // a target as it stands in the world
    virtual ~IEventTarget() = default;
    virtual int TargetIndex() const = 0;
    virtual void ResetTarget() = 0;
    virtual bool EnableDamageEffect(bool) = 0;
    virtual void SetTargetDefeted() = 0;
    virtual void SetTargetDazzeled(bool) = 0;
};

struct IEventInStreet {                        // the encounter as a whole
    virtual ~IEventInStreet() = default;
    virtual void SetEventId(const std::string&) = 0;           // for one whose template serves many events
};

struct PacEventUtils {
    // The event's own template, or the one for all; none when the event isn't designed, or nobody could
    // win it.
    static Ref<Object> GetEventPrefab(const std::string& eventId);
};

struct ITraversalView {
    virtual ~ITraversalView() = default;
    virtual void ShowEncounterScreen() = 0;
    virtual void ShowDefaultScreen() = 0;      // with the way back to the map
    virtual void HideRadar() = 0;
    virtual void SetBackButton(bool isShown) { (void)isShown; }
};

}
