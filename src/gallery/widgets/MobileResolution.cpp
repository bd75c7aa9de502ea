/*
 * Lets a phone draw fewer pixels and remembers the choice. A change of scale is checked in
 * TrySetResolutionScalar and sent to the device by Apply, which a change of the display's size
 * also uses. The settings button shows the scale in effect, not the saved choice.
 */
#include "gallery/widgets/MobileResolution.h"

#include "core/CrashReporter.h"
#include "core/PlayerPrefsUtil.h"
#include "engine/base/Log.h"
#include "ui/kit/Look.h"

using namespace engine;

namespace game {

using Scaler = MobileResolutionScaleSystem;

bool Scaler::RefreshNativeResolution() {
    Size now = device ? (*device)->NativeSize() : Size();
    // An unusable size must not replace the last good one.
    if (now.width <= 0 || now.height <= 0) return false;
    return std::exchange(*native, now) != now;
}

bool Scaler::TrySetResolutionScalar(float scalar) {
    // The negated range also refuses NaN, which fails every comparison.
    if (!IsPlatformSupported() || !(scalar > 0 && scalar <= 1)) return false;
    RefreshNativeResolution();
    if (native == Size()) return false;
    lastResolutionScalar = scalar;
    Apply();
    return true;
}

Scaler::Size Scaler::GetTargetResolution() {
    static constexpr int LEAST_SIDE = 32;
    // Adding 0.5 before the cut rounds to the nearest pixel: 1170 at 0.75 is 877.5 and gives 878.
    // Tiny results are raised to the least side.
    auto side = [](int pixels) { return std::max(int(lastResolutionScalar * float(pixels) + 0.5f), LEAST_SIDE); };
    return {side(native->width), side(native->height)};
}

void Scaler::RefreshForDisplayChange() {
    if (RefreshNativeResolution()) Apply();
}

void Scaler::Apply() {
    Size target = GetTargetResolution();
    CrashReporter::Breadcrumb("gfx", "set_resolution", fmt::format("{}x{}", target.width, target.height),
                              CrashReporter::Limit::Always);
    (*device)->SetResolution(target);
}

void MobileResolution() {
    constexpr float lowResScalar = 0.75f;
    // Goes by the scale in effect, so any scale other than 1, such as 0.5, leads back to full
    // size.
    LowRes = Scaler::GetLastResolutionScalar() == 1;
    if (!Scaler::TrySetResolutionScalar(LowRes ? lowResScalar : 1))
        LogError("Failed to set Mobile Resolution to {} res. Is on supported platform? {}", LowRes ? "low" : "native",
                 Scaler::IsPlatformSupported() ? "True" : "False");
    PlayerPrefsUtil::writeBoolPref(PrefKey_MobileRes, LowRes);
}

void InitMobileResolution() {
    LowRes = PlayerPrefsUtil::readBoolPref(PrefKey_MobileRes, true);
    Scaler::RefreshNativeResolution();
    // This call is a toggle. It gives the low scale only because the scale is still 1 at the
    // start.
    if (LowRes) MobileResolution();
}

void UIMobileResolution::OnStart() {
    btn->onButtonDown = [this] { ButtonPress(); };
    SetGraphic();
}

void UIMobileResolution::ButtonPress() {
    MobileResolution();
    SetGraphic();
}

void UIMobileResolution::SetGraphic() {
    bool isFull = Scaler::GetLastResolutionScalar() == 1;
    Look::SetTerm(*txt, isFull ? "settings_resolution_high" : "settings_resolution_low");
    if (icon) icon->SetSprite(isFull ? txtOn : txtOff);
    btn->SetTint(isFull ? Look::MAIN : Look::DISMISS);
}

void MobileResolutionScalerExample::OnEnable() {
    bStarted = true;
    Scaler::TrySetResolutionScalar(resolutionScalar);
}

void MobileResolutionScalerExample::SetResolutionScale(float scalar) {
    // Before OnEnable the value is only stored; OnEnable then applies it.
    if (std::exchange(resolutionScalar, scalar) != scalar && bStarted) Scaler::TrySetResolutionScalar(scalar);
}

}   // namespace game
