/*
 * Turns the player's stored choice, or a lock that overrides it, into a request to the device and
 * a set of directions. Choosing, locking and unlocking all run through SetOrientation, and from
 * there to UpdateAutoRotationSettings, which heeds the device's own switch. Without an instance
 * only the stored choice changes.
 */
#include "ui/kit/AutoRotationMaintainer.h"

#include "core/PlayerPrefsUtil.h"
#include "engine/render/Screen.h"
#include "ui/kit/GameOrientation.h"

namespace game {

AutoRotationMaintainer::Index AutoRotationMaintainer::GetPlayerRotationSetting() {
    int stored = PlayerPrefsUtil::GetInt(kOIndex, DefaultOrientationIndex());
    // A stored number outside 0 to 2, say 7, gives the default, which keeps the index into CHOICES
    // within its three rows.
    return stored >= Landscape && stored <= Auto ? Index(stored) : DefaultOrientationIndex();
}

void AutoRotationMaintainer::SetPlayerRotationSetting(Index index) {
    PlayerPrefsUtil::SetInt(kOIndex, index);
    SetOrientation();
}

void AutoRotationMaintainer::SetOrientation() {
    using Orientation = TurningScreen::Orientation;
    // Nobody holds a device upside down on purpose.
    constexpr std::pair<Orientation, int> CHOICES[] = {
        {Orientation::LandscapeLeft, kLandscapeLeft},
        {Orientation::Portrait, kPortrait},
        {Orientation::AutoRotation, kPortrait | kLandscapeLeft | kLandscapeRight}};
    AutoRotationMaintainer* maintainer = Instance();
    if (!maintainer) return;
    Index index =
        PhoneGamesOnDesktop::IsRunning() ? Landscape : maintainer->locked.value_or(GetPlayerRotationSetting());
    // The index is used directly, so the rows of CHOICES must keep the order of the enum:
    // Landscape, Portrait, Auto.
    SetAllowedOrientation(CHOICES[index].second, CHOICES[index].first);
}

void AutoRotationMaintainer::SetAllowedOrientation(int directions, TurningScreen::Orientation newOrientation) {
    // This request is the one that stands while the device's switch is off; with the switch on,
    // the update below replaces it with AutoRotation.
    if (AutoRotationMaintainer* maintainer = Instance()) maintainer->device->Request(newOrientation);
    SetAllowedOrientation(directions);
}

void AutoRotationMaintainer::SetAllowedOrientation(int directions) {
    AutoRotationMaintainer* maintainer = Instance();
    if (!maintainer) return;
    maintainer->allowedOrientations = directions;
    maintainer->UpdateAutoRotationSettings();
}

// Where the device's own switch is off, the screen stays as it was requested last.
void AutoRotationMaintainer::UpdateAutoRotationSettings() {
    bool turns = device->IsAutoRotateEnabled();
    device->TurnAmong(turns ? allowedOrientations : 0);
    // Even a fixed choice asks for AutoRotation here: with Portrait the directions are just 1,
    // which leaves a single way to stand.
    if (turns) device->Request(TurningScreen::Orientation::AutoRotation);
}

void AutoRotationMaintainer::LockOrientation() {
    const engine::Screen& screen = engine::screen();
    AutoRotationMaintainer* maintainer = Instance();
    if (!maintainer) return;
    // Taken from the present shape of the viewport and kept out of the preferences, so that
    // unlocking brings back the player's choice.
    maintainer->locked = IsLandscapeViewport(screen.width, screen.height) ? Landscape : Portrait;
    SetOrientation();
}

void AutoRotationMaintainer::UnlockRotation() {
    AutoRotationMaintainer* maintainer = Instance();
    if (!maintainer) return;
    maintainer->locked.reset();
    SetOrientation();
}

}   // namespace game
