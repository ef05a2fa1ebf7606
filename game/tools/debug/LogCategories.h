// Hands what the engine logs on to DebugUtils, with the category of the folder whose code wrote it: so makers read only what the theater
// says, or the network. ./play development LogFilters chooses, and VelmoLogFile.xml in the data folder has it.
#pragma once
#include "engine/core/Log.h"
#include "game/tools/debug/DebugUtils.h"
#include <atomic>
#include <mutex>
#include <optional>

class LogCategories : public Component {
public:
    static MessageFilter CategoryOf(const std::string& sourceFile);            // "../../game/VelmoTheater/Panel/Entrance.cpp"

private:
    struct Code { std::uintptr_t begin, end; std::string file; };
    using Program = std::vector<Code>;         // by address
    struct Line { std::uintptr_t caller; std::string text; };
    void Created() override;
    void LateStep(float) override;
    std::string FileOf(std::uintptr_t address) const;
    static Program ReadProgram();

    std::atomic<bool> mIsOn = false;           // somebody wants to read
    std::mutex mMutex;
    std::vector<Line> mHeard;                  // on any thread
    std::optional<Program> mProgram;           // read once somebody wants to
    bool mIsReading = false;
    std::unique_ptr<LogListener> mListener;    // the last member: it goes first
    DESCRIBED(LogCategories);
};
