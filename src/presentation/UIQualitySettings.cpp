#include "presentation/UIQualitySettings.h"

#include "core/CrashReporter.h"
#include "core/PlayerPrefsUtil.h"
#include "engine/base/Log.h"
#include "engine/render/Screen.h"
#include "engine/render/Window.h"

using namespace engine;

namespace game {

void UIQualitySettings::Init() {
    constexpr const char* OLD_SWITCH = "quality";   // a preference of earlier versions: balanced or power saver
    int stored = int(DefaultPowerSetting);
    if (PlayerPrefsUtil::HasKey(PrefKey_QualityLevel)) {
        stored = PlayerPrefsUtil::GetInt(PrefKey_QualityLevel);
    } else if (PlayerPrefsUtil::HasKey(OLD_SWITCH)) {
        if (!PlayerPrefsUtil::readBoolPref(OLD_SWITCH, true)) stored = int(QualityLevel::PowerSaver);
    } else if (const Window* window = Window::Current(); window && window->LacksGraphicsCard()) {
        // The player hasn't chosen this level, so it isn't remembered: there may be a graphics card the next time.
        level = QualityLevel::PowerSaver;
        return Apply();
    }
    SetGraphicsQuality(QualityLevel(stored));
}

void UIQualitySettings::SetGraphicsQuality(QualityLevel newLevel) {
    if (newLevel < QualityLevel::HighQuality || newLevel > QualityLevel::PowerSaver) {
        LogError("Unhandled Quality Level Constant: {}; balanced takes its place", int(newLevel));
        newLevel = DefaultPowerSetting;
    }
    level = newLevel;
    PlayerPrefsUtil::SetInt(PrefKey_QualityLevel, int(newLevel));
    Apply();
}

int UIQualitySettings::FrameCap() { return std::max(PlayerPrefsUtil::GetInt(PrefKey_FrameCap), 0); }

void UIQualitySettings::SetFrameCap(int framesPerSecond) {
    PlayerPrefsUtil::SetInt(PrefKey_FrameCap, framesPerSecond);
    Apply();
}

static engine::Lasting<int> forcedCap = 0;

void UIQualitySettings::ForceFrameCap(int framesPerSecond) {
    if (std::exchange(*forcedCap, framesPerSecond) != framesPerSecond) Apply();
}

int UIQualitySettings::TargetFrameRate(double displayRate) {
    if (forcedCap > 0) return forcedCap;
    if (FrameCap() > 0) return FrameCap();
    switch (level) {
        case QualityLevel::PowerSaver: return 30;
        case QualityLevel::BalancedPower: return 60;
        case QualityLevel::HighQuality: return DetermineIdealTargetFrameRate(displayRate);
    }
    return 60;
}

int UIQualitySettings::DetermineIdealTargetFrameRate(double displayRate) {
    double rate = std::max(displayRate, 60.0);
    for (int usual : {120, 90, 60}) {
        if (std::abs(rate - usual) <= 3) return usual;
    }
    return int(std::nearbyint(rate));
}

void UIQualitySettings::Apply() {
    screen().samples = level == QualityLevel::PowerSaver ? 1 : 4;
    screen().hasBloom = level != QualityLevel::PowerSaver;
    screen().savesPixels = level == QualityLevel::PowerSaver;
    constexpr const char* NAMES[] = {"HighQuality", "BalancedPower", "PowerSaver"};
    CrashReporter::SetKey("gfx_quality", fmt::format("{} samples={}", NAMES[int(*level)], screen().samples));
    Window* window = Window::Current();
    if (!window) return;
    int rate = TargetFrameRate(Window::RefreshRate());
    // At the display's own rate, the display sets the pace. The cap only counts where a driver doesn't wait for the
    // display.
    window->SetVsync(rate >= Window::RefreshRate() - 3);
    window->SetFrameCap(rate);
}

}   // namespace game
