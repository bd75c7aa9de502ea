#include "game/ResolutionSystem.h"

#include "core/PlayerPrefsUtil.h"
#include "core/Room.h"
#include "engine/render/Screen.h"
#include "engine/render/Window.h"
#include "online/rules/telemetry/CrashReporter.h"

using namespace engine;

namespace game {

namespace {

constexpr const char *WIDTH = "saved_resolution_width", *HEIGHT = "saved_resolution_height",
                     *LEFT = "saved_resolution_windowx", *TOP = "saved_resolution_windowy",
                     *FULL_SCREEN = "saved_resolution_is_fullscreen";

void Restore(Window::Options& options) {
    options.isFullScreen = PlayerPrefsUtil::readBoolPref(FULL_SCREEN, options.isFullScreen);
    if (!PlayerPrefsUtil::HasKey(WIDTH)) return;
    options.width = std::max(PlayerPrefsUtil::GetInt(WIDTH), 320);
    options.height = std::max(PlayerPrefsUtil::GetInt(HEIGHT), 240);
    options.place = {PlayerPrefsUtil::GetInt(LEFT), PlayerPrefsUtil::GetInt(TOP)};
}

void Remember(const Window::Options& now) {
    PlayerPrefsUtil::writeBoolPref(FULL_SCREEN, now.isFullScreen);
    if (!now.isFullScreen) {
        PlayerPrefsUtil::SetInt(WIDTH, now.width);
        PlayerPrefsUtil::SetInt(HEIGHT, now.height);
        PlayerPrefsUtil::SetInt(LEFT, now.place->first);
        PlayerPrefsUtil::SetInt(TOP, now.place->second);
    }
    ResolutionSystem::Listeners.Raise();
}

void Open(const Mortal& run) {
    Window::OnOpening.Connect(&run, Restore);
    Window::OnChanged.Connect(&run, Remember);
}

const RegisterRoom room("window", {.open = Open});

}   // namespace

std::vector<ResolutionSystem::Size> ResolutionSystem::GetAvailableResolutions() {
    std::vector<Size> sizes;
    if (!Window::Current()) return sizes;
    for (auto [width, height] : Window::DisplaySizes()) {
        if (width >= MinWidth && height >= MinHeight) sizes.push_back({width, height});
    }
    return sizes;
}

ResolutionSystem::Size ResolutionSystem::GetActiveResolution() {
    return {int(float(screen().width) / screen().density), int(float(screen().height) / screen().density)};
}

void ResolutionSystem::SetResolution(Size size) {
    CrashReporter::Breadcrumb("gfx", "set_resolution", fmt::format("{}x{}", size.width, size.height),
                              CrashReporter::Limit::Always);
    if (Window* window = Window::Current()) window->SetSize(size.width, size.height);
}

bool ResolutionSystem::GetIsFullscreen() { return Window::Current() && Window::Current()->IsFullScreen(); }

void ResolutionSystem::SetFullscreenMode(bool bFullscreen) {
    if (Window* window = Window::Current()) window->SetFullScreen(bFullscreen);
}

}   // namespace game
