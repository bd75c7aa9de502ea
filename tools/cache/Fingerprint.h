#pragma once

#include <regex>

#include "engine/system/DataFile.h"

namespace cache {

// Tells whether two things are the same (FNV-1a).
class Fingerprint {
public:
    void Add(std::string_view bytes) {
        for (char byte : bytes) sum = (sum ^ uint8_t(byte)) * 1099511628211u;
        sum = (sum ^ 256) * 1099511628211u;   // "ab" "c" is not "a" "bc"
    }
    // Adds source code without its comments and empty lines. A "//" after a quote may be part of a text, so there the
    // whole line counts. Of a source with raw texts or block comments, everything counts.
    void AddCode(const std::string& source) {
        static const std::regex SPANS_LINES(R"~(R"[^ ()\\"]*\(|/\*)~");
        if (std::regex_search(source, SPANS_LINES)) return Add(source);
        for (std::string_view rest = source; !rest.empty();) {
            std::string_view line = rest.substr(0, rest.find('\n'));
            rest.remove_prefix(std::min(line.size() + 1, rest.size()));
            if (size_t comment = line.find("//"); comment < line.find('"')) line = line.substr(0, comment);
            if (size_t last = line.find_last_not_of(" \t"); last != line.npos) Add(line.substr(0, last + 1));
        }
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
