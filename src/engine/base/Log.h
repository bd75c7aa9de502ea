#pragma once

namespace engine {

enum class LogLevel { Info, Warning, Error };

struct LogLine {
    LogLevel level;
    std::string text;
};

// Writes one line to the log. Texts of an area start with its name in brackets: "[Save] ...".
void WriteLog(LogLevel level, std::string text);

template <class... Args>
void LogInfo(fmt::format_string<Args...> format, Args&&... args) {
    WriteLog(LogLevel::Info, fmt::format(format, std::forward<Args>(args)...));
}
template <class... Args>
void LogWarning(fmt::format_string<Args...> format, Args&&... args) {
    WriteLog(LogLevel::Warning, fmt::format(format, std::forward<Args>(args)...));
}
template <class... Args>
void LogError(fmt::format_string<Args...> format, Args&&... args) {
    WriteLog(LogLevel::Error, fmt::format(format, std::forward<Args>(args)...));
}

// Collects the lines of the log while it lives, so that a test can read them. They don't reach the console then.
class LogWatch {
public:
    LogWatch();
    ~LogWatch();
    LogWatch(const LogWatch&) = delete;

    const std::vector<LogLine>& Lines() const { return lines; }
    int Count(std::string_view text) const;   // how many lines contain this text
    int Errors() const;

private:
    friend void WriteLog(LogLevel, std::string);
    std::vector<LogLine> lines;
    LogWatch* outer;
};

}   // namespace engine
