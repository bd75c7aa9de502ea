#pragma once

#include "engine/base/Lasting.h"
#include "engine/base/Log.h"

// The answer of a debug action. It goes to the log, and the last answer stands at the foot of the menu.
namespace game::DebugAnswer {

inline engine::Lasting<engine::LogLine> last = engine::LogLine{};

inline void Give(engine::LogLevel level, std::string text) {
    *last = {level, text};
    engine::WriteLog(level, std::move(text));
}

template <class... Args>
void Say(fmt::format_string<Args...> format, Args&&... args) {
    Give(engine::LogLevel::Info, fmt::format(format, std::forward<Args>(args)...));
}

// Says why nothing was done. Answers false, for the caller to pass on.
template <class... Args>
bool Refuse(fmt::format_string<Args...> format, Args&&... args) {
    Give(engine::LogLevel::Error, fmt::format(format, std::forward<Args>(args)...));
    return false;
}

// Says that nothing was done because something that the action needs isn't there at the moment.
inline void Miss(std::string_view what) { Give(engine::LogLevel::Warning, fmt::format("There is no {}", what)); }

void ShowPath(std::string_view what, const std::filesystem::path& path);   // also puts the path on the clipboard

}   // namespace game::DebugAnswer
