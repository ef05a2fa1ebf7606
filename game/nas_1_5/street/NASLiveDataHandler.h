// The current states of all things in a street event, and the sentence that the player is building. This component is on the same object as
// the NASEvent.
#pragma once
#include "game/nas_1_5/street/NASInteractableObject.h"

namespace Tarnwick::NAS_1_5 {

struct HighlightGradient;

struct LiveInteractable {
    std::string InstanceId;
    // The additional state is displayed on top of the base state, and can be empty.
    std::string ActiveBaseState, ActiveAdditionalState;
    bool IsEnabled = true;                                     // false: the thing is hidden
    List<Text> SuccessfulOneShotActionIds, ActiveAdjectives;
};

struct ActiveInteraction {                 // the things and the verb that the player has chosen, as ids; an empty id: not chosen yet
    std::string InstanceId, ActionId, TargetInstanceId;
    std::string SecondaryNoun;             // the thing whose adjective counts, if the sentence has two nouns
    NASBehaviour Behaviour{};              // behaviour of the first thing for this verb; only set if the verb needs a target
    // Returns the record of the chosen verb, or null if no verb is chosen.
    std::shared_ptr<const Action> GetActiveAction() const { return NASDataHandler::GetObjectByID<Action>(ActionId); }
};

class NASLiveDataHandler : public Component {
public:
    // ---- the event's things
    void RegisterInteractables();          // stores the initial state of each thing that has no stored state yet
    void ClearLiveData();                  // forgets all states and the sentence, when the event is over
    std::vector<Ref<NASInteractableObject>> InteractableObjects() const;       // the visible things of the event
    // Also finds hidden things. Returns null if no thing has this id.
    Ref<NASInteractableObject> GetInteractableObject(std::string_view instanceId) const;
    LiveInteractable& GetLiveInteractableByInstanceId(const std::string& id) { return mLiveInteractables[id]; }
    void EnableLiveInteractable(const std::string& instanceId);
    void DisableLiveInteractable(const std::string& instanceId);
    void RecordState(const std::string& instanceId, NASBehaviour, const std::string& stateId);
    bool ActionIsBlockedByEnvironmentState(const List<Text>& states) const;    // true if any visible thing is in one of the states
    void EnableInteractableHighlight(const std::string& instanceId, const HighlightGradient&);
    void DisableHighlights();

    // ---- the sentence that the player is building
    void RegisterActiveInteractable(const std::string& instanceId);
    void RegisterActiveAction(const std::string& actionId) { mActiveInteraction.ActionId = actionId; }
    void RegisterActiveTarget(const std::string& instanceId);
    void RegisterSecondaryNoun(const std::string& instanceId);
    void RegisterActiveAdverb(const std::string& adverbId) { ActiveAdverb = adverbId; }
    void RefreshActiveAdjective();         // sets ActiveAdjective: the adjective of Noun() that counts for the chosen verb
    void InitialiseTargeting();            // calls OnStartAction of the verb's behaviour, before the target is chosen
    void CleanUpActiveData();

    std::shared_ptr<const Adjective> ActiveAdjective;          // result of the last RefreshActiveAdjective; null if no adjective counts
    std::string ActiveAdverb;                                  // core word of the chosen adverb
    const ActiveInteraction& GetActiveInteraction() const { return mActiveInteraction; }
    Ref<NASInteractableObject> ActiveInteractable() const { return GetInteractableObject(mActiveInteraction.InstanceId); }
    Ref<NASInteractableObject> Target() const { return GetInteractableObject(mActiveInteraction.TargetInstanceId); }
    Ref<NASInteractableObject> Noun() const;                   // the thing whose adjective decides which adverbs suit
    TraitRecord GetActiveTraitData() const;                    // the trait that offers the verb; null if none is chosen
    // Returns the adjective of the thing `instanceId` that counts for this trait; null if there is none.
    std::shared_ptr<const Adjective> GetAdjective(const Trait&, const std::string& instanceId);
    bool NeedsTarget() const;
    // Returns the possible targets of a sentence with this thing and this trait: all other things that would react.
    std::vector<Ref<NASInteractableObject>> TargetsOf(const NASInteractableObject&, const Trait&) const;

    // ---- adverbs of the sentence
    // Returns three adverbs of the hero: one that doesn't suit, one that suits perfectly, and one that is good enough. If the hero has too
    // few adverbs, some are missing or repeated.
    std::vector<std::string> GetActiveAdverbDeck() const;
    // Like GetActiveAdverbDeck(), but chooses from `heroAdverbs`.
    std::vector<std::string> GetAdverbDeck(const List<Text>& heroAdverbs) const;
    // Returns `amount` random adverbs that are in both lists. If there are too few, the last one is repeated; if there are none, the result
    // is empty.
    static std::vector<std::string> GetRandomAdverb(const List<Text>& heroAdverbs, const List<Text>& interactableAdverbs, int amount);
    TrackDegreeOfSuccess DegreeOf(const std::string& adverb) const;
    bool IsWrongWord() const { return DegreeOf(ActiveAdverb) == TrackDegreeOfSuccess::Fail; }

    // ---- effects of the sentence
    Routine RegisterActiveBehaviour(NASReaction, TrackDegreeOfSuccess);        // lets the sentence's first thing execute this reaction
    Routine RegisterTargetBehaviour(NASIO output, TrackDegreeOfSuccess);       // lets the sentence's target react to the effect `output`
    Routine RegisterBehaviour(std::string instanceId, TrackDegreeOfSuccess, NASReaction);
    Routine ApplyFailBehaviour(NASBehaviour behaviour) { return ActiveInteractable()->FailBehaviour(behaviour); }
    // Lets the thing `instanceId` react to the effect `output`, for example when another thing rolls into it.
    Routine ApplyExternalOutput(NASIO output, TrackDegreeOfSuccess, std::string instanceId);
    void ApplyActiveAreaOfEffect(NASIO trigger) { SpreadEffect(ActiveInteractable(), trigger); }
    Routine UpdateAreaOfEffect();          // lets all things that are in an area of effect react to this effect
    Routine ApplyAOEBehaviours(std::vector<std::string> instanceIds, NASIO effect);

private:
    Routine React(std::string instanceId, NASIO output, TrackDegreeOfSuccess, Ref<NASInteractableObject> source);
    static void SpreadEffect(Ref<NASInteractableObject> from, NASIO trigger);
    // The adverbs that suit ActiveAdjective badly, well or perfectly; null if there are none.
    const InteractiableAdjectiveDeck* ActiveDeck() const;
    Map<std::string, LiveInteractable> mLiveInteractables;
    // The verbs that the sentence's first thing offers. Keys: ids of the verbs. Values: the traits that contain these verbs.
    Map<std::string, TraitRecord> mActionListeners;
    ActiveInteraction mActiveInteraction;
    bool mTargetingInitialised = false;
    DESCRIBED(NASLiveDataHandler);
};

NASLiveDataHandler& LiveEvent();               // data of the event that is being played; throws if there is no such event

}
