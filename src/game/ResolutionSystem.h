#pragma once

#include "engine/base/Event.h"

namespace game {

// The size of the game's window, its place, and whether it fills the screen. The next start finds it as it was left.
class ResolutionSystem {
public:
    static constexpr int MinWidth = 700, MinHeight = 700;
    struct Size {
        int width, height;
        bool operator==(const Size&) const = default;
    };

    // The sizes that the settings offer, the largest first. Empty without a window.
    static std::vector<Size> GetAvailableResolutions();
    static std::string FormatResolution(Size size) { return fmt::format("{} x {}", size.width, size.height); }

    static Size GetActiveResolution();
    static void SetResolution(Size size);
    static bool GetIsFullscreen();
    static void SetFullscreenMode(bool bFullscreen);

    inline static engine::Event<> Listeners;   // size, place or full screen has changed, by whatever way
};

}   // namespace game
