// The engine's log. Lines go to standard error and to whoever listens; any thread may write.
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
};

void logInfo(std::string_view text);
void logWarning(std::string_view text);
void logError(std::string_view text);

// Hears every line, in order, until it goes. The listener must not log.
class LogListener {
public:
    explicit LogListener(std::function<void(const LogLine&)>);
    ~LogListener();
    LogListener(const LogListener&) = delete;
    LogListener& operator=(const LogListener&) = delete;
private:
    int mNumber;
};

void setLogQuiet(bool);      // no lines on standard error; listeners hear them all the same

void logException(std::string_view what);      // inside a catch block
std::string className(const std::type_info&);  // as it is written, without namespaces

// Runs the call; an exception ends it alone, and is logged with `what` it was.
template<class F> bool guarded(std::string_view what, F&& call) {
    try { call(); return true; } catch (...) { logException(what); return false; }
}

}
