#pragma once

// How much memory this program has, in bytes.
namespace engine {

struct HeapSize {
    int64_t allocated, reserved;
};
HeapSize MeasureHeap();

// What the system counts, by its own names: "VmRSS" is what lies in memory, "VmSize" all that is mapped. Empty where it
// doesn't tell.
std::map<std::string, int64_t> MeasureProcess();

}   // namespace engine
