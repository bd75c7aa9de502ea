#pragma once

// How much memory this program has, in bytes.
namespace engine {

struct HeapSize {
    int64_t allocated, reserved;
};
HeapSize MeasureHeap();

// The system's figures by their names there: "VmRSS" is the part that lies in memory, "VmSize" all that is mapped.
// Empty where the system has no such figures.
std::map<std::string, int64_t> MeasureProcess();

}   // namespace engine
