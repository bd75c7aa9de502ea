#include "core/LowMemoryDevice.h"

#include <unistd.h>

namespace game {

engine::Lasting<int64_t> LowMemoryDevice::systemMemorySize =
    int64_t(sysconf(_SC_PHYS_PAGES)) * sysconf(_SC_PAGESIZE) >> 20;

bool LowMemoryDevice::IsLowMemoryDevice() {
    return forceLowMemoryForTesting || (systemMemorySize > 0 && systemMemorySize < ThresholdMb);
}

}   // namespace game
