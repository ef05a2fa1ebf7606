// Talks in the street, without leaving it. A single line stands over the head of who says it; a longer talk is a chat that waits for its
// reader.
#pragma once
#include "game/VelmoTheater/Widgets/ConversationDialogs.h"
#include "game/kernel/VelmoSingleton.h"
#include <set>

namespace Tarnwick::NAS_1_5 {

class NASInteractableObject;

class NASDialogueHandler : public VelmoSingleton<NASDialogueHandler> {
public:
    static constexpr auto HERO_TAG = "HERO";   // says it whoever the hero is

    // Ends when it has been read, or at once when there is nothing to say. GenericEventDialogue/ has them all.
    Routine StartDialogue(std::string id, Ref<NASInteractableObject> speaker);
    bool IsTalking() const { return mIsTalking; }

    using Lines = List<ConversationDialogsHandler::ConversationDialog>;
    static Lines AddActorId(const std::string& actorId, std::string_view tag, Lines);      // who speaks where it says the tag
    static std::string AnswerId(const NASInteractableObject& asked, bool isBest);          // isBest: to the very best word
    static std::string FirstWords(const std::string& id);      // that the hero doesn't say; empty: none

private:
    bool mIsTalking = false;
    DESCRIBED(NASDialogueHandler);
};

// What is said when a thing has come into a state, after the sentence that brought it there. Each once, for who stays.
class NASEventDialogueListener : public Component {
public:
    void RecordDialogueEvent(NASInteractableObject& changed, const std::string& state);
    Routine PlayDialogue();
    void ResetDialogueEvents();

private:
    std::vector<std::pair<std::string, Ref<NASInteractableObject>>> mNext;
    std::set<std::string> mComplete;
    DESCRIBED(NASEventDialogueListener);
};

}
