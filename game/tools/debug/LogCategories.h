// Copies the messages of the engine's log to DebugUtils. The category of a message depends on the folder of the code that logged it. So
// developers can read only the messages of the comic theater, for example. They choose the categories with ./play development LogFilters,
// and find the messages in VelmoLogFile.xml in the data folder.
#pragma once
#include "engine/core/Log.h"
#include "game/tools/debug/DebugUtils.h"
#include <atomic>
#include <mutex>
#include <optional>

class LogCategories : public Component {
public:
    // `sourceFile` is a path such as "../../game/VelmoTheater/Panel/Entrance.cpp".
    static MessageFilter CategoryOf(const std::string& sourceFile);

private:
    struct Code { std::uintptr_t begin, end; std::string file; };
    using Program = std::vector<Code>;         // the pieces of the program's machine code, sorted by address
    struct Line { std::uintptr_t caller; std::string text; };
    void Created() override;
    void LateStep(float) override;
    std::string FileOf(std::uintptr_t address) const;
    static Program ReadProgram();

    std::atomic<bool> mIsOn = false;           // true if any category is enabled
    std::mutex mMutex;
    std::vector<Line> mNewLines;               // messages that DebugUtils hasn't got yet, from any thread
    std::optional<Program> mProgram;           // empty until the program's debug information has been read
    bool mIsReading = false;
    std::unique_ptr<LogListener> mListener;    // must be the last member, because it has to be destroyed first
    DESCRIBED(LogCategories);
};
