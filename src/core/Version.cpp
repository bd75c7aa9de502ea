/*
 * Reads version texts into lists of numbers that the header's comparison can order. Underscores
 * become dots first, so both spellings give the same parts. A part that is no number is reported
 * once for each text.
 */
#include "core/Version.h"

#include "core/CrashReporter.h"
#include "engine/base/Lasting.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/system/Options.h"

namespace game {

// Some callers ask for the same version every second, so it is reported only once.
static void Report(const std::string& text) {
    static engine::Lasting<std::set<std::string>> reported;
    if (!reported->insert(text).second) return;
    engine::LogError("Version number string: {}: that is no version; it counts as the oldest", text);
    CrashReporter::Log("Version number string: " + text);
    CrashReporter::LogException("Parse Version Number");
}

Version Version::Parse(std::string_view text) {
    Version version;
    if (text.empty()) return version;
    std::string dotted = engine::ReplaceAll(std::string(text), "_", ".");
    for (const std::string& part : engine::Split(dotted, '.')) {
        std::optional<int> number = engine::ReadWholeNumber(part);
        if (!number) {
            Report(dotted);
            // Drops the parts already read, so "1.x.3" is not taken for 1. An empty list sorts
            // before every other.
            return {};
        }
        version.parts.push_back(*number);
    }
    while (!version.parts.empty() && version.parts.back() == 0) version.parts.pop_back();
    // "1.10.0" ends as {1, 10}, equal to "1.10" and above {1, 9}.
    return version;
}

}   // namespace game
