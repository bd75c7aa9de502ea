#include "core/Version.h"

#include "core/CrashReporter.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/system/Options.h"

namespace game {

Version Version::Parse(std::string_view text) {
    Version version;
    if (text.empty()) return version;
    for (const std::string& part : engine::Split(engine::ReplaceAll(std::string(text), "_", "."), '.')) {
        std::optional<int> number = engine::ReadWholeNumber(part);
        if (!number) {
            engine::LogError("Version number string: {}: that is no version; it counts as the oldest", text);
            CrashReporter::Log(fmt::format("Version number string: {}", text));
            CrashReporter::LogException("Parse Version Number");
            return {};
        }
        version.parts.push_back(*number);
    }
    while (!version.parts.empty() && version.parts.back() == 0) version.parts.pop_back();
    return version;
}

}   // namespace game
