// Behaviours of people in the street: how they react to sentences, and what they do to each other.
#pragma once
#include "game/nas_1_5/street/NASDialogue.h"
#include "game/nas_1_5/street/NASInteractableObject.h"

namespace Tarnwick::NAS_1_5 {

// Base class of behaviours in which a person answers. The answer depends on how well the adverb suited.
class NASConversationBehaviourBase : public INASBehaviour {
public:
    Text SuccessDialogue_, LowSuccessDialogue_, FailDialogue_; // ids of dialogues in GenericEventDialogue/
    Routine OnFail() override;
    std::string FirstWords(TrackDegreeOfSuccess) const;        // the first line that isn't the hero's; can be empty

protected:
    Routine Answer(TrackDegreeOfSuccess degree) const { return NASDialogueHandler::Get()->StartDialogue(DialogueFor(degree)); }

private:
    const Text& DialogueFor(TrackDegreeOfSuccess) const;
    DESCRIBED(NASConversationBehaviourBase);
};

class NASComfortBehaviour : public NASConversationBehaviourBase { // for verbs like "hug"; the verb defines the hero's animation
public:
    bool HealPlayerOnSuccess_ = false;
    int HealthAmount_ = 0;                     // number of hearts that the hero gets back
    NASBehaviour GetBehaviourId() const override { return NASBehaviour::Comfort; }
    Routine OnSucceed(std::string value, TrackDegreeOfSuccess) override;
    DESCRIBED(NASComfortBehaviour);
};

// A person answers a question. If the player chooses an adverb that suits the person perfectly, the answer can be better.
class NASQuestionBehaviour : public NASConversationBehaviourBase {
public:
    NASBehaviour GetBehaviourId() const override { return NASBehaviour::Question; }
    Routine OnSucceed(std::string value, TrackDegreeOfSuccess) override;
    DESCRIBED(NASQuestionBehaviour);
};

class NASAttackedBehaviour : public INASBehaviour {            // for the verb "Bump": the person falls over
public:
    Text AudioSFX_;                            // id of a sound in AudioSFXData; can be empty
    NASBehaviour GetBehaviourId() const override { return NASBehaviour::Attacked; }
    Routine OnSucceed(std::string value, TrackDegreeOfSuccess) override;
    DESCRIBED(NASAttackedBehaviour);
};

class NASQuestItemRequest : public Component {                 // remembers the gifts that this person has accepted, and declines others
public:
    Text Declines_;                            // answers to unwanted gifts, separated by |
    bool HasReceived(const std::string& item) const { return mReceivedItems.contains(item); }
    void GiveItem(const std::string& item) { mReceivedItems.insert(item); }
    void Decline();

private:
    std::set<std::string> mReceivedItems;
    DESCRIBED(NASQuestItemRequest);
};

// Animations of a person: talking, bumping into somebody, and falling over.
class NASNPCBehaviour : public Component {
public:
    Text PunchesAudioSFX_;                     // id of a sound in AudioSFXData; can be empty
    void SetConversation();                    // starts the talking pose
    void EndConversation();                    // ends the talking pose
    Routine TriggerAttack(Ref<Object> victim); // bumps into somebody, and comes back
    Routine TriggerAttacked(float time);       // the person falls over, sits up and laughs

private:
    DESCRIBED(NASNPCBehaviour);
};

}
