/*
 * Edits a file of items line by line, so that untouched lines keep their text. The constructor
 * cuts the text into lines and gathers the line numbers of each item in a block. Remove and Change
 * then only mark lines as removed, replace their words or hang new lines below them, and Text
 * joins the outcome. As no line is inserted into the list or erased from it, block and line
 * numbers stay valid from one edit to the next. Change writes just the differences, so its
 * "before" has to describe the item as the text has it.
 */
#include "authoring/rules/files/TreeText.h"

#include "engine/system/DataFile.h"

using namespace engine;

namespace game {

namespace {

std::string NeedText(const Req& req) {
    std::string text = "needs " + req.id;
    if (req.need != 0) text += fmt::format(" above {}", req.need);
    if (req.type != ConnectionType::NORM) text += " line " + ToLower(NameOf(req.type));
    return text;
}

std::string PositionText(const Vector3& position) {
    return fmt::format(" {} {}{}", position.x, position.y, position.z == 0 ? "" : fmt::format(" {}", position.z));
}

}   // namespace

TreeText::TreeText(std::string_view text) {
    bool isInItem = false;
    for (std::string& line : Split(text, '\n')) {
        DataFile parsed = DataFile::Parse(Trim(line), "a tree");
        const DataNode* words = parsed.Nodes().empty() ? nullptr : &parsed.Nodes().front();
        for (size_t i = 0; words && i < words->Size(); ++i) usedWords.insert(words->Word(i));

        bool isHead = words && !line.starts_with('\t');
        // An unindented line with words ends the item before it, and starts another only if it is
        // "item" with one more word. An empty line ends nothing, but without a tab it stays
        // outside the block.
        if (isHead) isInItem = words->Key() == "item" && words->Size() == 2;
        if (isHead && isInItem) blocks.emplace_back();
        if (isInItem && (isHead || line.starts_with('\t'))) blocks.back().push_back(lines.size());
        lines.push_back({std::move(line), words ? words->Key() : ""});
    }
}

std::string TreeText::Text() const {
    std::vector<std::string> kept;
    for (const Line& line : lines) {
        if (!line.isRemoved) kept.push_back(line.text);
        // A removed line still gives out what hangs below it. The first character is dropped
        // because it is the line break that the join sets anyway.
        if (!line.added.empty()) kept.push_back(line.added.substr(1));
    }
    return fmt::format("{}", fmt::join(kept, "\n"));
}

void TreeText::Remove(size_t block) {
    for (size_t line : blocks[block]) lines[line].isRemoved = true;
    // The empty line above the block goes with it.
    size_t head = blocks[block].front();
    if (head > 0 && Trim(lines[head - 1].text).empty()) lines[head - 1].isRemoved = true;
}

void TreeText::Change(size_t index, const ItemDefinition& before, const ItemDefinition& after) {
    const Block& block = blocks[index];
    if (after.type != before.type) lines[block.front()].Replace("item " + after.type);
    ChangeNeeds(block, before.required, after.required);
    if (after.baseCost != before.baseCost) SetField(block, "cost", AmountText(after.baseCost));
    if (after.baseIncomeRate != before.baseIncomeRate) SetField(block, "income", AmountText(after.baseIncomeRate));
    if (after.position != before.position) SetField(block, "position", PositionText(after.position));
}

// The item's own requirements follow those that it has from "common".
void TreeText::ChangeNeeds(const Block& block, std::span<const Req> before, std::span<const Req> after) {
    std::vector<Line*> own = LinesOf(block, "needs");
    // The first of the item's own requirements. With a from "common" and the lines b, c and d, it
    // is 4 - 3 = 1. If a, c and d are wanted, b differs from c and is removed while next stays 1;
    // c and d then match and keep their lines. What is left over after the loop is appended.
    size_t next = before.size() - std::min(own.size(), before.size());
    for (size_t i = 0; const Req& req : before.subspan(next)) {
        Line& line = *own[i++];
        line.isRemoved = next >= after.size() || after[next].id != req.id;
        if (line.isRemoved) continue;
        if (!IsSameReq(req, after[next])) line.Replace(NeedText(after[next]));
        ++next;
    }
    for (; next < after.size(); ++next) Append(block, NeedText(after[next]));
}

void TreeText::SetField(const Block& block, std::string_view key, const std::string& values) {
    std::vector<Line*> own = LinesOf(block, key);
    std::string words = std::string(key) + values;
    // Where a key stands on several lines, the last one is rewritten.
    own.empty() ? Append(block, words) : own.back()->Replace(words);
}

std::vector<TreeText::Line*> TreeText::LinesOf(const Block& block, std::string_view key) {
    std::vector<Line*> found;
    for (size_t line : block) {
        // These pointers hold because the list of lines doesn't grow after the constructor; Append
        // lengthens a line's own text instead.
        if (lines[line].key == key) found.push_back(&lines[line]);
    }
    return found;
}

void TreeText::Append(const Block& block, const std::string& words) { lines[block.back()].added += "\n\t" + words; }

void TreeText::Line::Replace(const std::string& words) {
    // In "\tcost first 5  # cheap" only "cost first 5" is replaced. A "\r" at the end stays too.
    size_t start = text.find_first_not_of(" \t"), end = text.substr(0, text.find("# ")).find_last_not_of(" \t\r") + 1;
    text.replace(start, end - start, words);
}

// An amount as a line of the file, with the names that the file has for its slots.
std::string TreeText::AmountText(const Cry& amount) const {
    // Indexed by the slot's number, so the rows must keep the order of the slots.
    static const std::vector<std::string> NAMES[] = {
        {"entropy", "stardust", "first"},     {"ideas", "energy", "second"},     {"varadodiz"}, {"metabits"},
        {"mutagen", "dark_matter", "fourth"}, {"fossils", "sentience", "third"}, {"knowledge"}, {"circuits"}};
    std::string text;
    for (Cry::FieldSelector slot : Cry::FIELDS) {
        if (amount.GetField(slot) == 0) continue;
        const auto& names = NAMES[size_t(slot)];
        auto used = std::ranges::find_if(names, [&](const std::string& name) { return usedWords.contains(name); });
        // For a slot that the file hasn't named yet: a file with the word "first" gets "second"
        // here, another one "ideas".
        const std::string& usual = usedWords.contains("first") ? names.back() : names.front();
        text += fmt::format(" {} {}", amount.GetField(slot).ToString(), used == names.end() ? usual : *used);
    }
    return text;
}

}   // namespace game
