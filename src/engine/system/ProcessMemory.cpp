#include "engine/system/ProcessMemory.h"

#include <malloc.h>

#include <fstream>

namespace engine {

HeapSize MeasureHeap() {
    struct mallinfo2 heap = mallinfo2();
    return {int64_t(heap.uordblks + heap.hblkhd), int64_t(heap.arena + heap.hblkhd)};
}

std::map<std::string, int64_t> MeasureProcess() {
    std::map<std::string, int64_t> figures;
    std::ifstream status("/proc/self/status");
    for (std::string line; std::getline(status, line);) {
        size_t colon = line.find(':');
        if (line.ends_with(" kB")) figures[line.substr(0, colon)] = std::atoll(line.c_str() + colon + 1) * 1024;
    }
    return figures;
}

}   // namespace engine
