// Manages the console's commands. Each command is a component that implements ICheatCommand. To add a command, write its component, and add
// it to this manager's object in makers/scenes/DeveloperTools.xml, or to one of its child objects. `help` then lists the command, too.
#pragma once
#include "game/kernel/VelmoSingleton.h"
#include <vector>

struct ICheatCommand {
    virtual ~ICheatCommand() = default;
    virtual std::string GetCommandText() const = 0;                            // the word that calls the command
    // `args` are all words of the input in lower case. The first of them is the command itself. Returns the text to print.
    virtual std::string Execute(const std::vector<std::string>& args) = 0;
    virtual std::string ExecuteHelp() const = 0;
};

class DeveloperCommandsManager : public VelmoSingleton<DeveloperCommandsManager> {
public:
    static constexpr auto CheatSystemName = "RozoVazUdaz";
    Map<std::string, bool> CheatFlags;

    std::vector<std::string> CommandList() const;
    Ref<ICheatCommand> GetCommand(const std::string& word) const;              // null if there is no such command
    bool GetFlag(const std::string& name) const;
    void SetFlag(const std::string& name, bool value) { CheatFlags[name] = value; }

private:
    void Created() override;
    Map<std::string, Ref<ICheatCommand>> mCommandDictionary;
    DESCRIBED(DeveloperCommandsManager);
};
