// What the console can do. A command is a component below this one: write it, put it there in makers/scenes/DeveloperTools.xml,
// and `help` knows it.
#pragma once
#include "game/kernel/VelmoSingleton.h"
#include <vector>

struct ICheatCommand {
    virtual ~ICheatCommand() = default;
    virtual std::string GetCommandText() const = 0;                            // the word that calls it
    // That word, and what follows; in small letters. Answers what is printed
    virtual std::string Execute(const std::vector<std::string>& args) = 0;
    virtual std::string ExecuteHelp() const = 0;
};

class DeveloperCommandsManager : public VelmoSingleton<DeveloperCommandsManager> {
public:
    static constexpr auto CheatSystemName = "RozoVazUdaz";
    Map<std::string, bool> CheatFlags;

    std::vector<std::string> CommandList() const;
    Ref<ICheatCommand> GetCommand(const std::string& word) const;              // none: there is no such word
    bool GetFlag(const std::string& name) const;
    void SetFlag(const std::string& name, bool value) { CheatFlags[name] = value; }

private:
    void Created() override;
    Map<std::string, Ref<ICheatCommand>> mCommandDictionary;
    DESCRIBED(DeveloperCommandsManager);
};
