/*
 * Turns a running total into a level along a cube-root curve, and a level back into the total
 * where it begins. The distance to the next level and the size of the present one come from these
 * thresholds, so `rank` and `costNextPrestige` must stay inverse to each other.
 */
#include "core/GameScene.h"
#include "economy/Calculator.h"
#include "items/ItemLiterals.h"

namespace game {

namespace {

constexpr double CUBE_ROOT = 1.0 / 3;

}   // namespace

// Level L begins at ((L + 1) * 10000)^3.
BigNumber Calculator::costNextPrestige(BigNumber level) { return Pow((level + 1) * 10000, 3); }

BigNumber Calculator::rank(BigNumber total, bool floor) {
    // A total of 8e12 has the root 20000 and gives level 1; a total of 0 gives -1.
    BigNumber exact = Pow(total, CUBE_ROOT) / 10000 - 1;
    if (!floor) return exact;
    // The root may be a hair off where a level begins.
    BigNumber level = Floor(exact);
    if (total >= costNextPrestige(level + 1)) return level + 1;
    return total < costNextPrestige(level) && total != costNextPrestige(level) ? level - 1 : level;
}

BigNumber Calculator::HowMuchTillNext() { return Max(0, costNextPrestige(HowMuchPrestige() + 1) - statTotal); }
BigNumber Calculator::HowMuchTillNextIdeaBit() {
    return Max(0, costNextPrestige(HowMuchPrestigeIdeaBit() + 1) - statTotalIdeas);
}

BigNumber Calculator::SizeOfCurrentMetaBlock() {
    BigNumber level = HowMuchPrestige();
    return costNextPrestige(level + 1) - costNextPrestige(level);
}

BigNumber Calculator::CalPrestigeBonus(BigNumber amount) {
    if (GameScene::IsEventScene()) return 1;
    // An amount of 1000 gives 1 + 10 / 3 - 0.3, about 4.03. The outer Max keeps small amounts,
    // such as 0 with its 0.7, from becoming a penalty.
    return Max(1, 1 + (Pow(amount, CUBE_ROOT) / 3 - 0.3));
}

std::string Calculator::MakeWorldRankScoreFromMetabitLevel(double level) {
    // Counts the digits before the point: 999 gives 3 and 1000 gives 4. Below 1 the logarithm
    // would be negative or infinite.
    int digits = level >= 1 ? int(std::floor(std::log10(level) + 1)) : 1;
    return fmt::format("<size=75%> E</size>{}", digits);
}

int Calculator::GetMainSimPrestigeCount() { return "stat_ascend"_item->OwnedInt(); }
bool Calculator::HasPrestigedMainSim() { return "stat_ascend"_item->OwnsAnyAmountOf(); }
bool Calculator::HasReachedSingularity() { return "achievement_singularity"_item->OwnsAnyAmountOf(); }
bool Calculator::HasReachedSingularityTwice() { return "ach_second_singularity"_item->OwnsAnyAmountOf(); }
bool Calculator::HasUnlockedIdeasThisPrestige() { return "item_monkey"_item->OwnsAnyAmountOf(); }

}   // namespace game
