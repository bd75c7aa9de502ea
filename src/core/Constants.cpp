/*
 * Answers what the program runs as: its version, its operating system and its mode.
 */
#include "core/Constants.h"

#include <sys/utsname.h>

#include "core/Settings.h"
#include "engine/base/EnumNames.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"

namespace game {

const char* const Constants::VERSION = SAVED_VERSION;

std::string Constants::ReadableVersion() { return engine::ReplaceAll(VERSION, "_", "."); }

std::string Constants::CheckOperatingSystemRaw() {
    utsname system{};
    uname(&system);
    return fmt::format("{} {}", +system.sysname, +system.release);
}

// Settled at the first call and kept, so a later change of the setting has no effect until a
// restart, and an unknown name is logged just once.
APPLICATION_MODE Constants::mode() {
    static engine::Lasting<std::optional<APPLICATION_MODE>> mode;
    if (*mode) return **mode;
    auto named = engine::MemberNamed<APPLICATION_MODE>(Setting("mode"));
    if (!named)
        engine::LogError("The setting \"mode\" is \"{}\", which is none; it counts as PRODUCTION", Setting("mode"));
    return mode->emplace(named.value_or(APPLICATION_MODE::PRODUCTION));
}

}   // namespace game
