// The logging front for development: messages by category, which a configuration switches on, kept in a file too. The game's own
// messages go straight to the engine's log; LogCategories hands them on.
#pragma once
#include "engine/core/Host.h"
#include "game/Game.h"
#include <deque>
#include <sstream>
#include <string>
#include <vector>

ENUM(MessageFilter, None = 0, All = 1, Pradil = 2, Pelko = 4, Ruvo = 16, Stelk = 32, Maveno = 64, Drebb = 128, Quolan = 256, Veyt = 512,
    Tools = 1024, Input = 2048, Scene = 4096, Game = 8192, Gui = 16384, Player = 32768, Analytics = 65536, Network = 131072,
    System = 262144, Unfiltered = 524288, AI = 1048576, WritersTool = 2097152, ResourceLoader = 4194304, UI = 8388608, MiniGame = 16777216,
    Theater = 33554432, Editor = 1)

struct NamedFilter { MessageFilter Filter{}; bool Enabled = false; DESCRIBED(NamedFilter); };
struct DebugConfig {
    List<NamedFilter> NamedFilters = EMPTY;
    Text SvnPath;
    int GetFilter() const;                     // all enabled ones; All beats everything, then None
    DESCRIBED(DebugConfig);
};

class DebugUtils {
public:
    explicit DebugUtils(World&) {}
    static DebugUtils& Get();                  // the running game's

    template<class... A> static bool AssertMessage(bool, std::string_view, const A&...) { return true; }       // has no effect
    // But this has: a mistake, at which the game stands still
    template<class... A> static void AssertMessage(const char* text, const A&... arguments) {
        LogError(text, arguments...);
        Pause();
    }

    void Initialise();                         // empties the log file, and reads the configuration
    static DebugConfig LoadDebugConfig();      // the resource "VelmoConfiguration"; without one nothing is enabled
    static DebugConfig CreateDebugConfig();    // for makers, who choose: the same, with all categories in it
    static void SaveDebugConfig(const DebugConfig& config);    // for makers: into the project's resources
    // {0}, {1} ... stand for the arguments. A text that asks for more than there are is logged as it stands, and says so.
    template<class... A> void LogMessage(MessageFilter filter, std::string_view text, const A&... arguments) {
        InternalLogMessage(filter, text, Texts(arguments...));
    }
    template<class T> void Log(MessageFilter filter, const T& value) { LogMessage(filter, "{0}", value); }
    // And stands still there, until somebody presses "Speed" under F3
    template<class... A> static void LogMessageAndPause(std::string_view text, const A&... arguments) {
        logInfo(Format(text, Texts(arguments...)));
        Pause();
    }
    void Keep(MessageFilter filter, std::string_view line);    // in the file alone: the engine's log has it already
    template<class... A> static void LogWarning(std::string_view text, const A&... arguments) {
        logWarning(Format(text, Texts(arguments...)));
    }
    template<class... A> static void LogError(std::string_view text, const A&... arguments) { logError(Format(text, Texts(arguments...))); }
    static std::string Format(std::string_view text, const std::vector<std::string>& arguments);
    void Update();                             // writes what was logged since the last time to the file
    bool MessageFilterIsActive(MessageFilter filter) const { return (sFilter & int(filter)) != 0; }
    static std::string PrefixMessageFilter(MessageFilter filter, std::string_view text);
    static std::string AddColorTag(MessageFilter filter, std::string_view text);
    static std::string LogFileName();
    DebugConfig Config;

private:
    static void Pause() { engine::host().clock.timeScale = 0; }
    template<class... A> static std::vector<std::string> Texts(const A&... arguments) {
        return {[&] { std::ostringstream text; text << arguments; return text.str(); }()...};
    }
    void InternalLogMessage(MessageFilter filter, std::string_view text, const std::vector<std::string>& arguments);

    int sFilter = int(MessageFilter::All);
    std::deque<std::string> mQueue;
};

// Stands for it in a scene of a development build.
class DebugUtilsLoader : public Component {
    void Created() override;
    void LateStep(float) override;
    DESCRIBED(DebugUtilsLoader);
};
