#pragma once

#include "engine/base/Lasting.h"

namespace game {

// Starts the game in the computer's language if the player has chosen none. Nothing is stored, so the game follows the
// computer until the player chooses.
class StartupLanguage {
public:
    // Off in tests and in runs without a window, which must come out the same on every machine.
    inline static engine::Lasting<bool> readsEnvironment = false;

    // Both answer whether the language was switched.
    static bool ApplyDeviceLocale() { return Apply(CodeFromLocale(DeviceLocale())); }
    static bool ApplySystemLanguage() { return Apply(CodeFromSystemLanguage(DeviceLocale())); }

    static std::string DeviceLocale();   // such as "zh_TW"; "" for none

    // Each answers "" where it names no language of ours.
    static std::string CodeFromLocale(std::string_view locale);           // which kind of Chinese
    static std::string CodeFromSystemLanguage(std::string_view locale);   // any other language
    static std::string CodeFromStoreLanguage(std::string_view name);      // as a shop for games calls it

private:
    static bool Apply(const std::string& code);
};

}   // namespace game
