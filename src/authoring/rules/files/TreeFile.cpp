#include "authoring/rules/files/TreeFile.h"

#include "authoring/rules/files/TreeText.h"
#include "engine/system/DataFile.h"
#include "engine/system/Files.h"

using namespace engine;

namespace game {

namespace {

bool HasSameLines(const ItemDefinition& one, const ItemDefinition& other) {
    return one.type == other.type && one.position == other.position && one.baseCost == other.baseCost &&
           one.baseIncomeRate == other.baseIncomeRate && std::ranges::equal(one.required, other.required, IsSameReq);
}

std::string Listed(const std::vector<TreeRow>& rows, bool (*isWanted)(const TreeRow&)) {
    std::string text;
    for (const TreeRow& row : rows) {
        if (isWanted(row))
            text += fmt::format("{},{},{},{}\n", row.type, row.dVar3, row.baseCost.f, row.baseIncomeRate.f);
    }
    return text;
}

}   // namespace

LTE_Tree::LTE_Tree(std::string name, const ItemRows& items) : name(std::move(name)) {
    for (const ItemDefinition& item : items) rows.push_back({item});
}

std::optional<LTE_Tree> LTE_Tree::Open(const std::filesystem::path& file) {
    std::optional<std::string> text = ReadFile(file);
    if (!text) return {};
    LTE_Tree tree(file.parent_path().filename() / file.filename(), ParseItemRows(DataFile::Parse(*text, file)));
    for (int block = 0; TreeRow & row : tree.rows) row.block = block++;
    tree.file = file;
    tree.openedText = tree.writtenText = *text;
    return tree;
}

bool LTE_Tree::Holds(const std::vector<TreeRow>& nodes) const {
    return std::ranges::is_permutation(rows, nodes, HasSameLines);
}

std::string LTE_Tree::Store(std::vector<TreeRow> nodes) {
    if (file.empty()) return rows = std::move(nodes), "";
    if (ReadFile(file) != writtenText) return fmt::format("{} has changed since it was opened. Open it again.", name);

    std::ranges::stable_sort(nodes, {}, &TreeRow::block);
    ItemRows opened = ParseItemRows(DataFile::Parse(openedText, file));
    TreeText editor(openedText);
    for (size_t block = 0; block < opened.size(); ++block) {
        auto node = std::ranges::find(nodes, int(block), &TreeRow::block);
        node == nodes.end() ? editor.Remove(block) : editor.Change(block, opened[block], *node);
    }
    std::string text = editor.Text(), fault;

    // What an item has from "common" isn't in its own lines.
    ItemRows read = ParseItemRows(DataFile::Parse(text, file));
    auto lost = std::ranges::mismatch(nodes, read, HasSameLines).in1;
    if (lost != nodes.end()) return fmt::format("What was done to {} can't be said in its own lines.", lost->type);

    if (text != writtenText && !WriteFile(file, text, &fault)) return fault;
    writtenText = std::move(text);
    rows = std::move(nodes);
    return "";
}

std::string LTE_Tree::PrintInfo() const {
    return Listed(rows, [](const TreeRow&) { return true; });
}

std::string LTE_Tree::TempSearch() const {
    return Listed(rows, [](const TreeRow& row) { return row.spriteIndex > 8000; });
}

}   // namespace game
