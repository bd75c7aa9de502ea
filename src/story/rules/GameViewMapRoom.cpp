#include "story/rules/GameViewMapRoom.h"

#include "core/GameScene.h"
#include "items/ItemInfo.h"
#include "missions/rules/PrimaryMissionController.h"
#include "story/rules/FutureBreach.h"

namespace game {

namespace {

using Row = GameViewMapRoom::GlitchRow;

constexpr Row GLITCHES[] = {
    {"glitch_fish", "item_fish", ""},
    {"glitch_glires", "item_glires", "stat_glires"},
    {"glitch_human", "item_humen", ""},
    {"glitch_ideas", "item_brain_50", "stat_first_idea"},
    {"glitch_middle_age", "tech_economy", ""},
    {"glitch_ungulates", "item_ungulates", "stat_ungulates"},
    {"glitch_industrial_rev", "tech_mass_production", ""},
    {"glitch_emergent_technoligy", "tech_emergent_technoligy", ""},
    {"glitch_turtle", "item_turtles", "stat_turtle"},
    {"glitch_croc", "item_crocodillians", "stat_croc"},
    {"glitch_lizard", "item_lizards", "stat_lizard"},
    {"glitch_marsupials", "item_marsupials", "stat_marsupial"},
    {"glitch_snake", "item_snakes", "stat_snake"},
    {"glitch_caniformes", "item_caniformes", "stat_caniformes"},
    {"glitch_stonehenge", "tech_stonehenge", "stat_stonehenge"},
    {"glitch_bird", "item_modern_birds", "stat_modern_bird"},
    {"glitch_galliform", "item_galliformes", "stat_galliformes"},
    {"glitch_anseriform", "item_anseriformes", "stat_anseriformes"},
    {"glitch_cetaceans", "item_cetaceans", "stat_cetaceans"},
    {"glitch_catalhoyuk", "tech_catalhoyuk", "stat_catahoyuk"},
    {"glitch_paleognathae", "item_paleognathae", "stat_paleognathae"},
    {"glitch_ziggurat", "tech_ziggurat", "stat_ziggurat"},
    {"glitch_monotremes", "item_monotremes", "stat_monotreme"},
    {"glitch_parthenon", "tech_parthenon", "stat_parthenon"},
    {"glitch_neoaves", "item_neoaves", "stat_neoaves"},
    {"glitch_feliformes", "item_feliformes", "stat_feliformes"},
    {"glitch_rapa_nui", "tech_rapa_nui", "stat_rapa_nui"},
    {"glitch_machu_picchu", "tech_machu_picchu", "stat_machu_picchu"},
    {"glitch_amphibians", "item_amphibians", "stat_amphibians"},
    {"glitch_uraniborg", "tech_uraniborg", "stat_uraniborg"},
    {"glitch_mollusc", "item_mollusc", "stat_mollusc"},
    {"glitch_eiffel", "tech_eiffel", "stat_eiffel"},
    {"glitch_crustaceans", "item_crustaceans", "stat_crustaceans"},
    // The loose ones.
    {"glitch_superheavy", "k_reusable_rocket", ""},
    {"glitch_augemented_human", "k_augmented_human", ""},
    {"glitch_lunar_base", "k_lunar_base", ""},
    {"glitch_artificial_intelligence", "k_artificial_intelligence", ""},
    {"glitch_earth_optimization", "k_earth_optimization", ""},
};
constexpr size_t LOOSE = 5;

constexpr std::string_view FIRST_CRASH[] = {
    "glitch_fish",  "glitch_glires",    "glitch_middle_age",          "glitch_ideas",
    "glitch_human", "glitch_ungulates", "glitch_emergent_technoligy", "glitch_industrial_rev"};

constexpr std::string_view GLITCH_ORDER[] = {"glitch_fish",
                                             "glitch_glires",
                                             "glitch_human",
                                             "glitch_ideas",
                                             "glitch_middle_age",
                                             "glitch_ungulates",
                                             "glitch_industrial_rev",
                                             "glitch_emergent_technoligy",
                                             "glitch_turtle",
                                             "glitch_croc",
                                             "glitch_lizard",
                                             "glitch_marsupials",
                                             "glitch_snake",
                                             "glitch_caniformes",
                                             "glitch_stonehenge",
                                             "glitch_bird",
                                             "glitch_galliform",
                                             "glitch_anseriform",
                                             "glitch_cetaceans",
                                             "glitch_catalhoyuk",
                                             "glitch_paleognathae",
                                             "glitch_ziggurat",
                                             "glitch_monotremes",
                                             "glitch_superheavy",
                                             "glitch_parthenon",
                                             "glitch_neoaves",
                                             "glitch_feliformes",
                                             "glitch_rapa_nui",
                                             "glitch_machu_picchu",
                                             "glitch_amphibians",
                                             "glitch_artificial_intelligence",
                                             "glitch_uraniborg",
                                             "glitch_mollusc",
                                             "glitch_eiffel",
                                             "glitch_crustaceans",
                                             "glitch_lunar_base",
                                             "glitch_augemented_human",
                                             "glitch_earth_optimization"};

constexpr std::string_view CHAPTER_ORDER[] = {"item_fish",
                                              "item_humen",
                                              "item_brain_50",
                                              "tech_economy",
                                              "item_ungulates",
                                              "tech_mass_production",
                                              "tech_emergent_technoligy",
                                              "item_the_future",
                                              "item_marsupials",
                                              "item_caniformes",
                                              "tech_stonehenge",
                                              "item_cetaceans",
                                              "tech_catalhoyuk",
                                              "tech_ziggurat",
                                              "item_monotremes",
                                              "k_reusable_rocket",
                                              "tech_parthenon",
                                              "item_feliformes",
                                              "tech_rapa_nui",
                                              "tech_machu_picchu",
                                              "item_amphibians",
                                              "k_artificial_intelligence",
                                              "tech_uraniborg",
                                              "item_mollusc",
                                              "tech_eiffel",
                                              "item_crustaceans",
                                              "k_lunar_base",
                                              "k_augmented_human",
                                              "k_earth_optimization"};

ItemInfo& LookUp(std::string_view id, std::string_view Row::* from, std::string_view Row::* to) {
    const Row* row = std::ranges::find(GLITCHES, id, from);
    return ItemInfo::FindItem(row == std::end(GLITCHES) ? "item_error" : row->*to);
}

int NumberIn(std::span<const std::string_view> order, std::string_view id) {
    auto found = std::ranges::find(order, id);
    return found == order.end() ? 0 : int(found - order.begin()) + 1;
}

}   // namespace

std::span<const Row> GameViewMapRoom::glitchDict() { return std::span(GLITCHES).first(std::size(GLITCHES) - LOOSE); }
std::span<const Row> GameViewMapRoom::looseGlitchDict() { return std::span(GLITCHES).last(LOOSE); }
std::span<const std::string_view> GameViewMapRoom::FirstCrashNodeIds() { return FIRST_CRASH; }

std::vector<std::string> GameViewMapRoom::CompleteGlitchList() {
    std::vector<std::string> ids;
    for (const Row& row : GLITCHES) ids.emplace_back(row.glitch);
    return ids;
}

ItemInfo& GameViewMapRoom::GetItemFromGlitchID(std::string_view glitchID) {
    return LookUp(glitchID, &Row::glitch, &Row::item);
}

ItemInfo& GameViewMapRoom::GetGlitchFromItemID(std::string_view itemID) {
    return LookUp(itemID, &Row::item, &Row::glitch);
}

ItemInfo& GameViewMapRoom::GetGlitchFromFactoryStatID(std::string_view statID) {
    return LookUp(statID, &Row::factoryStat, &Row::glitch);
}

int GameViewMapRoom::FindGlitchIndex(std::string_view key) {
    std::span<const Row> rows = glitchDict();
    auto found = std::ranges::find(rows, key, &Row::glitch);
    return found == rows.end() ? -1 : int(found - rows.begin());
}

int GameViewMapRoom::GetGlitchIndex(std::string_view glitch) { return NumberIn(GLITCH_ORDER, glitch); }
int GameViewMapRoom::GetChapterIndex(std::string_view item) { return NumberIn(CHAPTER_ORDER, item); }

bool GameViewMapRoom::IsCurrentTerminusChamberGlitch(std::string_view glitchID) {
    if (!GameScene::IsMainSim()) return false;
    if (FutureBreach::IsPostFutureBreach()) return std::ranges::count(GLITCHES, glitchID, &Row::glitch) > 0;
    return NumberIn(FIRST_CRASH, glitchID) > 0;
}

int GameViewMapRoom::GetGlitchDictSize() {
    if (!GameScene::IsMainSim()) return -1;
    return int(FutureBreach::IsPostFutureBreach() ? std::size(GLITCHES) : std::size(FIRST_CRASH));
}

int GameViewMapRoom::GetCompletedTerminusNodes() {
    const PrimaryMissionController* missions = primaryMissions();
    if (!missions) return 0;
    return int(std::ranges::count_if(GLITCHES, [&](const Row& row) {
        return IsCurrentTerminusChamberGlitch(row.glitch) && ItemInfo::FindItem(row.glitch).IsChapterPast() &&
               missions->Terminus().GetState(row.glitch) == TerminusNodeState::Complete;
    }));
}

double GameViewMapRoom::GetTerminusCompletionProgress() {
    return 100.0 * GetCompletedTerminusNodes() / GetGlitchDictSize();
}

}   // namespace game
