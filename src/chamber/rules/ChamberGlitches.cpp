/*
 * Ties each glitch of the chamber to its item and statistic through one constant table, and tells
 * which glitches count at the present stage of the game. Lookups in either direction scan that
 * table and fall back on the error item. Separate order lists give the numbers for the player, so
 * a glitch's row and its number are different things. The counting functions build on one another:
 * membership depends on the scene and the breach, the completed nodes on membership and mission
 * state, and the percentage on both count and size. Nothing is cached here.
 */
#include "chamber/rules/ChamberGlitches.h"

#include "chamber/rules/FutureBreach.h"
#include "core/GameScene.h"
#include "economy/Calculator.h"
#include "items/ItemInfo.h"
#include "items/ItemLiterals.h"
#include "missions/rules/PrimaryMissionController.h"

namespace game {

namespace {

using Row = ChamberGlitches::GlitchRow;

// A search takes the first match, so a glitch or item id must stand in one row only. The position
// matters too: glitchDict cuts the singularity's rows off the end, so a new ordinary glitch goes
// before them. A new row also needs an entry in GLITCH_ORDER, or its number is 0, and a mapping in
// ChamberProgress.cpp, or its state stays Inactive.
constexpr Row GLITCHES[] = {
    {"glitch_fish"_id, "item_fish"_id, ""},
    {"glitch_glires"_id, "item_glires"_id, "stat_glires"_id},
    {"glitch_human"_id, "item_humen"_id, ""},
    {"glitch_ideas"_id, "item_brain_50"_id, "stat_first_idea"_id},
    {"glitch_middle_age"_id, "tech_economy"_id, ""},
    {"glitch_ungulates"_id, "item_ungulates"_id, "stat_ungulates"_id},
    {"glitch_industrial_rev"_id, "tech_mass_production"_id, ""},
    {"glitch_emergent_technoligy"_id, "tech_emergent_technoligy"_id, ""},
    {"glitch_turtle"_id, "item_turtles"_id, "stat_turtle"_id},
    {"glitch_croc"_id, "item_crocodillians"_id, "stat_croc"_id},
    {"glitch_lizard"_id, "item_lizards"_id, "stat_lizard"_id},
    {"glitch_marsupials"_id, "item_marsupials"_id, "stat_marsupial"_id},
    {"glitch_snake"_id, "item_snakes"_id, "stat_snake"_id},
    {"glitch_caniformes"_id, "item_caniformes"_id, "stat_caniformes"_id},
    {"glitch_stonehenge"_id, "tech_stonehenge"_id, "stat_stonehenge"_id},
    {"glitch_bird"_id, "item_modern_birds"_id, "stat_modern_bird"_id},
    {"glitch_galliform"_id, "item_galliformes"_id, "stat_galliformes"_id},
    {"glitch_anseriform"_id, "item_anseriformes"_id, "stat_anseriformes"_id},
    {"glitch_cetaceans"_id, "item_cetaceans"_id, "stat_cetaceans"_id},
    {"glitch_catalhoyuk"_id, "tech_catalhoyuk"_id, "stat_catahoyuk"_id},
    {"glitch_paleognathae"_id, "item_paleognathae"_id, "stat_paleognathae"_id},
    {"glitch_ziggurat"_id, "tech_ziggurat"_id, "stat_ziggurat"_id},
    {"glitch_monotremes"_id, "item_monotremes"_id, "stat_monotreme"_id},
    {"glitch_parthenon"_id, "tech_parthenon"_id, "stat_parthenon"_id},
    {"glitch_neoaves"_id, "item_neoaves"_id, "stat_neoaves"_id},
    {"glitch_feliformes"_id, "item_feliformes"_id, "stat_feliformes"_id},
    {"glitch_rapa_nui"_id, "tech_rapa_nui"_id, "stat_rapa_nui"_id},
    {"glitch_machu_picchu"_id, "tech_machu_picchu"_id, "stat_machu_picchu"_id},
    {"glitch_amphibians"_id, "item_amphibians"_id, "stat_amphibians"_id},
    {"glitch_uraniborg"_id, "tech_uraniborg"_id, "stat_uraniborg"_id},
    {"glitch_mollusc"_id, "item_mollusc"_id, "stat_mollusc"_id},
    {"glitch_eiffel"_id, "tech_eiffel"_id, "stat_eiffel"_id},
    {"glitch_crustaceans"_id, "item_crustaceans"_id, "stat_crustaceans"_id},
    // The rows of the singularity, whose nodes float loose.
    {"glitch_superheavy"_id, "k_reusable_rocket"_id, ""},
    {"glitch_augemented_human"_id, "k_augmented_human"_id, ""},
    {"glitch_lunar_base"_id, "k_lunar_base"_id, ""},
    {"glitch_artificial_intelligence"_id, "k_artificial_intelligence"_id, ""},
    {"glitch_earth_optimization"_id, "k_earth_optimization"_id, ""},
};
// Must equal the number of singularity rows at the end of the table. With 38 rows and 5 loose
// ones, glitchDict holds rows 0 to 32 and looseGlitchDict rows 33 to 37. A wrong count would move
// a glitch from one group to the other.
constexpr size_t LOOSE = 5;

// The same eight glitches as the first eight rows of the table, but in another order, which is
// tied to the corners of the cube. Sorting this list would move nodes to other corners. Its length
// is also the size of the chamber before the breach.
constexpr std::string_view FIRST_CRASH[] = {
    "glitch_fish"_id,  "glitch_glires"_id,    "glitch_middle_age"_id,          "glitch_ideas"_id,
    "glitch_human"_id, "glitch_ungulates"_id, "glitch_emergent_technoligy"_id, "glitch_industrial_rev"_id};

// The position here plus one is the number that GetGlitchIndex gives. The singularity's glitches
// are mixed in with the others, unlike in the table: glitch_superheavy is number 24 but lies in
// row 33, and glitch_parthenon is number 25 but lies in row 23. An inserted entry raises the
// numbers of those after it.
constexpr std::string_view GLITCH_ORDER[] = {"glitch_fish"_id,
                                             "glitch_glires"_id,
                                             "glitch_human"_id,
                                             "glitch_ideas"_id,
                                             "glitch_middle_age"_id,
                                             "glitch_ungulates"_id,
                                             "glitch_industrial_rev"_id,
                                             "glitch_emergent_technoligy"_id,
                                             "glitch_turtle"_id,
                                             "glitch_croc"_id,
                                             "glitch_lizard"_id,
                                             "glitch_marsupials"_id,
                                             "glitch_snake"_id,
                                             "glitch_caniformes"_id,
                                             "glitch_stonehenge"_id,
                                             "glitch_bird"_id,
                                             "glitch_galliform"_id,
                                             "glitch_anseriform"_id,
                                             "glitch_cetaceans"_id,
                                             "glitch_catalhoyuk"_id,
                                             "glitch_paleognathae"_id,
                                             "glitch_ziggurat"_id,
                                             "glitch_monotremes"_id,
                                             "glitch_superheavy"_id,
                                             "glitch_parthenon"_id,
                                             "glitch_neoaves"_id,
                                             "glitch_feliformes"_id,
                                             "glitch_rapa_nui"_id,
                                             "glitch_machu_picchu"_id,
                                             "glitch_amphibians"_id,
                                             "glitch_artificial_intelligence"_id,
                                             "glitch_uraniborg"_id,
                                             "glitch_mollusc"_id,
                                             "glitch_eiffel"_id,
                                             "glitch_crustaceans"_id,
                                             "glitch_lunar_base"_id,
                                             "glitch_augemented_human"_id,
                                             "glitch_earth_optimization"_id};

// Numbers chapters by item id, not by glitch id. The list is shorter than that of the glitches,
// since items such as item_turtles have no chapter number, and it holds item_the_future as number
// 8, which no glitch row has.
constexpr std::string_view CHAPTER_ORDER[] = {"item_fish"_id,
                                              "item_humen"_id,
                                              "item_brain_50"_id,
                                              "tech_economy"_id,
                                              "item_ungulates"_id,
                                              "tech_mass_production"_id,
                                              "tech_emergent_technoligy"_id,
                                              "item_the_future"_id,
                                              "item_marsupials"_id,
                                              "item_caniformes"_id,
                                              "tech_stonehenge"_id,
                                              "item_cetaceans"_id,
                                              "tech_catalhoyuk"_id,
                                              "tech_ziggurat"_id,
                                              "item_monotremes"_id,
                                              "k_reusable_rocket"_id,
                                              "tech_parthenon"_id,
                                              "item_feliformes"_id,
                                              "tech_rapa_nui"_id,
                                              "tech_machu_picchu"_id,
                                              "item_amphibians"_id,
                                              "k_artificial_intelligence"_id,
                                              "tech_uraniborg"_id,
                                              "item_mollusc"_id,
                                              "tech_eiffel"_id,
                                              "item_crustaceans"_id,
                                              "k_lunar_base"_id,
                                              "k_augmented_human"_id,
                                              "k_earth_optimization"_id};

// The two member pointers choose the column to search and the column to return, so one function
// serves all three public lookups. An id that is not found must not reach row->*to, because the
// end of the table is not a row.
ItemInfo& LookUp(std::string_view id, std::string_view Row::* from, std::string_view Row::* to) {
    const Row* row = std::ranges::find(GLITCHES, id, from);
    return ItemInfo::FindItem(row == std::end(GLITCHES) ? "item_error"_id : row->*to);
}

// Counts from 1 so that 0 is free to mean absent, which lets callers use the result as a
// membership test with > 0.
int NumberIn(std::span<const std::string_view> order, std::string_view id) {
    auto found = std::ranges::find(order, id);
    return found == order.end() ? 0 : int(found - order.begin()) + 1;
}

}   // namespace

std::span<const Row> ChamberGlitches::glitchDict() { return std::span(GLITCHES).first(std::size(GLITCHES) - LOOSE); }
std::span<const Row> ChamberGlitches::looseGlitchDict() { return std::span(GLITCHES).last(LOOSE); }
std::span<const std::string_view> ChamberGlitches::FirstCrashNodeIds() { return FIRST_CRASH; }

// Includes the loose rows, and copies the ids into strings that the caller owns.
std::vector<std::string> ChamberGlitches::CompleteGlitchList() {
    std::vector<std::string> ids;
    for (const Row& row : GLITCHES) ids.emplace_back(row.glitch);
    return ids;
}

ItemInfo& ChamberGlitches::GetItemFromGlitchID(std::string_view glitchID) {
    return LookUp(glitchID, &Row::glitch, &Row::item);
}

ItemInfo& ChamberGlitches::GetGlitchFromItemID(std::string_view itemID) {
    return LookUp(itemID, &Row::item, &Row::glitch);
}

ItemInfo& ChamberGlitches::GetGlitchFromFactoryStatID(std::string_view statID) {
    return LookUp(statID, &Row::factoryStat, &Row::glitch);
}

// Searches only glitchDict, so a glitch of the singularity gives -1 just like an unknown id. The
// result counts from 0 and is not the player's number: glitch_fish is 0 here and 1 in
// GetGlitchIndex.
int ChamberGlitches::FindGlitchIndex(std::string_view key) {
    std::span<const Row> rows = glitchDict();
    auto found = std::ranges::find(rows, key, &Row::glitch);
    return found == rows.end() ? -1 : int(found - rows.begin());
}

int ChamberGlitches::GetGlitchIndex(std::string_view glitch) { return NumberIn(GLITCH_ORDER, glitch); }
int ChamberGlitches::GetChapterIndex(std::string_view item) { return NumberIn(CHAPTER_ORDER, item); }

bool ChamberGlitches::IsCurrentTerminusChamberGlitch(std::string_view glitchID) {
    if (!GameScene::IsMainSim()) return false;
    // The whole table counts after the breach, loose rows included. So glitch_turtle, which is not
    // in FIRST_CRASH, changes from false to true at that moment.
    if (FutureBreach::IsPostFutureBreach()) return std::ranges::count(GLITCHES, glitchID, &Row::glitch) > 0;
    return NumberIn(FIRST_CRASH, glitchID) > 0;
}

// Has to follow the same cases as IsCurrentTerminusChamberGlitch, because the percentage divides a
// count made with that function by this size: 8 before the breach and 38 after it.
int ChamberGlitches::GetGlitchDictSize() {
    if (!GameScene::IsMainSim()) return -1;
    return int(FutureBreach::IsPostFutureBreach() ? std::size(GLITCHES) : std::size(FIRST_CRASH));
}

int ChamberGlitches::GetCompletedTerminusNodes() {
    const PrimaryMissionController* missions = primaryMissions();
    if (!missions) return 0;
    // Finished missions alone are not enough: the glitch must also belong to the chamber now, and
    // its own item must report the chapter as past. Outside the main simulation the first test
    // rejects each row, so the count is 0.
    return int(std::ranges::count_if(GLITCHES, [&](const Row& row) {
        return IsCurrentTerminusChamberGlitch(row.glitch) && ItemInfo::FindItem(row.glitch).IsChapterPast() &&
               missions->Terminus().GetState(row.glitch) == TerminusNodeState::Complete;
    }));
}

bool ChamberGlitches::IsChamberOpen() {
    // The controller is tested first because the last condition calls through it.
    return primaryMissions() && !Calculator::isAscending && "a_ascension"_item->OwnsAnyAmountOf() &&
           primaryMissions()->IsChapterPast("item_fish");
}

double ChamberGlitches::GetTerminusCompletionProgress() {
    // The factor 100.0 makes this a division of doubles: 2 of 8 nodes give 25, and 19 of 38 give
    // 50. Outside the main simulation the size is -1 but the count is 0, so the result is still
    // zero.
    return 100.0 * GetCompletedTerminusNodes() / GetGlitchDictSize();
}

}   // namespace game
