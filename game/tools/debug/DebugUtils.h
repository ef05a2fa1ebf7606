// Logging for developers. Messages can have a category, and a configuration file decides which categories are logged: to the engine's log
// and to a log file. Messages without a category, such as errors, are always written to the engine's log. Most code of the game logs to the
// engine's log directly; LogCategories copies these messages into the log file if their category is enabled.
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
    List<NamedFilter> NamedFilters;
    Text SvnPath;
    int GetFilter() const; // the enabled categories as bits. `All` overrides `None`, and `None` overrides all other categories
    DESCRIBED(DebugConfig);
};

class DebugUtils {
public:
    explicit DebugUtils(World&) {}
    static DebugUtils& Get();                  // the current world's instance

    // Has no effect, in spite of its name.
    template<class... A> static bool AssertMessage(bool, std::string_view, const A&...) { return true; }
    // In contrast to the function above, this one has an effect: it logs an error and pauses the game.
    template<class... A> static void AssertMessage(const char* text, const A&... arguments) {
        LogError(text, arguments...);
        Pause();
    }

    void Initialise();                         // empties the log file, and reads the configuration
    static DebugConfig LoadDebugConfig();      // reads the resource "VelmoConfiguration"; without this file, no category is enabled
    // Returns the configuration, with a disabled entry for each category that was missing. If any was missing, saves the configuration.
    static DebugConfig CreateDebugConfig();
    static void SaveDebugConfig(const DebugConfig& config);    // writes the configuration to the project's resources
    // {0}, {1} ... are replaced with the arguments. If an argument is missing, the text is logged unchanged, after "[Parse Error]: ".
    template<class... A> void LogMessage(MessageFilter filter, std::string_view text, const A&... arguments) {
        InternalLogMessage(filter, text, Texts(arguments...));
    }
    template<class T> void Log(MessageFilter filter, const T& value) { LogMessage(filter, "{0}", value); }
    // Logs the message and pauses the game. To continue, press the button "Speed" among the cheats (F3).
    template<class... A> static void LogMessageAndPause(std::string_view text, const A&... arguments) {
        logInfo(Format(text, Texts(arguments...)));
        Pause();
    }
    // Writes the line only to the log file, because the engine's log already has it.
    void AddToLogFile(MessageFilter filter, std::string_view line);
    template<class... A> static void LogWarning(std::string_view text, const A&... arguments) {
        logWarning(Format(text, Texts(arguments...)));
    }
    template<class... A> static void LogError(std::string_view text, const A&... arguments) { logError(Format(text, Texts(arguments...))); }
    static std::string Format(std::string_view text, const std::vector<std::string>& arguments);
    void Update();                             // appends the messages since the last call to the log file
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

// Initialises and updates DebugUtils in development builds. It is a component of a scene.
class DebugUtilsLoader : public Component {
    void Created() override;
    void LateStep(float) override;
    DESCRIBED(DebugUtilsLoader);
};
