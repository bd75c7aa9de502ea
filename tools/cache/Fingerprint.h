#pragma once

#include "engine/system/DataFile.h"

namespace cache {

// Tells whether two things are the same (FNV-1a).
class Fingerprint {
public:
    void Add(std::string_view bytes) {
        for (char byte : bytes) sum = (sum ^ uint8_t(byte)) * 1099511628211u;
        sum = (sum ^ 256) * 1099511628211u;   // "ab" "c" is not "a" "bc"
    }
    template <class Number>
        requires std::is_arithmetic_v<Number>
    void Add(Number number) {
        Add(std::string_view(reinterpret_cast<const char*>(&number), sizeof(number)));
    }
    void Add(const engine::DataNode& node) {
        for (size_t i = 0; i < node.Size(); ++i) Add(node.Word(i));
        for (const engine::DataNode& child : node.Children()) Add(child);
        Add(node.Children().size());
    }
    uint64_t Sum() const { return sum; }

private:
    uint64_t sum = 14695981039346656037u;
};

}   // namespace cache
