#pragma once

#include "engine/base/Lasting.h"

namespace game {

// Starts the game in the computer's language if the player has chosen none. Nothing is stored, so the game follows the
// computer until the player chooses.
class StartupLanguage {
public:
    // Whether the computer's language is read. False in tests and in runs without a window, which must give the same
    // result on every machine.
    inline static engine::Lasting<bool> readsEnvironment = false;

    // Both functions answer whether the language was switched.
    static bool ApplyDeviceLocale() { return Apply(CodeFromLocale(DeviceLocale())); }
    static bool ApplySystemLanguage() { return Apply(CodeFromSystemLanguage(DeviceLocale())); }

    static std::string DeviceLocale();   // such as "zh_TW"; "" if there is none

    // These functions answer "" for a language that the game doesn't have. The first one only tells the two kinds of
    // Chinese apart, the second one finds any other language, and the third one reads the names of a shop for games.
    static std::string CodeFromLocale(std::string_view locale);
    static std::string CodeFromSystemLanguage(std::string_view locale);
    static std::string CodeFromStoreLanguage(std::string_view name);

private:
    static bool Apply(const std::string& code);
};

}   // namespace game
