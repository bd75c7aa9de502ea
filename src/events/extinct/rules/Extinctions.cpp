/*
 * Holds the table of extinctions and the order of the items that change the planet. The lookups
 * search the table by the extinction's own id or by the generator it ends, and StageReached
 * compares the stage list with the cutscenes that the player has seen. In that list an extinction
 * comes after the generator that it ends.
 */
#include "events/extinct/rules/Extinctions.h"

#include "items/ItemInfo.h"

using namespace engine;

namespace game {

namespace {

constexpr Extinction EXTINCTIONS[] = {
    {"lte_extinct_r_ordovician_extinction", "lte_extinct_g_metazoan", 88, Color::Hex(0x9fdcff),
     "lte_extinction_ordovician", "lte_extinct_mass_first"},
    {"lte_extinct_r_devonian_extinction", "lte_extinct_g_fish", 87, Color::Hex(0x8fe06a), "lte_extinction_devonian",
     "lte_extinct_mass_second"},
    {"lte_extinct_r_permian_extinction", "lte_extinct_g_pangean", 97, Color::Hex(0xff4a2a), "lte_extinction_permian",
     "lte_extinct_mass_third"},
    {"lte_extinct_r_triassic_extinction", "lte_extinct_g_dinosaurs", 84, Color::Hex(0xc98aff),
     "lte_extinction_triassic", "lte_extinct_mass_fourth"},
    {"lte_extinct_r_cretaceous_extinction", "lte_extinct_g_jurassic", 81, Color::Hex(0xff9a42),
     "lte_extinction_cretaceous", "lte_extinct_mass_fifth"},
    {"lte_extinct_r_anthropocene_extinction", "lte_extinct_g_modern", 50, Color::Hex(0xc8d2dc),
     "lte_extinction_anthropocene", "lte_extinction_mass_sixth", true},
    {"lte_extinct_r_solar_apocalypse", "lte_extinct_g_cockroach", 100, Color::Hex(0xffe27a),
     "lte_extinct_r_solar_apocalypse", "lte_extinction_mass_final"},
};

// Searches by whichever field is passed in. The result points into the constant table, so it stays
// valid and nobody has to free it; an unknown id gives null.
const Extinction* FindBy(std::string_view Extinction::* field, std::string_view id) {
    const Extinction* found = std::ranges::find(EXTINCTIONS, id, field);
    return found == std::end(EXTINCTIONS) ? nullptr : found;
}

}   // namespace

const Extinction* Extinction::Find(std::string_view id) { return FindBy(&Extinction::id, id); }
const Extinction* Extinction::ThatEnds(std::string_view generator) { return FindBy(&Extinction::generator, generator); }

int Extinction::GetExtinctionValue(std::string_view id) {
    const Extinction* extinction = Find(id);
    // The last row holds 100 as well, so this number doesn't tell whether the item is an
    // extinction; Find does.
    return extinction ? extinction->percentLost : 100;
}

std::span<const std::string_view> ItemsOfStages() {
    // An item's place decides its stage, so an insertion shifts the number of each later stage.
    // The array is static because the returned span doesn't own it.
    static constexpr std::string_view IDS[] = {
        "lte_extinct_start_node",
        "lte_extinct_g_life",
        "lte_extinct_g_metazoan",
        "lte_extinct_r_ordovician_extinction",
        "lte_extinct_g_fish",
        "lte_extinct_r_devonian_extinction",
        "lte_extinct_g_pangean",
        "lte_extinct_r_permian_extinction",
        "lte_extinct_g_dinosaurs",
        "lte_extinct_r_triassic_extinction",
        "lte_extinct_g_jurassic",
        "lte_extinct_r_cretaceous_extinction",
        "lte_extinct_g_modern",
        "lte_extinct_r_anthropocene_enoch",
        "lte_extinct_r_anthropocene_extinction",
        "lte_extinct_g_cockroach",
        "lte_extinct_r_solar_apocalypse",
    };
    return IDS;
}

int StageReached() {
    // Searches from the end, so the latest revealed item counts even if earlier ones were passed
    // over. If that is "lte_extinct_g_fish", the fifth item, the result is 5.
    for (size_t stage = ItemsOfStages().size(); stage > 0; --stage) {
        const ItemInfo* item = ItemInfo::FindItemOrNull(ItemsOfStages()[stage - 1]);
        if (item && item->didShowCutscene) return int(stage);
    }
    return 0;
}

}   // namespace game
