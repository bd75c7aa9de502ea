#include "core/LowMemoryDevice.h"

#include <unistd.h>

namespace game {

bool LowMemoryDevice::IsLowMemoryDevice() {
    static const int64_t megabytes = int64_t(sysconf(_SC_PHYS_PAGES)) * sysconf(_SC_PAGESIZE) >> 20;
    return forceLowMemoryForTesting || (megabytes > 0 && megabytes < ThresholdMb);
}

}   // namespace game
