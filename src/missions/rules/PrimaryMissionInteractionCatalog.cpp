/*
 * Answers what a mission key means by finding its row in one constant table: how it is counted,
 * how it is captioned, which picture and colour it has, and where a press on it leads. A key that
 * has no row gets null, false, an empty answer or a plain default, so callers may ask about
 * ordinary items too. The generator counter at the end uses the same table. It keeps one list of
 * matching items for each row, in the order of the rows, and sums what is owned.
 */
#include "missions/rules/PrimaryMissionInteractionCatalog.h"

#include "chamber/rules/ChamberGlitches.h"
#include "core/GameScene.h"
#include "items/ItemLiterals.h"
#include "items/ItemMatchers.h"
#include "items/NamesOfEvents.h"
#include "missions/rules/Mission.h"
#include "text/LocalizedUiText.h"

namespace game {

namespace {

using Catalog = PrimaryMissionInteractionCatalog;
using enum Catalog::Kind;
using enum Catalog::Route;
using enum MetaTag;

// Named because MatchesMissionKey treats it apart: its row has no garden, so without that test it
// would count every primary generator.
constexpr std::string_view BASE_GENERATORS = "stat_primary_aggregate_generators_bought"_id;

// The rows fill the fields in the order of Definition, so a new field in the middle would shift
// them. A row that stops early takes the defaults: an event, no route, no garden, white, and its
// own key as the icon key. The last row names its fields because it changes only the icon key, far
// down the list.
constexpr Catalog::Definition DEFINITIONS[] = {
    {"stat_entropy_tap"_id, "Tap Entropy", "tap", "d_entropy"},
    {"stat_idea_tap"_id, "Tap Ideas", "tap", "effect_idea_mult"_id},
    {"stat_tap_count"_id, "Tap Count", "tap", " "},
    {"stat_time_flux_used"_id, "Use Time Flux", "use", "w_boost_time", Event, TimeFlux},
    {"stat_quantum_charge"_id, "Trigger Quantum Charge", "trigger", "w_quantum_charge", Event, Tree},
    {"stat_ascend"_id, "Reboot Simulation", "reboot", "mission_simulation_target", Event, Reboot},
    {"stat_nanobots_triggered"_id, "Trigger Nanobots", "trigger", "w_nanobots"},
    {"stat_total_entropy_bits_on_reboot"_id, "Collect Metabits", "collect", "w_metabit", DeltaSource, Nowhere,
     "stat_total_entropy_bits_on_reboot"_id},
    {"stat_total_idea_bits_on_reboot"_id, "Collect Knowledge", "collect", "d_ideabit", DeltaSource, Nowhere,
     "stat_total_idea_bits_on_reboot"_id},
    {"stat_metabit_converter_fills"_id, "Fill Metabit Converter", "fill", "a_entrobit_compiler"_id, DeltaSource,
     Nowhere, "stat_total_entropy_bit_fill_count"_id},
    {"stat_knowledge_converter_fills"_id, "Fill Knowledge Converter", "fill", "a_ideabit_compiler"_id, DeltaSource,
     Nowhere, "stat_total_idea_bit_fill_count"_id},
    {"stat_primary_generators_total"_id, "Collect Generators", "collect", "w_generators", LiveCount, Generator},
    {BASE_GENERATORS, "Collect Aggregate Generators", "collect", "mission_aggregate_generators", LiveCount, Generator},
    {"stat_primary_garden_generators_primordial"_id, "Collect Primordial Generators", "collect",
     "mission_primordial_generators", LiveCount, Generator, "", PRIMORDIAL_SOUP, 0x59B954},
    {"stat_primary_garden_generators_ocean"_id, "Collect Ocean Generators", "collect", "mission_ocean_generators",
     LiveCount, Generator, "", OCEAN_GARDEN, 0x24CFE8},
    {"stat_primary_garden_generators_land"_id, "Collect Land Generators", "collect", "mission_land_generators",
     LiveCount, Generator, "", LAND_GARDEN, 0xAFC356},
    {"stat_primary_garden_generators_ancient"_id, "Collect Ancient Generators", "collect", "mission_ancient_generators",
     LiveCount, Generator, "", CIV_GARDEN, 0xFF5B40},
    {"stat_primary_garden_generators_modern"_id, "Collect Modern Generators", "collect", "mission_modern_generators",
     LiveCount, Generator, "", MODERN_GARDEN, 0xFFFC7B},
    {"stat_primary_garden_generators_future"_id, "Collect Future Generators", "collect", "mission_future_generators",
     LiveCount, Generator, "", FUTURE_GARDEN, 0xE18CFF},
    {"stat_shooting_star_tapped"_id, "Tap Shooting Stars", "tap", NamesOfEvents::SHOOTING_STARS, Event, Earth},
    {.Key = "stat_logits_spent"_id,
     .Label = "Spend Logits",
     .Action = "spend",
     .TargetTerm = "w_logits",
     .IconKey = "stat_durire"_id},
};

bool IsOfKind(std::string_view key, Catalog::Kind kind) {
    const Catalog::Definition* definition = Catalog::Find(key);
    return definition && definition->kind == kind;
}

}   // namespace

std::span<const Catalog::Definition> Catalog::Definitions() { return DEFINITIONS; }

const Catalog::Definition* Catalog::Find(std::string_view key) {
    // Spares ordinary item ids the search through the table. It also means that a new row must
    // have a key with this prefix, or it is never found.
    if (!key.starts_with("stat_")) return nullptr;
    // The answer points into DEFINITIONS itself, not at a copy; Matches relies on that to work out
    // the row's index.
    const Definition* found = std::ranges::find(DEFINITIONS, key, &Definition::Key);
    return found == std::end(DEFINITIONS) ? nullptr : found;
}

bool Catalog::IsLiveCountKey(std::string_view key) { return IsOfKind(key, LiveCount); }
bool Catalog::IsDeltaSourceKey(std::string_view key) { return IsOfKind(key, DeltaSource); }

// All four conditions must hold. Outside the main simulation the same mission is treated as one on
// an ordinary item, even if its key is in the table.
bool Catalog::IsPrimaryInteractionMission(const Mission& mission) {
    return mission.type == Mission::MissionType::Collect && mission.treeType != Mission::TreeType::NONE &&
           GameScene::IsMainSim() && IsInteractionKey(mission.reqItemId.Id());
}

// A route alone isn't enough to allow navigation: "stat_ascend" has the route Reboot and is still
// suppressed. Only the time flux and the live counts get through, and so does a key that isn't in
// the table.
bool Catalog::ShouldSuppressNavigation(std::string_view key) {
    const Definition* definition = Find(key);
    return definition && definition->route != TimeFlux && definition->kind != LiveCount;
}

std::string_view Catalog::GetEditorLabel(std::string_view key) {
    const Definition* definition = Find(key);
    return definition ? definition->Label : key;
}

std::optional<std::string> Catalog::TryGetCaption(std::string_view key, bool hidden, bool forceNewline,
                                                  bool highlight) {
    const Definition* definition = Find(key);
    if (!definition) return {};
    // The single space in the table marks a row without a target, whose whole caption is the text
    // under its key. A hidden mission skips this, as that text would tell what to do.
    if (definition->TargetTerm == " " && !hidden) return LocalizedUiText::Get(key);   // taps on nothing in particular
    // Hiding covers only the target; the action is still passed on, so a hidden tap mission
    // remains recognisable as a tap.
    std::string target = hidden ? "???" : LocalizedUiText::Get(definition->TargetTerm);
    return LocalizedUiText::Mission(definition->Action, target, forceNewline, highlight);
}

std::optional<std::string> Catalog::TryGetShortLabel(const Mission& mission) {
    if (!IsPrimaryInteractionMission(mission)) return {};
    return TryGetCaption(mission.reqItemId.Id(), mission.hidden, false, false);
}

const engine::Sprite* Catalog::TryGetIcon(std::string_view key) {
    const Definition* definition = Find(key);
    // IconKey is the key itself unless the row sets another, so the statistic's own item normally
    // gives the picture. Having no such item is allowed and ends in null.
    const ItemInfo* item = definition ? ItemInfo::FindItemOrNull(definition->IconKey) : nullptr;
    return item ? item->icon() : nullptr;
}

engine::Color Catalog::GetIconColor(std::string_view key) {
    const Definition* definition = Find(key);
    return engine::Color::Hex(definition ? definition->color : 0xffffff);
}

// The catalogue goes first, so a statistic's row can replace its item's picture. A glitch with
// nothing behind it comes back as the error item, and then keeps its own icon.
const engine::Sprite* Catalog::IconOf(const ItemInfo& item) {
    if (const engine::Sprite* icon = TryGetIcon(item.type)) return icon;
    if (item.category != CategoryType::GLITCH) return item.icon();
    const ItemInfo& behind = ChamberGlitches::GetItemFromGlitchID(item.type);
    return (behind.IsErrorItem() ? item : behind).icon();
}

// --- Generators

bool PrimaryMissionGeneratorCounter::IsPrimaryGenerator(const ItemInfo& item) {
    if (item.origin != SimulationOrigin::MainSimulation || item.nodeType == NodeType::PROGRESS_BAR) return false;
    // The manager is shut out only among the plain upgrades; in UPGRADE_TECH the progress bar is
    // the one node type that doesn't count.
    return item.category == CategoryType::UPGRADE_TECH ||
           (item.category == CategoryType::UPGRADE && item.nodeType != NodeType::MANAGER);
}

bool PrimaryMissionGeneratorCounter::MatchesMissionKey(const ItemInfo& item, std::string_view key) {
    if (!IsPrimaryGenerator(item) || !Catalog::IsLiveCountKey(key)) return false;
    if (key == BASE_GENERATORS) return item.nodeType == NodeType::BASE;
    // Find can't be null here, since IsLiveCountKey has already found the row. A row without a
    // garden, such as "stat_primary_generators_total", takes every primary generator.
    const std::optional<MetaTag>& garden = Catalog::Find(key)->garden;
    return !garden || item.ContainsMetaTag(*garden);
}

std::span<ItemInfo* const> PrimaryMissionGeneratorCounter::Matches(std::string_view key) {
    static const std::vector<ItemInfoMatcher> lists = [] {
        std::vector<ItemInfoMatcher> all;
        // Each row gets a matcher, even those that aren't live counts and match nothing, so that
        // list and row share an index. The captured reference stays valid because DEFINITIONS
        // lives as long as the program.
        for (const Catalog::Definition& each : DEFINITIONS)
            all.emplace_back([&each](const ItemInfo& item) { return MatchesMissionKey(item, each.Key); });
        return all;
    }();
    const Catalog::Definition* definition = Catalog::Find(key);
    if (!definition) return {};
    return lists[size_t(definition - DEFINITIONS)].Matches();
}

double PrimaryMissionGeneratorCounter::CountForMissionKey(std::string_view key) {
    double count = 0;
    // An item with a negative amount counts as none instead of lowering the sum: 4, -1 and 2 owned
    // make 6.
    for (const ItemInfo* generator : Matches(key)) count += std::max(generator->owned(), 0.0);
    return count;
}

}   // namespace game
