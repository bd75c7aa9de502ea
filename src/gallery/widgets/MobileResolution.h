#pragma once

#include "engine/base/Lasting.h"
#include "engine/canvas/Image.h"
#include "engine/canvas/Label.h"
#include "ui/kit/UIButtonBase.h"

// Phones may draw fewer pixels than their display has, which saves power. A window has the size that the player gives
// it, so here no display takes part.
namespace game {

// The display of a phone. Its edition sets MobileResolutionScaleSystem::device.
class ScalableDisplay {
public:
    struct Size {
        int width = 0, height = 0;
        bool operator==(const Size&) const = default;
    };

    virtual ~ScalableDisplay() = default;
    virtual Size NativeSize() const = 0;
    virtual void SetResolution(Size size) = 0;
};

class MobileResolutionScaleSystem {
public:
    using Size = ScalableDisplay::Size;
    inline static engine::Lasting<ScalableDisplay*> device = nullptr;

    static bool IsPlatformSupported() { return device != nullptr; }
    static bool RefreshNativeResolution();   // true if the display has another size now
    static float GetLastResolutionScalar() { return lastResolutionScalar; }
    // Draws only this part of each side, more than 0 and at most 1. False, with everything as it was, if that can't be.
    static bool TrySetResolutionScalar(float scalar);
    static Size GetTargetResolution();
    static void RefreshForDisplayChange();   // for each frame: a phone may be unfolded

private:
    static void Apply();

    inline static engine::Lasting<Size> native;
    inline static engine::Lasting<float> lastResolutionScalar = 1;
};

// Changes between all pixels and three quarters of each side, and remembers it.
void MobileResolution();
inline constexpr const char* PrefKey_MobileRes = "UI_Mobile_Res";
inline engine::Lasting<bool> LowRes = false;
void InitMobileResolution();   // for the start: unless the player has chosen otherwise, phones save power

// Tells which of the two it is. Each press changes it.
class UIMobileResolution final : public engine::Component {
public:
    engine::Ref<engine::Label> txt;
    engine::Ref<engine::Image> icon;
    const engine::Sprite *txtOn = nullptr, *txtOff = nullptr;
    engine::Ref<UIButtonBase> btn;

    void OnStart() override;
    void ButtonPress();
    void SetGraphic();
};

// Holds the display at a scale of its own while a scene tries it out.
class MobileResolutionScalerExample final : public engine::Component {
public:
    float resolutionScalar = 1;

    void OnEnable() override;
    void SetResolutionScale(float scalar);

private:
    bool bStarted = false;
};

}   // namespace game
