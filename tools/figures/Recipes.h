#pragma once

#include "engine/system/DataFile.h"
#include "figures/Blueprint.h"

namespace figures {

// All recipes, as docs/figures.md describes them. Faults are reported as those of any content, with file and line.
class Recipes {
public:
    void Add(engine::DataFile file);
    void AddFolder(const std::filesystem::path& folder);   // with the folders in it

    struct Entry {
        const engine::DataNode* row;
        std::vector<std::string> paths;   // the figure's paths, its own one first
    };
    const std::vector<Entry>& Figures() const { return figures; }

    Blueprint Resolve(const Entry& figure) const;

    const engine::DataNode* Find(std::string_view path) const;   // a figure or a kit, whatever its case

    using Colors = std::map<std::string, Color, std::less<>>;
    // "#rrggbb", a name among `own` or of the palette, or one of these times a brightness: "moss*0.8".
    std::optional<Color> FindColor(std::string_view word, const Colors& own = {}) const;

private:
    void Name(const std::string& path, const engine::DataNode& row);

    std::vector<engine::DataFile> files;
    std::vector<Entry> figures;
    std::map<std::string, const engine::DataNode*> byPath;
    Colors palette;
};

// Reads the words of a line from left to right. The first thing that is wrong with it is kept.
class Words {
public:
    explicit Words(const engine::DataNode& line) : line(line) {}

    bool IsAtEnd() const { return at >= line.Size() || !fault.empty(); }
    const std::string& Next() { return line.Word(at++); }
    Color NextColor(const Recipes& recipes, const Recipes::Colors& own = {});
    // All numbers up to the next word. Other counts than these are a fault that says what is `wanted`; then there are
    // `least` ones.
    std::vector<float> Numbers(size_t least, size_t most, std::string_view wanted, size_t step = 1);

    void Fail(std::string why) {
        if (fault.empty()) fault = std::move(why);
    }
    const std::string& Fault() const { return fault; }

private:
    const engine::DataNode& line;
    size_t at = 1;
    std::string fault;
};

// From numbers[first] on.
inline Vector3 VectorIn(const std::vector<float>& numbers, size_t first = 0) {
    return {numbers[first], numbers[first + 1], numbers[first + 2]};
}

}   // namespace figures
