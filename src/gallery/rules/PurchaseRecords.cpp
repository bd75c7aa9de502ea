/*
 * Records the state of the economy when an item is bought and turns the records into rows for
 * spreadsheets. EventTuningTracker::OnItemBought builds a record, whose constructor reads the
 * calculator at that moment, sends the virtual player's first purchase of a key to the reporter,
 * and keeps the record in `events`. The exports walk `events` in order of purchase and write a
 * dated CSV file. The key chosen at purchase decides what counts as a first purchase and as a
 * milestone.
 */
#include "gallery/rules/PurchaseRecords.h"

#include "core/Constants.h"
#include "core/CsvWriter.h"
#include "core/GameScene.h"
#include "economy/Calculator.h"
#include "economy/UpgradeStatsManager.h"
#include "engine/system/Files.h"
#include "items/ItemInfo.h"
#include "nanobots/rules/AssistantGroup.h"
#include "text/DateDisplay.h"
#include "tuning/rules/live/FullAutoRun.h"
#include "tuning/rules/live/SheetReporter.h"

using namespace engine;

namespace game {

namespace {

// Matches the whole number as text, so "a_speed_14" passes while "a_speed_15", "a_speed_01" and
// the bare prefix don't.
bool IsSpeedUpgrade(std::string_view id) {
    constexpr std::string_view PREFIX = "a_speed_";
    for (int number = 1; id.starts_with(PREFIX) && number <= 14; ++number)
        if (id.substr(PREFIX.size()) == std::to_string(number)) return true;
    return false;
}

// These items are bought once in a game, so their keys don't tell in which run.
bool IsBoughtOnce(std::string_view id) {
    // Names without their "glitch_" prefix, which is cut off before the lookup: "glitch_bird" is
    // found as "bird".
    static const std::set<std::string_view> GLITCHES = {"parthenon", "martian_city", "marsupials", "human_expedition",
                                                        "cetaceans", "posthuman",    "catalhoyuk", "lizard",
                                                        "galliform", "glires",       "stonehenge", "martian_settlement",
                                                        "bird",      "tetrapod",     "neoaves",    "croc",
                                                        "android",   "monotremes",   "ideas",      "paleognathae",
                                                        "mars_1",    "ungulates",    "feliformes", "martian_factory",
                                                        "ziggurat",  "anseriform",   "turtle",     "snake",
                                                        "caniformes"};
    constexpr std::string_view GLITCH = "glitch_";
    return IsSpeedUpgrade(id) || id == "a_ascension" ||
           (id.starts_with(GLITCH) && GLITCHES.contains(id.substr(GLITCH.size())));
}

// Compares the whole key, run prefix included: "tech_ai" counts, "2_tech_ai" doesn't. Speed
// upgrades count in every run because OnItemBought leaves their keys without a prefix.
bool IsMilestone(std::string_view key) {
    constexpr std::array<std::string_view, 5> OTHERS = {"m_terraform_complete", "tech_ai", "item_primate", "item_earth",
                                                        "tech_abstract_thinking"};
    return IsSpeedUpgrade(key) || std::ranges::count(OTHERS, key) > 0;
}

// The columns must keep the number and order of PurchaseEvent::Cells, twelve in both; only the
// title of the time varies.
std::string HeadersOfPurchases(std::string_view elapsed) {
    return CsvWriter()
        .Row("Step", elapsed, "Total Income Per Sec", "Bank", "Boost", "Badge Boost", "Item Info Key", "Item Count",
             "Item Production", "Item Cost", "Metabit Eraned", "Production Boost")
        .Text();
}

std::filesystem::path Export(std::string_view table, std::string_view name) {
    LogInfo("EXPORTING PURCHASE TIMES");
    // The time follows `name` directly, so a caller that wants a separator has to end the name
    // with one.
    std::filesystem::path file = CsvWriter::InDataFolder(
        fmt::format("{}{}.csv", name, DateDisplay::Write(clocks().Local(), "yyyy-MM-dd_HH-mm-ss", "en")));
    if (WriteFile(file, table)) LogInfo("Exported purchase times to:{}", file.string());
    return file;
}

}   // namespace

// --- Records

BasePurchaseEvent::BasePurchaseEvent(std::string itemKey, const ItemInfo& item)
    : time(FullAutoRun::RunAge()),
      itemKey(std::move(itemKey)),
      itemCount(item.OwnedInt()),
      itemProduction(item.incomeRate()),
      cost(item.cost()),
      income(Calculator::IncomePerSecond()),
      bankAmount(Calculator::bank()),
      boostAmount(Constants::BOOST_PRODUCTION),
      badgeBoost(Calculator::CalculateBadgeBonus()),
      productionBoost(upgradeStats().Number(Stat::SimulationSpeed) * Calculator::CalPrestigeBonus().ToDouble() *
                      Calculator::DinoMultiplier() * Calculator::BeyondMultiplier() * badgeBoost) {}

MainPurchaseEvent::MainPurchaseEvent(const ItemInfo& item, bool firstPurchase)
    : BasePurchaseEvent(item.type, item),
      prestigeNum(Calculator::GetMainSimPrestigeCount()),
      firstPurchase(firstPurchase) {}

std::string MainPurchaseEvent::PrintRow(int step) const {
    CsvWriter row;
    // Amounts are split into single components, one column each. That makes 17 columns, which
    // don't fit HeadersOfPurchases.
    row.Row(step + 1, prestigeNum, time, boostAmount, income.a, income.b, bankAmount.a, bankAmount.b, bankAmount.d,
            bankAmount.g, productionBoost, itemKey, itemCount, itemProduction.a, itemProduction.b, cost.a, cost.b);
    return std::string(Trim(row.Text()));
}

EventPurchaseEvent::EventPurchaseEvent(const ItemInfo& item) : BasePurchaseEvent(item.type, item) {}

std::string EventPurchaseEvent::PrintRow(int step) const {
    return CsvWriter()
        .Row(step + 1, time, income.a, bankAmount.a, bankAmount.b, bankAmount.e, bankAmount.f, boostAmount, badgeBoost,
             itemKey, itemCount, itemProduction.a, cost.a)
        .Text();
}

// --- The tracker

EventTuningTracker::PurchaseEvent::PurchaseEvent(std::string itemKey, const ItemInfo& item)
    : BasePurchaseEvent(std::move(itemKey), item), metabitEarned(Calculator::HowMuchPrestige().ToDouble()) {}

std::vector<std::string> EventTuningTracker::PurchaseEvent::Cells(int index, const std::string& elapsed) const {
    return CsvWriter::Cells(index + 1, elapsed, income.a, bankAmount.a, boostAmount, badgeBoost, itemKey, itemCount,
                            itemProduction.a, cost.a, metabitEarned, productionBoost);
}

std::string EventTuningTracker::PurchaseEvent::PrintRow(int index) const {
    return CsvWriter().RowOf(AddRowToQueue(index)).Text();
}

std::string EventTuningTracker::PurchaseEvent::PrintRowMeta(int index) const {
    // 86400 seconds make a day, so 129600 becomes "1.50". Other purchases give an empty text, not
    // an empty line.
    return IsMilestone(itemKey) ? CsvWriter().RowOf(Cells(index, fmt::format("{:.2f}", time / 86400))).Text() : "";
}

// Forgets the keys along with the numbering, so the next purchase of an item counts as a first one
// again.
void EventTuningTracker::ResetPurchase() {
    LogError("RESET SHEET");
    sendIndex = 0;
    events.clear();
}

void EventTuningTracker::OnItemBought(const ItemInfo& item) {
    if (GameScene::IsEventScene()) events.emplace_back(item.type, item);
    if (!GameScene::IsMainSim() || item.IsErrorItem()) return;
    int run = Calculator::GetMainSimPrestigeCount();
    // The run in the key lets an item be first once in each run: in run 3 "item_earth" becomes
    // "3_item_earth". Items bought once keep the plain type in every run.
    PurchaseEvent event(run < 1 || IsBoughtOnce(item.type) ? item.type : fmt::format("{}_{}", run, item.type), item);
    // This must come before the push_back below, or the record would find itself in `events` and
    // never be a first one.
    if (AssistantGroup::IsVirtualPlayerOn() &&
        std::ranges::count(events, event.itemKey, &PurchaseEvent::itemKey) == 0) {
        // The number is advanced inside this log call, with or without a reporter, so removing the
        // call would stop the numbering.
        LogInfo("FIRST: {}  {}", ++sendIndex, event.itemKey);
        if (reporter) reporter->AddToQueue(event.AddRowToQueue(sendIndex));
    }
    events.push_back(std::move(event));
}

std::filesystem::path EventTuningTracker::PrintPurchaseData() const {
    std::string table = HeadersOfPurchases("Elapsed (sec)");
    for (int index = 0; const PurchaseEvent& event : events) table += event.PrintRow(index++);
    return Export(table, "purchases");
}

std::filesystem::path EventTuningTracker::PrintPurchaseDataMeta() const {
    std::string table = HeadersOfPurchases("Elapsed (days)");
    // The index advances for skipped records too, so the step tells a milestone's place among all
    // purchases.
    for (int index = 0; const PurchaseEvent& event : events) table += event.PrintRowMeta(index++);
    return Export(table, fmt::format("purchases_reboot_{}_", Calculator::GetMainSimPrestigeCount()));
}

}   // namespace game

// --- Items of an event

namespace Dunmore::Scripts {

using game::FullAutoRun, game::ItemInfo;

PurchaseEvent::PurchaseEvent(const std::vector<std::string>& eventKeys)
    : time(FullAutoRun::RunAge()), itemCounts(std::make_shared<std::map<std::string, int>>()) {
    for (const std::string& key : eventKeys) (*itemCounts)[key] = 0;
}

PurchaseEvent::PurchaseEvent(const PurchaseEvent& before, const std::map<std::string, int>& changed)
    : time(FullAutoRun::RunAge()), itemCounts(before.itemCounts) {
    // Writes into the map shared with `before`, so earlier records show the new counts too; only
    // `time` belongs to a single record.
    for (const auto& [key, count] : changed) (*itemCounts)[key] = count;
}

void RuntimeTuningLog::OnFrame() {
    if (ItemInfo::items().IsEmpty()) return;
    for (const auto& [id, item] : ItemInfo::items())
        if (id.find(eventName) != id.npos) eventKeys.push_back(id);
    // Ends the search after one pass, even if nothing matched. `eventKeys` isn't cleared, so
    // another pass would add the same ids again.
    SetEnabled(false);
}

}   // namespace Dunmore::Scripts
