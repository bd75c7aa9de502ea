/*
 * Reads the achievements table into rows and decides when an effect of a row applies. A block
 * names a simulation and a note time, which the rows in it inherit; a line in the block then gives
 * a key, what it asks for and its details. A line with several amounts becomes several rows.
 * Conditions with no form in the table are looked up by name in RULES and kept as function
 * pointers.
 */
#include "items/AchievementTable.h"

#include "core/FirstRunVariant.h"
#include "core/GameScene.h"
#include "economy/Calculator.h"
#include "engine/base/EnumNames.h"
#include "engine/system/ContentFolder.h"
#include "engine/system/DataFile.h"
#include "items/SharkProgression.h"
#include "text/Localization.h"

using namespace engine;

namespace game {

namespace {

bool Owns(const ItemInfo* item) { return item && item->OwnsAnyAmountOf(); }

// The requirements that the table has no form for.
const std::map<std::string, bool (*)(), std::less<>> RULES = {
    {"entropy", [] { return Calculator::bank().a >= 8; }},
    {"explored",
     [] { return GameScene::IsMainSim() ? Owns("item_exploration_hub"_item.OrNull()) : GameScene::IsEventScene(); }},
    {"cell",
     [] {
         const ItemInCode& cell = useFTUERadical_1 ? "item_eukayoitc_cell"_item : "item_prokaryotic_cell"_item;
         // A prestige of the main simulation is enough, even if the cell is not owned now.
         return Calculator::HasPrestigedMainSim() || Owns(cell.OrNull());
     }},
    {"sharks", [] { return "item_shark"_item.OrNull() && SharkProgression::OwnsAllSharks(); }},
};

void ReadEffect(const DataNode& line, AchievementRow& row) {
    using When = AchievementEffect::When;
    When when = line.Key() == "firstrun"         ? When::FirstRun
                : line.Key() == "firstrun-usual" ? When::UsualFirstRun
                                                 : When::Always;
    // A condition in front shifts the words by one: without it the kind is word 0 and the name
    // word 1, with firstrun they are words 1 and 2.
    size_t first = when == When::Always ? 0 : 1;
    auto kind = line.Member<AchievementEffect::Kind>(first);
    if (!kind) return;
    AchievementEffect effect{
        .kind = *kind, .when = when, .name = line.Word(first + 1), .picture = line.Word(first + 2)};
    if (const DataNode* after = line.Find("after")) effect.delay = Duration::Seconds(after->Number(1));
    if (const DataNode* language = line.Find("not_in")) effect.notInLanguage = language->Word(1);
    row.effects.push_back(std::move(effect));
}

void ReadMark(const DataNode& line, AchievementRow& row) {
    for (size_t i = 1; line.Has(i); ++i) {
        if (line.Word(i) == "dropped") row.dropsMark = true;
        else if (line.Word(i) == "guarded") row.guardsMark = true;
        else if (line.Word(i) == "latched") row.latches = true;
        else line.Report("a mark is dropped, guarded or latched");
    }
}

// A detail that is not named, mark or in is read as an effect.
void ReadDetails(const DataNode& line, AchievementRow& row) {
    for (const DataNode& detail : line.Children()) {
        if (detail.Key() == "named") row.keyItem = detail.Word(1);
        else if (detail.Key() == "mark") ReadMark(detail, row);
        else if (detail.Key() != "in") ReadEffect(detail, row);
        else if (auto simulation = detail.Member<SimulationOrigin>(1)) row.onlyIn = *simulation;
    }
}

void AddRow(const DataNode& line, const AchievementRow& row, AchievementRows& rows) {
    if (rows.Has(row.key)) line.Report(fmt::format("Achievement Key already used: {}", row.key));
    rows.Set(row.key, row);
}

// Turns a line into one row per amount: three amounts under the key ach_x give ach_x_1, ach_x_2
// and ach_x_3, while a single amount keeps the plain key. Without an amount nothing is added.
void AddTiers(const DataNode& line, AchievementRow row, AchievementRows& rows) {
    constexpr size_t FIRST_AMOUNT = 3;
    row.items = {line.Word(2)};
    if (!line.Has(FIRST_AMOUNT)) line.Report("it must say how many it asks for");
    for (size_t i = FIRST_AMOUNT; line.Has(i); ++i) {
        if (line.Has(FIRST_AMOUNT + 1)) row.key = fmt::format("{}_{}", line.Key(), i - FIRST_AMOUNT + 1);
        row.amount = line.Int(i);
        AddRow(line, row, rows);
        // Only the first tier keeps the item that lock texts name; effects and marks go to each
        // tier.
        row.keyItem.clear();
    }
}

void ReadRow(const DataNode& line, AchievementRow row, AchievementRows& rows) {
    using enum AchievementRow::Asks;
    auto asks = line.Member<AchievementRow::Asks>(1);
    if (!asks) return;
    row.key = line.Key();
    row.asks = *asks;
    // Has to come before AddTiers(), which copies the finished details into each tier.
    ReadDetails(line, row);
    if (row.asks == Owned || row.asks == Rank) return AddTiers(line, std::move(row), rows);
    if (row.asks == Rule) {
        auto rule = RULES.find(line.Word(2));
        if (rule == RULES.end()) return line.Report("the code has no such rule");
        row.rule = rule->second;
    } else if (row.asks != Marked && row.asks != Never) {
        if (!line.Has(2)) return line.Report("it must name an item");
        for (size_t i = 2; line.Has(i); ++i) row.items.push_back(line.Word(i));
    }
    AddRow(line, row, rows);
}

}   // namespace

bool AchievementEffect::AppliesNow() const {
    // Both first-run conditions end with the first prestige of the main simulation.
    if (when != When::Always && Calculator::HasPrestigedMainSim()) return false;
    if (when == When::UsualFirstRun && useFTUERadical_1) return false;
    return notInLanguage.empty() || notInLanguage != localization().Code();
}

AchievementRows ReadAchievementRows(const DataFile& file) {
    AchievementRows rows;
    for (const DataNode& run : file) {
        // Invalid stands for every simulation here. A block whose simulation or note time cannot
        // be read is skipped whole.
        auto list = run.Key() == "all" ? SimulationOrigin::Invalid : run.Member<SimulationOrigin>(0);
        auto note = run.Member<AchievementRow::NoteTime>(1);
        if (!list || !note) continue;
        for (const DataNode& line : run.Children()) ReadRow(line, {.key = "", .list = *list, .note = *note}, rows);
    }
    return rows;
}

const AchievementRows& AchievementTable() {
    // Achievement keeps references to these rows, so they have to live as long as the program and
    // must not be moved.
    static const AchievementRows rows =
        ReadAchievementRows(DataFile::Load(ContentFolder() / "tables/achievements.txt"));
    return rows;
}

}   // namespace game
