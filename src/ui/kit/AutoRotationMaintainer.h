#pragma once

namespace game {

// Whether the screen may turn with the device. A desktop's never does; sequences that would keep it from turning ask
// all the same.
class AutoRotationMaintainer {
public:
    static void SetOrientation() {}
    static void LockOrientation() {}
    static void UnlockRotation() {}
};

}   // namespace game
