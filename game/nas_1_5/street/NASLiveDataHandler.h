// What has become of the things of an event in the street, and the sentence that is being made of them. It stands on its event.
#pragma once
#include "game/nas_1_5/street/NASInteractableObject.h"

namespace Tarnwick::NAS_1_5 {

struct HighlightGradient;

struct LiveInteractable {
    std::string InstanceId;
    std::string ActiveBaseState, ActiveAdditionalState;        // the second lies over the first; empty: none does
    bool IsEnabled = true;                                     // it is there
    List<Text> SuccessfulOneShotActionIds = EMPTY, ActiveAdjectives = EMPTY;
};

struct ActiveInteraction {                 // the things by instance id, the verb by its own; empty: not chosen yet
    std::string InstanceId, ActionId, TargetInstanceId;
    std::string SecondaryNoun;             // whose adjective counts, when the sentence has two nouns
    NASBehaviour Behaviour{};              // that the verb asks of the first
    std::shared_ptr<const Action> GetActiveAction() const { return NASDataHandler::GetObjectByID<Action>(ActionId); }      // or none
};

class NASLiveDataHandler : public Component {
public:
    // ---- the things
    void RegisterInteractables();          // the hero comes: who is known already is as they were
    void ClearLiveData();                  // the event is over
    std::vector<Ref<NASInteractableObject>> InteractableObjects() const;       // that are there
    Ref<NASInteractableObject> GetInteractableObject(std::string_view instanceId) const;       // hidden ones too; or none
    LiveInteractable& GetLiveInteractableByInstanceId(const std::string& id) { return mLiveInteractables[id]; }
    void EnableLiveInteractable(const std::string& instanceId);
    void DisableLiveInteractable(const std::string& instanceId);
    void RecordState(const std::string& instanceId, NASBehaviour, const std::string& stateId);
    bool ActionIsBlockedByEnvironmentState(const List<Text>& states) const;    // anything there is in one of them
    void EnableInteractableHighlight(const std::string& instanceId, const HighlightGradient&);
    void DisableHighlights();

    // ---- the sentence
    void RegisterActiveInteractable(const std::string& instanceId);
    void RegisterActiveAction(const std::string& actionId) { mActiveInteraction.ActionId = actionId; }
    void RegisterActiveTarget(const std::string& instanceId);
    void RegisterSecondaryNoun(const std::string& instanceId);
    void RegisterActiveAdverb(const std::string& adverbId) { ActiveAdverb = adverbId; }
    void RefreshActiveAdjective();         // of its noun, for this verb
    void InitialiseTargeting();            // the verb begins, once for each target
    void CleanUpActiveData();

    std::shared_ptr<const Adjective> ActiveAdjective;          // or none
    std::string ActiveAdverb;                                  // a core word
    const ActiveInteraction& GetActiveInteraction() const { return mActiveInteraction; }
    Ref<NASInteractableObject> ActiveInteractable() const { return GetInteractableObject(mActiveInteraction.InstanceId); }
    Ref<NASInteractableObject> Target() const { return GetInteractableObject(mActiveInteraction.TargetInstanceId); }
    Ref<NASInteractableObject> Noun() const;                   // whose adjective, adverbs and failure count
    TraitRecord GetActiveTraitData() const;                    // that offers the verb; or none
    std::shared_ptr<const Adjective> GetAdjective(const Trait&, const std::string& instanceId);                // or none
    bool NeedsTarget() const;
    std::vector<Ref<NASInteractableObject>> TargetsOf(const NASInteractableObject&, const Trait&) const;       // who would hear of it

    // ---- its adverbs
    // Three of the hero's: one that doesn't suit, one that does, and one that will do
    std::vector<std::string> GetActiveAdverbDeck() const;
    std::vector<std::string> GetAdverbDeck(const List<Text>& heroAdverbs) const;           // the same, of these
    // So many that both have. When they are too few, the last one comes again
    static std::vector<std::string> GetRandomAdverb(const List<Text>& heroAdverbs, const List<Text>& interactableAdverbs, int amount);
    TrackDegreeOfSuccess DegreeOf(const std::string& adverb) const;
    bool IsWrongWord() const { return DegreeOf(ActiveAdverb) == TrackDegreeOfSuccess::Fail; }

    // ---- what comes of it
    Routine RegisterActiveBehaviour(NASReaction, TrackDegreeOfSuccess);
    Routine RegisterTargetBehaviour(NASIO output, TrackDegreeOfSuccess);       // it hears of it
    Routine RegisterBehaviour(std::string instanceId, TrackDegreeOfSuccess, NASReaction);
    Routine ApplyFailBehaviour(NASBehaviour behaviour) { return ActiveInteractable()->FailBehaviour(behaviour); }
    Routine ApplyExternalOutput(NASIO output, TrackDegreeOfSuccess, std::string instanceId);   // somebody hears of it
    void ApplyActiveAreaOfEffect(NASIO trigger) { Spread(ActiveInteractable(), trigger); }
    Routine UpdateAreaOfEffect();          // who stands in one hears of it
    Routine ApplyAOEBehaviours(std::vector<std::string> instanceIds, NASIO effect);

private:
    Routine React(std::string instanceId, NASIO output, TrackDegreeOfSuccess, Ref<NASInteractableObject> source);
    static void Spread(Ref<NASInteractableObject> from, NASIO trigger);
    const InteractiableAdjectiveDeck* ActiveDeck() const;      // or none
    Map<std::string, LiveInteractable> mLiveInteractables;
    Map<std::string, TraitRecord> mActionListeners;            // what the active thing offers, by verb
    ActiveInteraction mActiveInteraction;
    bool mTargetingInitialised = false;
    DESCRIBED(NASLiveDataHandler);
};

}
