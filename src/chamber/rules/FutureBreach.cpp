/*
 * Measures the way to the breach and carries the game through its two parts, with the state kept
 * in the owned amounts and progress of a few statistic items. Purchases raise the progress and
 * trigger remarks; the crash starts a reset, and finishing the first part leaves the broken
 * chamber. Then the rock can be tapped, and finishing the second part opens the future. The
 * queries read those same items, so the order in which they are set matters.
 */
#include "chamber/rules/FutureBreach.h"

#include "chamber/rules/ChamberGlitches.h"
#include "chamber/rules/Singularity.h"
#include "economy/Calculator.h"
#include "items/ItemDefs.h"
#include "items/ItemLiterals.h"
#include "missions/rules/PrimaryMissionController.h"
#include "prestige/rules/RealityReboot.h"
#include "save/SaveSystem.h"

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
// The nine nodes share the last 15 percent, about 1.67 each. The four worrying nodes are among
// them, so one purchase can both raise the progress and cause a remark.
constexpr std::string_view EMERGENT_NODES[] = {
    "tech_biotech"_id,          "tech_nanotech"_id,  "t_space_probe"_id,
    "tech_neural_net"_id,       "k_2d_materials"_id, "k_brain_computer_interface"_id,
    "tech_machine_learning"_id, "k_spaceplane"_id,   "k_clean_energy"_id};
constexpr std::string_view WORRYING_NODES[] = {"k_spaceplane"_id, "k_clean_energy"_id, "tech_machine_learning"_id,
                                               "k_brain_computer_interface"_id};
constexpr std::string_view FIRST_GENERATORS[] = {"k_reusable_rocket"_id, "k_artificial_intelligence"_id,
                                                 "k_lunar_base"_id, "k_augmented_human"_id, "k_earth_optimization"_id};
constexpr std::string_view FIRST_TRAITS[] = {
    "t_commercial_space"_id,  "t_space_station"_id,   "tech_mrna"_id,   "k_llm"_id,       "k_advanced_fission"_id,
    "k_quantum_computing"_id, "t_robotic_mission"_id, "tech_crispr"_id, "tech_cloning"_id};
constexpr float EARLY_SHARE = 85;   // in percent

bool IsAmong(std::span<const std::string_view> ids, const ItemInfo& item) {
    return std::ranges::find(ids, item.type) != ids.end();
}

bool IsReached(const ItemInfo& item) { return item.TimesBought() > 0 || item.OwnsAnyAmountOf(); }

// The share is spread evenly over the nodes.
template <class Counts>
int ShareOf(std::span<const std::string_view> nodes, float share, Counts counts) {
    // Rounds only the sum, not each share. Ten of the 29 early nodes give 29.31 and so 29, and
    // rounding also removes the small errors of adding floats, so that a full set reaches its
    // whole share.
    float sum = 0;
    for (std::string_view id : nodes)
        if (counts(ItemInfo::FindItem(id))) sum += share / float(nodes.size());
    return int(std::nearbyint(sum));
}

// Without a mission controller, or for a chapter that it doesn't have, the answer counts as
// complete, so absent mission data can't hold the progress at 99.
bool AreChaptersOfTheFirstCrashComplete() {
    const PrimaryMissionController* missions = primaryMissions();
    return !missions || std::ranges::all_of(ChamberGlitches::FirstCrashNodeIds(), [&](std::string_view glitch) {
        const MissionsV2::Chapter* chapter = missions->GetChapter(ChamberGlitches::GetItemFromGlitchID(glitch).type);
        return !chapter || PrimaryMissionController::IsChapterComplete(*chapter);
    });
}

}   // namespace

int FutureBreach::GetFutureBreachProgress() {
    // Until this technology is reached the progress comes from the early nodes alone and ends at
    // 85. Afterwards the 85 are granted in full, even if some early nodes were never bought.
    if (!IsReached(*"tech_emergent_technoligy"_item))
        return ShareOf(EARLY_NODES, EARLY_SHARE, [](const ItemInfo& node) { return node.TimesBought() > 0; });
    int progress = int(EARLY_SHARE) + ShareOf(EMERGENT_NODES, 100 - EARLY_SHARE, IsReached);
    // With four of the nine nodes reached, 6.67 rounds to 7 and the progress is 92. All nine make
    // 100, which is held at 99 until the chapters of the first crash are complete.
    return progress < 100 || AreChaptersOfTheFirstCrashComplete() ? progress : 99;
}

