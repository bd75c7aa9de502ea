#pragma once

#include "items/ItemRows.h"

namespace game {

// An item of a tree's file. It remembers its place there, and so is found again after its id has changed.
struct TreeRow : ItemDefinition {
    int block = -1;   // which item of the file it was when that was opened; none for a tree without a file
};

// The items of one file of the content, for whoever edits them.
class LTE_Tree {
public:
    std::string name;

    static std::optional<LTE_Tree> Open(const std::filesystem::path& file);   // none if it can't be read
    LTE_Tree(std::string name, const ItemRows& items);                        // a tree that has no file

    const std::vector<TreeRow>& nodes() const { return rows; }

    bool Holds(const std::vector<TreeRow>& nodes) const;   // whether Store would find nothing to change

    // Replaces the items, and in the file the lines of what has changed: ids, positions, requirements, costs and
    // incomes. Comments and order stay. Answers "", or the reason why nothing was changed.
    std::string Store(std::vector<TreeRow> nodes);

    // A line for each item: its id, its cycle, and slot F of its cost and its income.
    std::string PrintInfo() const;
    std::string TempSearch() const;   // the lines of PrintInfo for items whose picture has a number above 8000

private:
    std::vector<TreeRow> rows;
    std::filesystem::path file;
    // Every change is made to the text as it was opened, so an item that was left out once can come back whole.
    std::string openedText, writtenText;
};

}   // namespace game
