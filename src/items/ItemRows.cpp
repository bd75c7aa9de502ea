/*
 * Turns content files into item definitions. Each "item" node starts as a copy of the latest
 * "common" node, and its lines then change that copy one by one. Words that can't be read are
 * reported at their line while reading goes on. LoadedItemRows keeps the result per path, so a
 * file or folder is read once and later calls get the same rows.
 */
#include "items/ItemRows.h"

#include "core/Currencies.h"
#include "engine/system/ContentFolder.h"
#include "engine/system/DataFile.h"

namespace game {

using engine::DataFile;
using engine::DataNode;

namespace {

using enum Cry::FieldSelector;

// The simulations have their own names for the slots of an amount, and so do the stores for the first one.
std::map<std::string_view, Cry::FieldSelector> SlotsByWord() {
    using enum SimulationOrigin;
    std::map<std::string_view, Cry::FieldSelector> slots{{"logits", A}};
    // Words are assigned one after the other, so if two simulations share a word, the later one in
    // this list decides its slot.
    for (SimulationOrigin simulation : {MainSimulation, Dinosaurs, Beyond, Event})
        for (const Currency& currency : CurrenciesOf(simulation)) slots[currency.word] = currency.slot;
    return slots;
}

// Reads a line such as "cost 15 entropy 3 ideas".
Cry Amount(const DataNode& line) {
    static const std::map<std::string_view, Cry::FieldSelector> SLOTS = SlotsByWord();
    Cry amount;
    // The words after the key come in pairs of number and currency. "cost 15 entropy 3 ideas" has
    // five words: i = 1 stores 15 for entropy and i = 3 stores 3 for ideas. A faulty pair is
    // reported and left out, the others still count.
    for (size_t i = 1; i < line.Size(); i += 2) {
        auto value = BigNumber::Parse(line.Word(i));
        auto slot = SLOTS.find(line.Word(i + 1));
        if (!value) line.Report(fmt::format("\"{}\" is not a number", line.Word(i)));
        else if (slot == SLOTS.end()) line.Report(fmt::format("there is no currency \"{}\"", line.Word(i + 1)));
        else amount.SetField(slot->second, *value);
    }
    return amount;
}

template <typename Enum>
void Read(Enum& value, const DataNode& line, size_t index) {
    // A word that names no member leaves the value as it was, which may be the one from "common".
    value = line.Member<Enum>(index).value_or(value);
}

std::vector<int> Ints(const DataNode& line) {
    std::vector<int> numbers;
    for (size_t i = 1; i < line.Size(); ++i) numbers.push_back(line.Int(i));
    return numbers;
}

// Reads a line such as "needs item_dna above 3 line thick".
Req Requirement(const DataNode& line) {
    // Without further words, a requirement has a need of 0 and a normal line. The pairs after the
    // id may come in either order: "needs item_dna above 3 line thick" gives a need of 3 and the
    // type thick.
    Req req{line.Word(1), 0, ConnectionType::NORM};
    for (size_t i = 2; i < line.Size(); i += 2) {
        if (line.Word(i) == "above") req.need = line.Number(i + 1);
        else if (line.Word(i) == "line") Read(req.type, line, i + 1);
        else line.Report(fmt::format("\"{}\" should be \"above\" or \"line\"", line.Word(i)));
    }
    return req;
}

// Reads a line such as "effect payout 0.5 item_sponge".
Effect EffectOf(const DataNode& line) {
    Effect effect{line.Word(3), line.Number(2)};
    Read(effect.type, line, 1);
    return effect;
}

// "brings 20 dark_matter 1 card". A mission to the stars keeps its rewards in the slots of its cost and its income.
void ReadRewards(ItemDefinition& mission, const DataNode& line) {
    struct Reward {
        Cry ItemDefinition::* amount;
        Cry::FieldSelector slot;
        double unit = 1;
    };
    // Each reward names the amount it goes to, the slot in it and a factor. "brings 20 dark_matter
    // 1 card" puts 20 into slot B of the cost and 1 into slot E of the income; "brings 2
    // white_dwarf" puts 2 * 2 = 4 into slot A of the income.
    constexpr auto COST = &ItemDefinition::baseCost, INCOME = &ItemDefinition::baseIncomeRate;
    static const std::map<std::string_view, Reward> REWARDS = {
        {"stardust", {COST, A}},         {"dark_matter", {COST, B}}, {"sentience", {COST, C}},
        {"energy", {COST, D}},           {"epic_card", {COST, F}},   {"red_dwarf", {INCOME, A}},
        {"white_dwarf", {INCOME, A, 2}}, {"card", {INCOME, E}},      {"fragments", {INCOME, F}}};
    for (size_t i = 1; i < line.Size(); i += 2) {
        auto reward = REWARDS.find(line.Word(i + 1));
        if (reward == REWARDS.end()) line.Report(fmt::format("no mission brings \"{}\"", line.Word(i + 1)));
        else (mission.*reward->second.amount).SetField(reward->second.slot, line.Number(i) * reward->second.unit);
    }
}

void ReadField(ItemDefinition& item, const DataNode& line) {
    const std::string& key = line.Key();

    // Tags, needs and effects are appended, so an item adds to those it got from "common"; the
    // other keys replace what was there. "limit" and "cycle" write the same field, and so do
    // "price_step" and "awards_from": use one of each pair per item, as the later line wins.
    if (key == "title") item.title = line.Word(1);
    else if (key == "description") item.description = line.Word(1);
    else if (key == "looks_like") item.displayType = line.Word(1);

    else if (key == "category") Read(item.category, line, 1);
    else if (key == "node") Read(item.nodeType, line, 1);
    else if (key == "simulation") Read(item.origin, line, 1);
    else if (key == "tags")
        for (size_t i = 1; i < line.Size(); ++i) Read(item.tags.emplace_back(), line, i);
    else if (key == "needs") item.required.push_back(Requirement(line));
    else if (key == "effect") item.effects.push_back(EffectOf(line));

    else if (key == "owned") item.startOwned = line.Number(1);
    else if (key == "limit") item.dVar3 = line.Number(1);
    else if (key == "cost") item.baseCost = Amount(line);
    else if (key == "growth") item.multiplier = float(line.Number(1));
    else if (key == "pricing") Read(item.costMode, line, 1);
    else if (key == "price_step") item.scienceStartSlot = line.Number(1);
    else if (key == "curated") item.isCurated = true;

    else if (key == "income") item.baseIncomeRate = Amount(line);
    else if (key == "brings") ReadRewards(item, line);
    else if (key == "cycle") item.dVar3 = line.Number(1);
    else if (key == "milestones") item.levels = Ints(line);
    else if (key == "awards") item.collectionAward = Ints(line);
    else if (key == "awards_from") item.scienceStartSlot = line.Number(1);

    else if (key == "position") item.position = {float(line.Number(1)), float(line.Number(2)), float(line.Number(3))};
    else if (key == "order") item.customSortOrder = float(line.Number(1));
    else if (key == "sprite") {
        // "sprite" and "sprite_index" each undo the other, so an item can replace the kind of
        // picture that "common" has set.
        item.spriteReference = ItemSpriteReference::Content(line.Word(1), line.Word(2));
        item.spriteIndex = -1;
    } else if (key == "sprite_index") {
        item.spriteReference = {};
        item.spriteIndex = line.Int(1);
    }

    else
        line.Report(fmt::format("an item has no field \"{}\"", key));
}

void ReadFields(ItemDefinition& item, const DataNode& node) {
    for (const DataNode& line : node.Children()) ReadField(item, line);
    // A picture without a name of its own has that of the item.
    const ItemSpriteReference& sprite = item.spriteReference;
    // Done after all lines are read, since the picture may be given on any of them. It uses the
    // id, which therefore has to be set before ReadFields is called.
    if (sprite.HasAnyValue() && !sprite.IsValid()) item.spriteReference = {sprite.AtlasResourcePath(), item.type};
}

ItemRows ReadFolder(const std::filesystem::path& path) {
    // A path that is no folder is read as a single file. Of a folder, only the .txt files directly
    // in it count. They are sorted because a directory iterator promises no order, and the order
    // of the rows must not depend on the file system.
    std::vector<std::filesystem::path> files{path};
    if (std::filesystem::is_directory(path)) {
        files.assign(std::filesystem::directory_iterator(path), {});
        std::erase_if(files, [](const auto& file) { return file.extension() != ".txt"; });
        std::ranges::sort(files);
    }
    ItemRows rows;
    for (const auto& file : files) std::ranges::move(ParseItemRows(DataFile::Load(file)), std::back_inserter(rows));
    return rows;
}

}   // namespace

ItemRows ParseItemRows(const DataFile& file) {
    ItemRows rows;
    ItemDefinition common;
    for (const DataNode& node : file) {
        if (node.Key() == "common") {
            // Starts from an empty definition, so a second "common" replaces the first instead of
            // adding to it. It applies to the items below it, up to the next "common".
            common = {};
            ReadFields(common, node);
        } else if (node.Key() == "item" && node.Size() == 2) {
            // The reference holds only until the next row is added, as the vector may then move
            // its elements.
            ItemDefinition& item = rows.emplace_back(common);
            item.type = node.Word(1);
            ReadFields(item, node);
        } else {
            node.Report("expected \"item\" and its id, or \"common\"");
        }
    }
    return rows;
}

const ItemRows& LoadedItemRows(const std::string& path) {
    // References to the elements of an unordered_map survive later insertions, so rows handed out
    // earlier stay valid. If reading throws, nothing is stored and the next call tries again.
    static std::unordered_map<std::string, ItemRows> loaded;
    auto found = loaded.find(path);
    if (found == loaded.end()) found = loaded.emplace(path, ReadFolder(engine::ContentFolder() / path)).first;
    return found->second;
}

}   // namespace game
