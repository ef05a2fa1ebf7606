// What people do in the street when a sentence reaches them, and what they do to each other.
#pragma once
#include "game/nas_1_5/street/NASDialogue.h"
#include "game/nas_1_5/street/NASInteractableObject.h"

namespace Tarnwick::NAS_1_5 {

class NASConversationBehaviourBase : public INASBehaviour {    // answers, by how well the word suited
public:
    Text SuccessDialogue_, LowSuccessDialogue_, FailDialogue_; // of GenericEventDialogue/
    Routine OnFail() override;
    std::string FirstWords(TrackDegreeOfSuccess) const;        // that the hero doesn't say; empty: none

protected:
    Routine Answer(TrackDegreeOfSuccess degree) const { return NASDialogueHandler::Get()->StartDialogue(DialogueFor(degree)); }

private:
    const Text& DialogueFor(TrackDegreeOfSuccess) const;
    DESCRIBED(NASConversationBehaviourBase);
};

class NASComfortBehaviour : public NASConversationBehaviourBase {              // hugged, tickled, mended: the hero's pose is the verb's
public:
    bool HealPlayerOnSuccess_ = false;
    int HealthAmount_ = 0;                     // hearts
    NASBehaviour GetBehaviourId() const override { return NASBehaviour::Comfort; }
    Routine OnSucceed(std::string value, TrackDegreeOfSuccess) override;
    DESCRIBED(NASComfortBehaviour);
};

class NASQuestionBehaviour : public NASConversationBehaviourBase {             // asked, they tell all, or what comes to mind first
public:
    NASBehaviour GetBehaviourId() const override { return NASBehaviour::Question; }
    Routine OnSucceed(std::string value, TrackDegreeOfSuccess) override;
    DESCRIBED(NASQuestionBehaviour);
};

class NASAttackedBehaviour : public INASBehaviour {            // bumped into
public:
    float KnockOutTime_ = 4;                   // seconds until the hero goes on
    Text AudioSFX_;                            // one of AudioSFXData, or none
    NASBehaviour GetBehaviourId() const override { return NASBehaviour::Attacked; }
    Routine OnSucceed(std::string value, TrackDegreeOfSuccess) override;
    DESCRIBED(NASAttackedBehaviour);
};

class NASQuestItemRequest : public Component {                 // takes what they have a use for, and nothing else
public:
    Text Declines_;                            // what they say to all other gifts: one of these, with a | between them
    bool HasReceived(const std::string& item) const { return mReceived.contains(item); }
    void GiveItem(const std::string& item) { mReceived.insert(item); }
    void Decline();

private:
    std::set<std::string> mReceived;
    DESCRIBED(NASQuestItemRequest);
};

// What somebody does: they talk, they take a bump, and two who can't leave each other alone bump into each other again and again, as long
// as both are as they were.
class NASNPCBehaviour : public Component {
public:
    Text Rival_;                               // instance id; empty: nobody
    Text PunchesAudioSFX_;                     // one of AudioSFXData, or none
    void SetConversation();                    // talks,
    void EndConversation();                    // until then
    Routine TriggerAttack(Ref<Object> whom);   // the hero, too, for a word that didn't suit
    Routine TriggerAttacked(float time);       // spins, sits down, and laughs

private:
    void Step(float seconds) override;
    float mRest = 2;                           // seconds until the next time
    DESCRIBED(NASNPCBehaviour);
};

}
