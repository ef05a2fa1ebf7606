#include "game/nas/EventDialogue.h"
#include "engine/core/Describe.h"
#include "engine/core/Letters.h"
#include "engine/core/Log.h"
#include "game/VelmoTheater/QuenorSpeechBubbleType.h"
#include "game/kernel/ListExtensions.h"
#include <cctype>

namespace Tarnwick::NAS {

DESCRIBE(ActionPanelDialogue, MEMBER(Row), MEMBER(Column), MEMBER(Type), MEMBER(RandomDialogueStrings))
DESCRIBE(DefaultDialogueData, MEMBER(ActionID), MEMBER(RandomDialogueStrings), MEMBER(SuccessDialogueStrings), MEMBER(FailDialogueStrings),
    MEMBER(VainDialogueStrings))
DESCRIBE(ActionDialogueSentence, MEMBER(Sentence), MEMBER(Category))
DESCRIBE(DialogueData, MEMBER(DialogueID), MEMBER(ActionID), MEMBER(Label), MEMBER(Row), MEMBER(Column), MEMBER(QuestionType),
    MEMBER(ResponseType), MEMBER(ActionSentences), MEMBER(NeutralResponses), MEMBER(PositiveSentences), MEMBER(NegativeSentences))

static void fillIn(std::string& text, std::string_view gap, std::string name) {
    if (name.empty()) return;
    if (std::islower(static_cast<unsigned char>(gap[2]))) name[0] = upperCase(name[0]);
    replaceAll(text, gap, name);
}

std::string ActionPanelDialogue::GetRandomString(std::string_view objectName, std::string_view targetName) const {
    std::string text = FreshItem(RandomDialogueStrings);
    for (auto* gap : {"{OBJECT}", "{Object}"}) fillIn(text, gap, std::string(objectName));
    for (auto* gap : {"{TARGET}", "{Target}"}) fillIn(text, gap, std::string(targetName));
    return text;
}

std::string DialogueData::ReturnSentence(std::string_view category, const List<ActionDialogueSentence>& sentences) const {
    List<Text> fitting;
    for (auto& each : sentences) if (each.Category == category) fitting.push_back(each.Sentence);
    if (!fitting.empty()) return FreshItem(fitting);
    logError("We don't have a sentence for category " + std::string(category) + ". Dialogue ID: " + DialogueID.str());
    return "This category sentence does not exist";
}

}
