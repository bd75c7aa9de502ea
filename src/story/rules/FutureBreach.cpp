#include "story/rules/FutureBreach.h"

#include "items/ItemLiterals.h"
#include "missions/rules/PrimaryMissionController.h"
#include "simulations/rules/TerminusGlitches.h"

namespace game {

namespace {

constexpr std::string_view EARLY_NODES[] = {"item_amino_acid"_id,
                                            "item_dna"_id,
                                            "item_prokaryotic_cell"_id,
                                            "item_eukayoitc_cell"_id,
                                            "item_sponge"_id,
                                            "item_jelly_fish"_id,
                                            "item_flat_worm"_id,
                                            "item_fish"_id,
                                            "item_lizard"_id,
                                            "item_mammal"_id,
                                            "item_monkey"_id,
                                            "tech_survival"_id,
                                            "item_humen"_id,
                                            "tech_production"_id,
                                            "tech_culture"_id,
                                            "tech_warfare"_id,
                                            "tech_economy"_id,
                                            "tech_empire"_id,
                                            "tech_scientific_rev"_id,
                                            "tech_mass_production"_id,
                                            "tech_mass_media"_id,
                                            "tech_information_technoligy"_id,
                                            "item_glires"_id,
                                            "item_turtles"_id,
                                            "item_lizards"_id,
                                            "item_crocodillians"_id,
                                            "item_ungulates"_id,
                                            "item_caniformes"_id,
                                            "item_marsupials"_id};
constexpr std::string_view EMERGENT_NODES[] = {
    "tech_biotech"_id,          "tech_nanotech"_id,  "t_space_probe"_id,
    "tech_neural_net"_id,       "k_2d_materials"_id, "k_brain_computer_interface"_id,
    "tech_machine_learning"_id, "k_spaceplane"_id,   "k_clean_energy"_id};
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
    return !missions || std::ranges::all_of(TerminusGlitches::FirstCrashNodeIds(), [&](std::string_view glitch) {
        const MissionsV2::Chapter* chapter = missions->GetChapter(TerminusGlitches::GetItemFromGlitchID(glitch).type);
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
