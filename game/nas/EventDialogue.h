// Dialogue for the comic panels that show the player's sentences.
#pragma once
#include "game/Game.h"

enum class QuenorSpeechBubbleType : int;

namespace Tarnwick::NAS {

struct ActionPanelDialogue {               // a speech bubble, and its place in the panel
    int Row = 0, Column = 0;
    QuenorSpeechBubbleType Type{};
    // "{OBJECT}" is replaced by the object's name, "{TARGET}" by the target's. "{Object}" and "{Target}" give the name a capital letter,
    // for the beginning of a sentence.
    List<Text> RandomDialogueStrings;

    std::string GetRandomString(std::string_view objectName, std::string_view targetName = {}) const; // a random line, or an empty text
    DESCRIBED(ActionPanelDialogue);
};

struct DefaultDialogueData {               // usual lines for the panels of a verb, or a hero's own lines for the panels of most verbs
    Text ActionID;                         // id of the verb or of the hero
    List<ActionPanelDialogue> RandomDialogueStrings, SuccessDialogueStrings, FailDialogueStrings;
    List<ActionPanelDialogue> VainDialogueStrings;             // lines for actions that succeeded, but changed nothing

    explicit DefaultDialogueData(Text actionId = {}) : ActionID(std::move(actionId)) {}
    DESCRIBED(DefaultDialogueData);
};

struct ActionDialogueSentence {
    // Category: the category of adverbs that the sentence suits. For EventRoom::OwnAnswer, an empty category suits all adverbs.
    Text Sentence, Category;
    DESCRIBED(ActionDialogueSentence);
};

struct DialogueData {                      // a question, and the answers to it
    Text DialogueID, ActionID, Label;
    int Row = 0, Column = 0;
    QuenorSpeechBubbleType QuestionType{}, ResponseType{};
    List<ActionDialogueSentence> ActionSentences;
    List<Text> NeutralResponses;
    // PositiveSentences: answers if the player's sentence has an effect. NegativeSentences: answers if it has none, or if the player has
    // lost the sentence's game.
    List<ActionDialogueSentence> PositiveSentences, NegativeSentences;

    std::string GetActionSentence(std::string_view category) const { return ReturnSentence(category, ActionSentences); }
    std::string GetPositiveSentence(std::string_view category) const { return ReturnSentence(category, PositiveSentences); }
    std::string GetNegativeSentence(std::string_view category) const { return ReturnSentence(category, NegativeSentences); }
    // Returns one of the sentences of this category that were used least so far.
    std::string ReturnSentence(std::string_view category, const List<ActionDialogueSentence>&) const;
    DESCRIBED(DialogueData);
};

}