std::span<const std::string_view> FutureBreach::WorryingNodes() { return WORRYING_NODES; }
std::span<const std::string_view> FutureBreach::FirstTraits() { return FIRST_TRAITS; }

void FutureBreach::CountPurchase(const ItemInfo& item) {
    constexpr int REMARKS = 4;
    if (!IsAmong(WORRYING_NODES, item) || IsFutureBreachPt1Finished()) return;
    // A reference, so the increment below changes the item itself. It counts purchases and not
    // different nodes: buying the same node twice raises it twice.
    double& made = "stat_future_breach_progress"_item->progress;
    SaveSystem::QueueSaveAtEndOfFrame();
    // Raises the numbers 1 to 4, one for each purchase, and then stays silent.
    if (made >= 0 && made < REMARKS) OnRemark.Raise(int(++made));
}

void FutureBreach::Crash() {
    // Set before the reset starts, so that the flag already holds while the reset runs.
    AssendReset::pendingBrokenChamber = true;
    AssendReset::BigResetWithoutTransition();
}

// Ownership of the statistic comes first, because IsPostFutureBreach reads it and the mission
// check should already see the world after the breach.
void FutureBreach::CompleteFutureBreachPt1() {
    "stat_future_breach_progress"_item->SetOwned(1);
    AssendReset::LeaveBrokenChamber();
    if (PrimaryMissionController* missions = primaryMissions()) missions->CheckMissionProgress();
    SaveSystem::QueueSaveAtEndOfFrame();
}

// Reaching the singularity counts as well, even if the statistic is not owned.
bool FutureBreach::IsPostFutureBreach() {
    return "stat_future_breach_progress"_item->OwnsAnyAmountOf() || IsReached(*"tech_singularity"_item);
}

bool FutureBreach::DoesRockStand() {
    return IsFutureBreachPt1Finished() && !IsFutureBreachPt2Finished() &&
           "tech_machine_learning"_item->OwnsAnyAmountOf();
}

int FutureBreach::RockTaps(int goal) {
    return GetRestoredClickCount("stat_future_click_progress"_item->progress, goal);
}

bool FutureBreach::TapRock(int goal) {
    int taps = RockTaps(goal) + 1;
    // Also turns away a goal of 0 before the division below, since taps is then 1. Once the goal
    // is reached, further taps return false and change nothing.
    if (taps > goal) return false;
    "stat_future_click_progress"_item->progress = taps * 100.0 / goal;
    // Only the last tap asks for a save here.
    if (taps == goal) SaveSystem::SaveGame();
    return true;
}

// Progress is stored in percent, so the count follows a changed goal: 50 percent is 5 taps of 10
// or 10 taps of 20.
int FutureBreach::GetRestoredClickCount(double progress, int total) {
    if (total < 1 || !(progress > 0)) return 0;
    // The small addition guards against truncation. One tap of 3 is stored as 33.33 percent, and
    // if the product came back as 0.9999999, the tap would be lost without it.
    return progress >= 100 ? total : std::min(total, int(total * progress / 100 + 1e-6));
}

void FutureBreach::CompleteFutureBreachPt2() {
    "stat_future_breach_progress"_item->SetOwned(1);
    "stat_future_click_progress"_item->SetOwned(1);
    "stat_future_rock_ghost_reveal_progress"_item->SetOwned(3);
    // Must come after the click statistic is owned, because KeepFutureOpen reads it and would
    // otherwise set the item back to 0.
    KeepFutureOpen();
    Singularity::EmulateSingularityFirstPurchase();
    Calculator::OnItemBought.Raise(*"item_the_future"_item);
    SaveSystem::QueueSaveAtEndOfFrame();
}

bool FutureBreach::IsFutureBreachPt2Finished() { return "stat_future_click_progress"_item->OwnsAnyAmountOf(); }

// Sets the amount in both directions, so it can be called at any time to bring the item in line
// with the second part.
void FutureBreach::KeepFutureOpen() { "item_the_future"_item->SetOwned(IsFutureBreachPt2Finished() ? 1 : 0); }

bool FutureBreach::IsPreviewHidden(const ItemInfo& item) {
    // These stay hidden even after the second part, unlike the traits and k_real_singularity
    // below, which appear once it is finished.
    if (IsAmong(FIRST_GENERATORS, item) || ItemDefs::SpecialBorderItemIDs().contains(item.type)) return true;
    return (IsAmong(FIRST_TRAITS, item) || item.type == "k_real_singularity"_id) && !IsFutureBreachPt2Finished();
}

}   // namespace game
