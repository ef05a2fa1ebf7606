// Plays dialogue in the street. A single line appears above the speaker's head. A longer dialogue opens a chat, which waits until the
// player has read it.
#pragma once
#include "game/VelmoTheater/Widgets/ConversationDialogs.h"
#include "game/kernel/VelmoSingleton.h"
#include "game/nas_1_5/Records.h"

namespace Tarnwick::NAS_1_5 {

using ConversationDialogsHandler::DialogueSequence;

class NASDialogueHandler : public VelmoSingleton<NASDialogueHandler> {
public:
    static constexpr auto HERO_TAG = "HERO";   // placeholder for the active hero as speaker

    // Plays the dialogue. The routine ends when the player has read it, or immediately if it is empty. After a dialogue with a single line,
    // the routine ends while the speech bubble is still visible. The ActorId of a single line is the speaker's instance id. If nobody in
    // the event has this id, the hero speaks.
    Routine StartDialogue(std::shared_ptr<const DialogueSequence>);
    Routine StartDialogue(Text id);            // id from GenericEventDialogue/; empty: does nothing
    bool IsTalking() const { return mIsTalking; }
    static std::shared_ptr<const DialogueSequence> Find(const Text& id);       // null if there is no such dialogue

    using Lines = List<ConversationDialogsHandler::ConversationDialog>;
    static Lines AddActorId(const std::string& actorId, std::string_view tag, Lines);      // replaces the speaker `tag` by `actorId`

private:
    bool mIsTalking = false;
    DESCRIBED(NASDialogueHandler);
};

// A dialogue that is played after a sentence in which the thing `InstanceId` has executed `Behaviour` with the argument `Value`.
struct DialogueEvent {
    Text InstanceId;
    NASBehaviour Behaviour{};
    Text Value, Sequence;                      // Sequence: id of the dialogue
    bool IsComplete = false;                   // true: the dialogue was played already
    DESCRIBED(DialogueEvent);
};

// Collects the dialogue that a sentence triggers, and plays it afterwards. Each dialogue is played only once, until the hero leaves the
// event and comes back.
class NASEventDialogueListener : public Component {
public:
    void RecordDialogueEvent(std::string_view instanceId, NASBehaviour, std::string_view value);
    Routine PlayDialogue();
    void ResetDialogueEvents() { for (auto& event : DialogueEvents_) event.IsComplete = false; }

private:
    List<DialogueEvent> DialogueEvents_;
    std::vector<std::shared_ptr<const DialogueSequence>> mUnifiedSequence;     // the dialogue that is played next
    DESCRIBED(NASEventDialogueListener);
};

}
