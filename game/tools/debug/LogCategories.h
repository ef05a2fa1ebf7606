// Copies the messages of the engine's log to DebugUtils. The category of a message depends on the folder of the code that logged it. So
// developers can read only the messages of the comic theater, for example. They choose the categories with ./play development LogFilters,
// and find the messages in VelmoLogFile.xml in the data folder.
#pragma once
#include "engine/core/Log.h"
#include "game/tools/debug/DebugUtils.h"
#include <atomic>
#include <mutex>
#include <vector>

class LogCategories : public Component {
public:
    // `sourceFile` is a complete path, or a path relative to the build folder, such as "../../game/ui/UITweens.h".
    static MessageFilter CategoryOf(const std::string& sourceFile);

private:
    void Created() override;
    void LateStep(float) override;

    std::atomic<bool> mIsOn = false;           // true if any category is enabled
    std::mutex mMutex;
    std::vector<LogLine> mNewLines;            // messages that DebugUtils hasn't got yet, from any thread
    std::unique_ptr<LogListener> mListener;    // must be the last member, because it has to be destroyed first
    DESCRIBED(LogCategories);
};
