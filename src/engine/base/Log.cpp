#include "engine/base/Log.h"

#include <cstdio>
#include <mutex>

#include "engine/base/LogConsole.h"

namespace engine {

namespace {

std::mutex mutex;   // the threads that write files log too
LogWatch* watch = nullptr;
LogLevel leastOnConsole = LogLevel::Info;

constexpr const char* NAMES[] = {"info", "warning", "error"};

}   // namespace

void WriteLog(LogLevel level, std::string text) {
    std::lock_guard lock(mutex);
    if (watch) {
        watch->lines.push_back({level, std::move(text)});
    } else if (level >= leastOnConsole) {
        // A log that can't be written, because its reader has gone or the disk is full, stops nobody.
        std::fputs(fmt::format("{}: {}\n", NAMES[static_cast<int>(level)], text).c_str(), stderr);
    }
}

void ShowOnConsoleFrom(LogLevel level) {
    std::lock_guard lock(mutex);
    leastOnConsole = level;
}

LogWatch::LogWatch() {
    std::lock_guard lock(mutex);
    outer = std::exchange(watch, this);
}

LogWatch::~LogWatch() {
    std::lock_guard lock(mutex);
    watch = outer;
}

int LogWatch::Count(std::string_view text) const {
    return static_cast<int>(std::count_if(
        lines.begin(), lines.end(), [&](const LogLine& line) { return line.text.find(text) != std::string::npos; }));
}

int LogWatch::Errors() const {
    return static_cast<int>(
        std::count_if(lines.begin(), lines.end(), [](const LogLine& line) { return line.level == LogLevel::Error; }));
}

}   // namespace engine
