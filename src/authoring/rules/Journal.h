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
    // Answers false, so that a function can give up with `return journal.Warn(...)`.
    template <class... Args>
    bool Warn(fmt::format_string<Args...> format, Args&&... args) {
        lastWarning = fmt::format(format, std::forward<Args>(args)...);
        Write(engine::LogLevel::Warning, lastWarning);
        return false;
    }
    const std::string& LastWarning() const { return lastWarning; }

private:
    void Write(engine::LogLevel level, std::string line) {
        engine::WriteLog(level, line);
        OnLine.Raise(line);
    }

    std::string lastWarning;
};

}   // namespace game
