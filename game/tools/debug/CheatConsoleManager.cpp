#include "game/tools/debug/CheatConsoleManager.h"
#include "engine/core/Describe.h"
#include "engine/core/Letters.h"
#include "engine/screen/Label.h"
#include "engine/screen/ScrollList.h"
#include "engine/screen/TextField.h"
#include "game/kernel/HiddenCopy.h"
#include "game/kernel/VelmoUtils.h"
#include "game/tools/debug/DeveloperCommandsManager.h"
#include <sstream>

DESCRIBE(CheatConsoleManager, REQUIRED(m_TextParentPanel), REQUIRED(m_TextLineTemplate), REQUIRED(m_InputField), REQUIRED(m_UiRoot),
    REQUIRED(m_ScrollRect), OPERATION(OnClickShowConsoleButton), OPERATION_WITH(OnEnterInput, std::string))

namespace {

// Splits the line at spaces. Two spaces in a row produce an empty word.
std::vector<std::string> WordsOf(std::string_view line) {
    std::vector<std::string> words{""};
    for (char c : trimmed(line)) {
        if (c == ' ') words.emplace_back();
        else words.back() += c;
    }
    return words;
}

}

// The ` key shows and hides the console. While another text field is selected, the key belongs to that field, where it types an accent.
void CheatConsoleManager::Step(float) {
    if (input().keyWentUp("`") && (!input().focused() || m_InputField->isSelected())) OnClickShowConsoleButton();
}

void CheatConsoleManager::OnClickShowConsoleButton() { if (m_UiRoot->isSwitchedOn()) Hide(); else Show(); }

void CheatConsoleManager::Show() {
    ClearConsole();
    m_UiRoot->setActive(true);
    m_InputField->setQuietly("");
    m_InputField->select();
}

void CheatConsoleManager::Hide() { m_UiRoot->setActive(false); }

void CheatConsoleManager::ClearConsole() { ClearChildObjects(*m_TextParentPanel); }

void CheatConsoleManager::AddText(const std::string& text) {
    std::istringstream lines(text);
    for (std::string line; std::getline(lines, line);) {
        auto row = copyHidden(m_TextLineTemplate, m_TextParentPanel);
        for (auto tab = line.find('\t'); tab != line.npos; tab = line.find('\t')) line.replace(tab, 1, "    ");
        row->findBelow<Label>(Find::All)->text = line;
        row->setActive(true);
    }
    start(ScrollToEnd());
}

Routine CheatConsoleManager::ScrollToEnd() {
    co_await endOfFrame();
    m_ScrollRect->setPosition({});
    if (m_UiRoot->isActive()) m_InputField->select();          // so that the user can go on typing
}

void CheatConsoleManager::OnEnterInput(const std::string& text) {
    if (text.empty()) return void(start(ScrollToEnd()));
    auto line = lowerCase(text);
    AddText("$ " + line);
    auto words = WordsOf(line);
    auto command = DeveloperCommandsManager::Get()->GetCommand(words[0]);
    auto reply = command ? command->Execute(words)
                         : std::string("<color=#ff0000ff>") + DeveloperCommandsManager::CheatSystemName + " command not found</color>";
    if (!reply.empty()) AddText("\t" + reply);
    m_InputField->setQuietly("");
}
