#include "game/tools/debug/DeveloperCommandsManager.h"
#include "engine/core/Describe.h"
#include "engine/core/Letters.h"
#include <stdexcept>

DESCRIBE(DeveloperCommandsManager)

void DeveloperCommandsManager::Created() {
    VelmoSingleton::Created();
    for (auto& command : object().findAllBelow<ICheatCommand>()) {
        auto word = lowerCase(command->GetCommandText());
        if (mCommandDictionary.contains(word)) throw std::logic_error("two commands are called " + word);
        mCommandDictionary[word] = command;
    }
}

std::vector<std::string> DeveloperCommandsManager::CommandList() const {
    std::vector<std::string> words;
    for (auto& [word, command] : mCommandDictionary) words.push_back(word);
    return words;
}

Ref<ICheatCommand> DeveloperCommandsManager::GetCommand(const std::string& word) const {
    auto* found = mCommandDictionary.find(word);
    return found ? *found : nullptr;
}

bool DeveloperCommandsManager::GetFlag(const std::string& name) const {
    auto* flag = CheatFlags.find(name);
    return flag && *flag;
}
