#pragma once

namespace Tarn::Util::Platform {

// The platform on which the program runs, as flags for things that are meant for some platforms only.
enum Platform : uint32_t {
    None = 0,
    Unknown = 1,
    DesktopWindows = 2,
    DesktopMacOS = 4,
    DesktopLinux = 8,
    Desktop = 14,
    MobileAndroid = 16,
    MobileIOS = 32,
    Mobile = 48,
    WebDesktop = 64,
    Web = 192,
    AllKnown = 254,
};

namespace PlatformUtil {
constexpr Platform CurrentSpecificPlatform() { return DesktopLinux; }
constexpr bool CheckAny(uint32_t haystack, uint32_t find) { return haystack & find; }
constexpr bool IsAnyCurrentPlatform(uint32_t platforms) { return CheckAny(platforms, CurrentSpecificPlatform()); }
}   // namespace PlatformUtil

}   // namespace Tarn::Util::Platform

namespace game::PhoneGamesOnDesktop {
// Whether a phone's game service shows the game on a desktop.
constexpr bool IsRunning() { return false; }
}   // namespace game::PhoneGamesOnDesktop
