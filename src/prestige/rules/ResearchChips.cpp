/*
 * Holds the spent chips as the owned counts of two items, one for each side, and derives
 * everything else from them. What is available is the number of chips earned by level, modules and
 * missions, less the two counts. Whatever changes a side ends in TellTheEconomy, since the boosts
 * feed the income. SyncBonusLevelPoints and UnallocateExtraChips bring the counts back in line
 * when more is spent than there is.
 */
#include "prestige/rules/ResearchChips.h"

#include "economy/Calculator.h"
#include "economy/UpgradeStatsManager.h"
#include "items/ItemLiterals.h"
#include "items/ItemMatchers.h"
#include "level/rules/PlayerLevel.h"
#include "missions/rules/PrimaryMissionController.h"
#include "online/rules/telemetry/Analytics.h"
#include "prestige/rules/RealityEngineRespec.h"
#include "save/SaveSystem.h"
#include "save/migration/SaveConversion.h"

namespace game {

using enum ResearchChips::Side;

namespace {

ItemInfo& ItemOf(ResearchChips::Side side) {
    return side == Entropy ? *"sim_score_entropy"_item : *"sim_score_ideas"_item;
}

int AllSpent() { return ResearchChips::Spent(Entropy) + ResearchChips::Spent(Ideas); }

// At level 12, with 3 and 2 chips from the two statistics, there are 3 + 2 + 12 - 1 = 16.
int ChipsAt(double level) {
    return int("stat_level_points"_item->owned() + "stat_bonus_level_points"_item->owned() + level - 1);
}

// The statistics are marked stale before the rates are cached again, and listeners are told last,
// when the new rates are in place.
void TellTheEconomy() {
    upgradeStats().MarkStale();
    Calculator::SetRateCache();
    Calculator::CallOnUpdate();
}

}   // namespace

int ResearchChips::Spent(Side side) { return ItemOf(side).OwnedInt(); }
int ResearchChips::Fill() { return AllSpent() % CHIPS_PER_DOUBLING; }
// An integer division, so only full tens count: 27 spent chips are 2 tens and give a factor of 4,
// and Fill shows the other 7.
double ResearchChips::LevelBonus() { return std::exp2(AllSpent() / CHIPS_PER_DOUBLING); }
double ResearchChips::GainPerChip(Side side) { return ItemOf(side).effects.at(0).production * LevelBonus(); }
// With 27 chips spent, 12 of them here, and 0.1 for each, this is 12 * 0.4 + 4 = 8.8. Without any
// chips it is 1.
double ResearchChips::Boost(Side side) { return Spent(side) * GainPerChip(side) + LevelBonus(); }

// Negative if more is spent than there is; UnallocateExtraChips reads the surplus from that.
int ResearchChips::Available() { return ChipsAt(PlayerLevel::currentLevel()) - AllSpent(); }

bool ResearchChips::Allocate(Side side) {
    if (Available() <= 0) return false;
    ItemOf(side).ModifyOwned(1);
    TellTheEconomy();
    using fmt::to_string;
    Analytics::LogResearchChipUsedEvent(side == Entropy ? "entropy" : "idea", to_string(Available()),
                                        to_string(Spent(Entropy)), to_string(Spent(Ideas)),
                                        to_string(RealityEngineRespec::GetRespecCount()));
    SaveSystem::QueueSave();
    return true;
}

void ResearchChips::AllocateNewResearchChips() {
    // A surplus is taken back first. During a conversion it stays, and the count below is then
    // held at 0.
    UnallocateExtraChips();
    int chips = std::max(Available(), 0);
    ItemOf(Ideas).ModifyOwned(chips / 2);
    ItemOf(Entropy).ModifyOwned(chips - chips / 2);
    engine::LogInfo("[Allocate New Research Chips] Allocated {} research chips. Entropy got {} and Idea got {}", chips,
                    chips - chips / 2, chips / 2);
    TellTheEconomy();
}

void ResearchChips::AllocatePlayerLevelPoints(int projected) {
    engine::LogInfo(
        "[Allocate Research Chips] THIS FUNCTION STRIPS ALL RESEARCH CHIPS AND REALLOCATES THEM EVENLY! WE PROBABLY "
        "DONT WANT THAT TO HAPPEN UNLESS THIS IS A REBOOT CONVERSION");
    // Sets the counts instead of adding to them. If the projected level is above the present one,
    // Available is negative until the player gets there.
    int chips = std::max(ChipsAt(projected == -1 ? PlayerLevel::currentLevel() : projected), 0);
    ItemOf(Ideas).SetOwned(chips / 2);
    ItemOf(Entropy).SetOwned(chips - chips / 2);
    TellTheEconomy();
}

void ResearchChips::ResetPlayerUpgrades() {
    for (Side side : {Entropy, Ideas}) ItemOf(side).SetOwned(0);
    TellTheEconomy();
}

void ResearchChips::SyncBonusLevelPoints() {
    double free = 0;
    const ItemInfo* last = nullptr;
    // An item with several such effects in a row is counted once, by its first effect, because
    // last remembers the item just seen.
    for (auto [item, effect] : ItemInfoCacher::GetEffects(EffectMetaType::FREE_LEVEL_POINT))
        if (std::exchange(last, item) != item && item->OwnsAnyAmountOf()) free += effect->production;
    "stat_level_points"_item->SetOwned(free);
    if (const PrimaryMissionController* missions = primaryMissions()) {
        double expected = missions->GetCollectedLevelPointTotal(), actual = "stat_bonus_level_points"_item->owned();
        if (expected != actual) {
            engine::LogWarning(
                "Actual value of research chips is not expected. Fixing... Expected: {} Actual: {} Diff: {}\nEntropy "
                "Chips: {} Idea Chips: {}",
                expected, actual, expected - actual, Spent(Entropy), Spent(Ideas));
            "stat_bonus_level_points"_item->SetOwned(expected);
        }
    }
    // Needs both statistics to be right already, since Available is computed from them.
    UnallocateExtraChips();
}

// The sides take turns, entropy first.
void ResearchChips::UnallocateExtraChips() {
    int entropy = std::max(Spent(Entropy), 0), ideas = std::max(Spent(Ideas), 0);
    // No more can be taken back than has been spent.
    int extra = std::min(-Available(), entropy + ideas);
    // A converted save spends chips for a level that it is about to reach.
    if (extra <= 0 || SaveConversion::IsUnderWay()) return;
    // The bounds move to one side what the other can't give. With 1 entropy chip, 8 idea chips and
    // 5 to take, half would be 3, but entropy gives 1 and ideas give 4. As extra is at most the
    // sum of both, the lower bound can't pass the upper one.
    int fromEntropy = std::clamp((extra + 1) / 2, extra - ideas, entropy), fromIdeas = extra - fromEntropy;
    ItemOf(Entropy).ModifyOwned(-fromEntropy);
    ItemOf(Ideas).ModifyOwned(-fromIdeas);
    engine::LogWarning(
        "Research Chips Fixed. Unallocated {} entropy chips and {} idea chips\nEntropy Chips: {} Idea Chips:{}",
        fromEntropy, fromIdeas, Spent(Entropy), Spent(Ideas));
    TellTheEconomy();
}

}   // namespace game
