#pragma once

#include "core/Platform.h"
#include "core/Singleton.h"

namespace game {

// The screen of a device that can be turned. A desktop's never turns: nothing implements this here.
class TurningScreen {
public:
    enum class Orientation { Portrait = 1, LandscapeLeft = 3, AutoRotation = 5 };   // as devices number them

    virtual ~TurningScreen() = default;
    virtual void Request(Orientation orientation) = 0;
    virtual void TurnAmong(int directions) = 0;     // AutoRotationMaintainer::AllowedOrientation
    virtual bool IsAutoRotateEnabled() const = 0;   // the device's own switch
};

// Turns a device's screen as the player has chosen, and keeps it as it is while a sequence runs. The edition for such a
// device has one from its first scene on. Without it nothing happens here.
class AutoRotationMaintainer final : public Pellam::Singleton<AutoRotationMaintainer> {
public:
    enum AllowedOrientation { kPortrait = 1, kPortraitUpsideDown = 2, kLandscapeLeft = 4, kLandscapeRight = 8 };
    // The player's choice, as it is stored.
    enum Index : int { Landscape, Portrait, Auto };
    static constexpr const char* kOIndex = "kodex";

    TurningScreen* device = nullptr;   // whoever adds the component sets it

    static constexpr Index DefaultOrientationIndex() { return PhoneGamesOnDesktop::IsRunning() ? Landscape : Portrait; }
    static Index GetPlayerRotationSetting();
    static void SetPlayerRotationSetting(Index index);

    static void SetOrientation();
    static void SetAllowedOrientation(int directions);
    static void SetAllowedOrientation(int directions, TurningScreen::Orientation newOrientation);
    static void LockOrientation();
    static void UnlockRotation();

    void OnCreate() override {
        RegisterInstance();
        object().KeepAcrossScenes();
    }
    void OnStart() override { SetOrientation(); }
    void OnDestroy() override { UnregisterInstance(); }
    // The device's switch may have been used meanwhile.
    void OnApplicationFocus(bool hasFocus) override {
        if (hasFocus && !locked) UpdateAutoRotationSettings();
    }

    // --- Called by nobody today

    // The directions among which the screen may turn, as a sum of AllowedOrientation; 0 for a screen that never turns.
    static int CurrentAllowedOrientations() {
        const AutoRotationMaintainer* maintainer = Instance();
        return maintainer ? maintainer->allowedOrientations : 0;
    }
    bool IsOrientationAllowed(AllowedOrientation direction) const { return (allowedOrientations & direction) != 0; }

private:
    void UpdateAutoRotationSettings();

    int allowedOrientations = 0;
    std::optional<Index> locked;   // how the screen stands while it is kept from turning
};

// Keeps the screen from turning for as long as it lives.
struct RotationHold {
    RotationHold() { AutoRotationMaintainer::LockOrientation(); }
    RotationHold(const RotationHold&) = delete;
    ~RotationHold() { AutoRotationMaintainer::UnlockRotation(); }
};

}   // namespace game
