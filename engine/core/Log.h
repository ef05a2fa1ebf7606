// The engine's log. Lines go to standard error and to all LogListeners. Any thread can write.
#pragma once
#include <functional>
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

// __builtin_FILE() is the path of the calling source file. Used instead of std::source_location, which clang 14 doesn't support.
void logInfo(std::string_view text, const char* file = __builtin_FILE());
void logWarning(std::string_view text, const char* file = __builtin_FILE());
void logError(std::string_view text, const char* file = __builtin_FILE());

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
void logException(std::string_view what, const char* file = __builtin_FILE());
std::string className(const std::type_info&);  // name of the class in the source code, without namespaces

// Runs the call. If it throws, logs the exception with `what`, and returns false.
template<class F> bool guarded(std::string_view what, F&& call, const char* file = __builtin_FILE()) {
    try { call(); return true; } catch (...) { logException(what, file); return false; }
}

}
