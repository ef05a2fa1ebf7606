#include "engine/core/Log.h"
#include <cstdio>
#include <cstdlib>
#include <cxxabi.h>
#include <exception>
#include <map>
#include <memory>
#include <mutex>

namespace engine {
namespace {

struct Sink {
    std::recursive_mutex mutex;
    std::map<int, std::function<void(const LogLine&)>> listeners;
    int next = 0;
    bool isQuiet = false;
};
Sink& sink() {
    static Sink* s = new Sink;
    return *s;
}

void write(LogLevel level, std::string_view text, const char* file) {
    auto& s = sink();
    std::lock_guard lock(s.mutex);
    if (!s.isQuiet) {
        const char* mark = level == LogLevel::Error ? "ERROR " : level == LogLevel::Warning ? "warning " : "";
        std::fprintf(stderr, "%s%.*s\n", mark, int(text.size()), text.data());
    }
    LogLine line{level, std::string(text), file};
    for (auto& [number, listener] : s.listeners) listener(line);
}

}

void logInfo(std::string_view text, const char* file) { write(LogLevel::Info, text, file); }
void logWarning(std::string_view text, const char* file) { write(LogLevel::Warning, text, file); }
void logError(std::string_view text, const char* file) { write(LogLevel::Error, text, file); }

LogListener::LogListener(std::function<void(const LogLine&)> listener) {
    auto& s = sink();
    std::lock_guard lock(s.mutex);
    mNumber = s.next++;
    s.listeners[mNumber] = std::move(listener);
}

LogListener::~LogListener() {
    auto& s = sink();
    std::lock_guard lock(s.mutex);
    s.listeners.erase(mNumber);
}

void setLogQuiet(bool isQuiet) {
    auto& s = sink();
    std::lock_guard lock(s.mutex);
    s.isQuiet = isQuiet;
}

std::string className(const std::type_info& type) {
    int status = 0;
    std::unique_ptr<char, void (*)(void*)> name(abi::__cxa_demangle(type.name(), nullptr, nullptr, &status), std::free);
    std::string full = status == 0 ? name.get() : type.name();
    auto end = std::min(full.find('<'), full.size());
    auto colon = full.rfind(':', end);
    return colon == full.npos ? full : full.substr(colon + 1);
}

void logException(std::string_view what, const char* file) {
    std::string text(what);
    try {
        throw;
    } catch (const std::exception& e) {
        text += ": ";
        text += e.what();
    } catch (...) {
        text += ": an exception of an unknown type";
    }
    write(LogLevel::Error, text, file);
}

}
