#include "story/rules/FutureBreach.h"

#include "items/ItemLiterals.h"
#include "missions/rules/PrimaryMissionController.h"
#include "story/rules/GameViewMapRoom.h"

namespace game {

namespace {

constexpr std::string_view EARLY_NODES[] = {"item_amino_acid",
                                            "item_dna",
                                            "item_prokaryotic_cell",
                                            "item_eukayoitc_cell",
                                            "item_sponge",
                                            "item_jelly_fish",
                                            "item_flat_worm",
                                            "item_fish",
                                            "item_lizard",
                                            "item_mammal",
                                            "item_monkey",
                                            "tech_survival",
                                            "item_humen",
                                            "tech_production",
                                            "tech_culture",
                                            "tech_warfare",
                                            "tech_economy",
                                            "tech_empire",
                                            "tech_scientific_rev",
                                            "tech_mass_production",
                                            "tech_mass_media",
                                            "tech_information_technoligy",
                                            "item_glires",
                                            "item_turtles",
                                            "item_lizards",
                                            "item_crocodillians",
                                            "item_ungulates",
                                            "item_caniformes",
                                            "item_marsupials"};
constexpr std::string_view EMERGENT_NODES[] = {"tech_biotech",          "tech_nanotech",  "t_space_probe",
                                               "tech_neural_net",       "k_2d_materials", "k_brain_computer_interface",
                                               "tech_machine_learning", "k_spaceplane",   "k_clean_energy"};
constexpr float EARLY_SHARE = 85;   // in percent

bool IsReached(const ItemInfo& item) { return item.TimesBought() > 0 || item.OwnsAnyAmountOf(); }

// The share is spread evenly over the nodes.
template <class Counts>
int ShareOf(std::span<const std::string_view> nodes, float share, Counts counts) {
    float sum = 0;
    for (std::string_view id : nodes)
        if (counts(ItemInfo::FindItem(id))) sum += share / float(nodes.size());
    return int(std::nearbyint(sum));
}

bool AreChaptersOfTheFirstCrashComplete() {
    const PrimaryMissionController* missions = primaryMissions();
    return !missions || std::ranges::all_of(GameViewMapRoom::FirstCrashNodeIds(), [&](std::string_view glitch) {
        const MissionsV2::Chapter* chapter = missions->GetChapter(GameViewMapRoom::GetItemFromGlitchID(glitch).type);
        return !chapter || PrimaryMissionController::IsChapterComplete(*chapter);
    });
}

}   // namespace

int FutureBreach::GetFutureBreachProgress() {
    if (!IsReached(*"tech_emergent_technoligy"_item))
        return ShareOf(EARLY_NODES, EARLY_SHARE, [](const ItemInfo& node) { return node.TimesBought() > 0; });
    int progress = int(EARLY_SHARE) + ShareOf(EMERGENT_NODES, 100 - EARLY_SHARE, IsReached);
    return progress < 100 || AreChaptersOfTheFirstCrashComplete() ? progress : 99;
}

bool FutureBreach::IsPostFutureBreach() {
    return "stat_future_breach_progress"_item->OwnsAnyAmountOf() || IsReached(*"tech_singularity"_item);
}

bool FutureBreach::IsFutureBreachPt2Finished() { return "stat_future_click_progress"_item->OwnsAnyAmountOf(); }

}   // namespace game
