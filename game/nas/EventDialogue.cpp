#include "game/nas/EventDialogue.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "game/kernel/ListExtensions.h"

namespace Tarnwick::NAS {

DESCRIBE(ActionPanelDialogue, MEMBER(Row), MEMBER(Column), MEMBER(Type), MEMBER(RandomDialogueStrings))
DESCRIBE(DefaultDialogueData, MEMBER(ActionID), MEMBER(RandomDialogueStrings), MEMBER(SuccessDialogueStrings), MEMBER(FailDialogueStrings))
DESCRIBE(ActionDialogueSentence, MEMBER(Sentence), MEMBER(Category))
DESCRIBE(DialogueData, MEMBER(DialogueID), MEMBER(ActionID), MEMBER(Label), MEMBER(Row), MEMBER(Column), MEMBER(QuestionType), MEMBER(ResponseType),
    MEMBER(ActionSentences), MEMBER(NeutralResponses), MEMBER(PositiveSentences), MEMBER(NegativeSentences))

std::string ActionPanelDialogue::GetRandomString(std::string_view objectName) const {
    std::string text = FreshItem(RandomDialogueStrings);
    constexpr std::string_view object = "{OBJECT}";
    if (objectName.empty()) return text;
    for (auto at = text.find(object); at != text.npos; at = text.find(object, at + objectName.size())) text.replace(at, object.size(), objectName);
    return text;
}

std::string DialogueData::ReturnSentence(std::string_view category, const List<ActionDialogueSentence>& sentences) const {
    for (auto& each : sentences) if (each.Category == category) return each.Sentence;
    logError("We don't have a sentence for category " + std::string(category) + ". Dialogue ID: " + DialogueID.str());
    return "This category sentence does not exist";
}

}
