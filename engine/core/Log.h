// The engine's log. Lines go to standard error and to all LogListeners. Any thread can write.
#pragma once
#include <functional>
#include <source_location>
#include <string>
#include <string_view>
#include <typeinfo>

namespace engine {

enum class LogLevel { Info, Warning, Error };

struct LogLine {
    LogLevel level;
    std::string text;
    const char* file;                          // path of the source file that has logged the line
};

using SourceLocation = std::source_location;
void logInfo(std::string_view text, SourceLocation = SourceLocation::current());
void logWarning(std::string_view text, SourceLocation = SourceLocation::current());
void logError(std::string_view text, SourceLocation = SourceLocation::current());

// Calls a function for each line of the log until this object is destroyed. The function must not log.
class LogListener {
public:
    explicit LogListener(std::function<void(const LogLine&)>);
    ~LogListener();
    LogListener(const LogListener&) = delete;
    LogListener& operator=(const LogListener&) = delete;
private:
    int mNumber;
};

void setLogQuiet(bool);      // true: no output to standard error; LogListeners still get all lines

// Logs the current exception. Only for use in a catch block.
void logException(std::string_view what, SourceLocation = SourceLocation::current());
std::string className(const std::type_info&);  // name of the class in the source code, without namespaces

// Runs the call. If it throws, logs the exception with `what`, and returns false.
template<class F> bool guarded(std::string_view what, F&& call, SourceLocation location = SourceLocation::current()) {
    try { call(); return true; } catch (...) { logException(what, location); return false; }
}

}
