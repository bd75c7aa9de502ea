#pragma once

#include "save/SavedValue.h"

namespace game {

// What the conversion of a save from the time before reality reboots leaves behind.
struct RealityRebootConversion {
    // How often the main simulation was rebooted when that happened; 0 for a save that needed no conversion.
    inline static SavedValue<int> convAscensions{"rebootConvAscensions"};
};

}   // namespace game
