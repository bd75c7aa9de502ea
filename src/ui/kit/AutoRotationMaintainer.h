#pragma once

namespace game {

// Whether the screen may turn with the device. A desktop's screen never does, but sequences that would keep a device's
// from turning ask all the same.
class AutoRotationMaintainer {
public:
    static void SetOrientation() {}
    static void LockOrientation() {}
    static void UnlockRotation() {}
};

}   // namespace game
