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

    std::vector<Ref<NASInteractableObject>> Interactables() const;         // that are there
    Ref<NASInteractableObject> Find(std::string_view instanceId) const;        // hidden ones too; or none
    Ref<NASInteractableObject> ActiveInteractable() const { return Find(Active.InstanceId); }
    Ref<NASInteractableObject> Target() const { return Find(Active.TargetInstanceId); }
    Ref<NASInteractableObject> Noun() const { return Active.TargetInstanceId.empty() ? ActiveInteractable() : Target(); }      // whose adjective counts
    std::vector<Ref<NASInteractableObject>> Targets() const;   // that the sentence's action can have
    bool NeedsTarget() const;
    std::shared_ptr<const Trait> GetActiveTrait() const;

    std::vector<std::string> GetActiveAdverbDeck() const;      // three, of which one suits the noun, and one doesn't; in any order
    TrackDegreeOfSuccess DegreeOf(const std::string& adverb) const;

    Routine StartAction();
    Routine Succeed();
    Routine Fail();
    void CleanUpActiveData();              // what was lifted is put back

private:
    Ref<NASBehaviourBase> ActiveBehaviour() const;
    DESCRIBED(NASLiveDataHandler);
};

}
