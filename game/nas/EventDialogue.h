// What is said in the panels of the sentence mode.
#pragma once
#include "game/Game.h"

enum class QuenorSpeechBubbleType : int;

namespace Tarnwick::NAS {

struct ActionPanelDialogue {               // a bubble, at its place in the panel
    int Row = 0, Column = 0;
    QuenorSpeechBubbleType Type{};
    // "{OBJECT}" stands for the object's name, "{TARGET}" for the target's; "{Object}" begins a sentence
    List<Text> RandomDialogueStrings = EMPTY;

    std::string GetRandomString(std::string_view objectName, std::string_view targetName = {}) const;          // empty when there are none
    DESCRIBED(ActionPanelDialogue);
};

struct DefaultDialogueData {               // of a verb's panels, or what a hero says in those of any verb
    Text ActionID;                         // or the hero's id
    List<ActionPanelDialogue> RandomDialogueStrings = EMPTY, SuccessDialogueStrings = EMPTY, FailDialogueStrings = EMPTY;
    List<ActionPanelDialogue> VainDialogueStrings = EMPTY;     // it was done, and nothing came of it

    explicit DefaultDialogueData(Text actionId = {}) : ActionID(std::move(actionId)) {}
    DESCRIBED(DefaultDialogueData);
};

struct ActionDialogueSentence {
    Text Sentence, Category;               // of the adverb; what a thing says of its own may have none, and suits any
    DESCRIBED(ActionDialogueSentence);
};

struct DialogueData {                      // a question, and the answers to it
    Text DialogueID, ActionID, Label;
    int Row = 0, Column = 0;
    QuenorSpeechBubbleType QuestionType{}, ResponseType{};
    List<ActionDialogueSentence> ActionSentences = EMPTY;
    List<Text> NeutralResponses = EMPTY;
    List<ActionDialogueSentence> PositiveSentences = EMPTY, NegativeSentences = EMPTY;     // after a won and a lost word game

    std::string GetActionSentence(std::string_view category) const { return ReturnSentence(category, ActionSentences); }
    std::string GetPositiveSentence(std::string_view category) const { return ReturnSentence(category, PositiveSentences); }
    std::string GetNegativeSentence(std::string_view category) const { return ReturnSentence(category, NegativeSentences); }
    // One that came up least so far
    std::string ReturnSentence(std::string_view category, const List<ActionDialogueSentence>&) const;
    DESCRIBED(DialogueData);
};

}
