#pragma once

#include "items/ItemDefinition.h"

namespace game {

inline bool IsSameReq(const Req& one, const Req& other) {
    return one.id == other.id && one.need == other.need && one.type == other.type;
}

// Changes single lines in a file of items, and leaves every other byte as it is. A block is one item with its lines.
// Blocks are counted from 0.
class TreeText {
public:
    explicit TreeText(std::string_view text);

    void Remove(size_t block);
    void Change(size_t block, const ItemDefinition& before, const ItemDefinition& after);
    std::string Text() const;

private:
    struct Line {
        std::string text, key;
        bool isRemoved = false;
        std::string added{};   // further lines below this one

        void Replace(const std::string& words);   // its indent and its comment stay
    };
    using Block = std::vector<size_t>;   // the numbers of an item's lines, its head first

    std::vector<Line*> LinesOf(const Block& block, std::string_view key);
    void Append(const Block& block, const std::string& words);
    void SetField(const Block& block, std::string_view key, const std::string& values);
    void ChangeNeeds(const Block& block, std::span<const Req> before, std::span<const Req> after);
    std::string AmountText(const Cry& amount) const;

    std::vector<Line> lines;
    std::vector<Block> blocks;
    std::set<std::string> usedWords;
};

}   // namespace game
