// The sentence that is being made in the street, and the things that it can be made of. It stands on its event.
#pragma once
#include "game/nas_1_5/street/NASInteractableObject.h"

namespace Tarnwick::NAS_1_5 {

struct ActiveInteraction {                 // the things by instance id, the words by core word; empty: not chosen yet
    std::string InstanceId, ActionId, TargetInstanceId, Adverb;
    TrackDegreeOfSuccess Degree{};
};

class NASLiveDataHandler : public Component {
public:
    ActiveInteraction Active;

    std::vector<Ref<NASInteractableObject>> LiveInteractables() const;         // that are there
    Ref<NASInteractableObject> GetInteractableObject(std::string_view instanceId) const;        // hidden ones too; or none
    Ref<NASInteractableObject> ActiveInteractable() const { return GetInteractableObject(Active.InstanceId); }
    Ref<NASInteractableObject> Target() const { return GetInteractableObject(Active.TargetInstanceId); }
    // Whose adjective counts
    Ref<NASInteractableObject> Noun() const { return Active.TargetInstanceId.empty() ? ActiveInteractable() : Target(); }
    std::vector<Ref<NASInteractableObject>> TargetsOf(const NASInteractableObject&, const Trait&) const;       // who would hear of it
    bool NeedsTarget() const;
    bool ActionIsBlockedByEnvironmentState(const List<Text>& states) const;    // anything there is in one of them
    TraitRecord GetActiveTraitData() const;
    std::shared_ptr<const Adjective> ActiveAdjective() const;  // of the noun, for this verb; or none
    std::shared_ptr<const Action> GetActiveAction() const { return NASDataHandler::GetObjectByID<Action>(Active.ActionId); }
    Ref<INASBehaviour> ActiveBehaviour() const;                // the verb's; or none

    std::vector<std::string> GetActiveAdverbDeck() const;      // three: one that doesn't suit the noun, one that does, and one that will do
    TrackDegreeOfSuccess DegreeOf(const std::string& adverb) const;
    bool IsWrongWord() const { return DegreeOf(Active.Adverb) == TrackDegreeOfSuccess::Fail; }

    void InitialiseTargeting() { if (auto behaviour = ActiveBehaviour()) behaviour->OnStartAction(); }
    Routine RegisterActiveBehaviour();     // what comes of the sentence
    Routine ApplyFailBehaviour();          // nothing does
    void CleanUpActiveData();              // what was lifted is put back

    void RegisterInteractables();          // the hero comes: things are heard, and get ready
    void ClearLiveData();                  // and leaves

    // Who stands near hears it, and may answer, and pass it on: each once in a sentence.
    Routine ApplyAreaOfEffect(Ref<NASInteractableObject> from, NASIO effect);
    Routine ApplyHit(Ref<NASInteractableObject> by, Vector3 from, Vector3 to); // to what stands in its way

private:
    std::optional<AdjectiveDeck> GetActiveDeck() const;
    Routine ApplyExternalOutput(std::vector<Ref<NASInteractableObject>> to, NASIO output, std::string item);
    std::set<std::string> mReached;
    DESCRIBED(NASLiveDataHandler);
};

}
