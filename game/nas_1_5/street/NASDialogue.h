// Talks in the street, without leaving it. A single line stands over the head of who says it; a longer talk is a chat that waits for its
// reader.
#pragma once
#include "game/VelmoTheater/Widgets/ConversationDialogs.h"
#include "game/kernel/VelmoSingleton.h"
#include "game/nas_1_5/Records.h"

namespace Tarnwick::NAS_1_5 {

using ConversationDialogsHandler::DialogueSequence;

class NASDialogueHandler : public VelmoSingleton<NASDialogueHandler> {
public:
    static constexpr auto HERO_TAG = "HERO";   // says it whoever the hero is

    // Ends when it has been read, or at once when there is nothing to say. Who speaks a single line is named by their instance id.
    Routine StartDialogue(std::shared_ptr<const DialogueSequence>);
    Routine StartDialogue(Text id);            // one of GenericEventDialogue/; empty: none
    bool IsTalking() const { return mIsTalking; }
    static std::shared_ptr<const DialogueSequence> Find(const Text& id);       // or none

    using Lines = List<ConversationDialogsHandler::ConversationDialog>;
    static Lines AddActorId(const std::string& actorId, std::string_view tag, Lines);      // who speaks where it says the tag

private:
    bool mIsTalking = false;
    DESCRIBED(NASDialogueHandler);
};

struct DialogueEvent {                         // what is said when this has come about
    Text InstanceId;
    NASBehaviour Behaviour{};
    Text Value, Sequence;                      // the last by its id
    bool IsComplete = false;                   // it was said
    DESCRIBED(DialogueEvent);
};

// Gathers what is said about a sentence while it is done, and lets it be heard afterwards. Each once, for who stays.
class NASEventDialogueListener : public Component {
public:
    void RecordDialogueEvent(std::string_view instanceId, NASBehaviour, std::string_view value);
    Routine PlayDialogue();
    void ResetDialogueEvents() { for (auto& event : DialogueEvents_) event.IsComplete = false; }

private:
    List<DialogueEvent> DialogueEvents_ = EMPTY;
    std::vector<std::shared_ptr<const DialogueSequence>> mUnifiedSequence;     // to be played next
    DESCRIBED(NASEventDialogueListener);
};

}
