#pragma once

#include "engine/base/Event.h"
#include "engine/base/Log.h"

namespace game {

// What a tool tells its author. Each line goes to the program's log, too.
class Journal {
public:
    engine::Event<const std::string&> OnLine;

    template <class... Args>
    void Log(fmt::format_string<Args...> format, Args&&... args) {
        Write(engine::LogLevel::Info, fmt::format(format, std::forward<Args>(args)...));
    }
    // These two answer false, so that a function can give up with `return journal.Warn(...)`. Fail is for a command
    // that did nothing.
    template <class... Args>
    bool Warn(fmt::format_string<Args...> format, Args&&... args) {
        return Complain(engine::LogLevel::Warning, fmt::format(format, std::forward<Args>(args)...));
    }
    template <class... Args>
    bool Fail(fmt::format_string<Args...> format, Args&&... args) {
        return Complain(engine::LogLevel::Error, fmt::format(format, std::forward<Args>(args)...));
    }
    const std::string& LastWarning() const { return lastWarning; }

private:
    bool Complain(engine::LogLevel level, std::string line) {
        lastWarning = std::move(line);
        Write(level, lastWarning);
        return false;
    }
    void Write(engine::LogLevel level, std::string line) {
        engine::WriteLog(level, line);
        OnLine.Raise(line);
    }

    std::string lastWarning;
};

}   // namespace game
