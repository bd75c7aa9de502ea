/*
 * Tells what a progress bar is doing and carries out what the player does with it, in the
 * simulation that runs. BarView::Of takes a snapshot of state, speed, fill and colors, which goes
 * stale as soon as the bar or the boost changes. The functions in Bars start a bar, take its ranks
 * and describe its levels. Start and TakeMinorRankUps change the bar first and raise their event
 * last, so listeners see the new state.
 */
#include "simulations/rules/Bars.h"

#include <fmt/format.h>

#include "boosts/rules/Boost.h"
#include "boosts/rules/Supercharge.h"
#include "core/ConstantColors.h"
#include "core/GameScene.h"
#include "core/SimulationTraits.h"
#include "economy/Calculator.h"
#include "items/ItemCards.h"
#include "items/ItemIncome.h"
#include "items/ItemMatchers.h"
#include "items/ItemUnlocks.h"
#include "missions/rules/MissionUnlocks.h"
#include "save/SaveSystem.h"
#include "text/NumberFormat.h"

namespace game {

using Boost = ADBoostButton::BoostType;

// Gives the usual color and the one for full speed. A boost takes precedence over the simulation's
// own colors. In the Beyond without a boost both colors are equal, so speed makes no difference
// there.
static std::pair<engine::Color, engine::Color> ColorsOf(const ItemInfo& bar, Boost boost) {
    using namespace Constants;
    if (boost == Boost::OVERDRIVE) return {COLOR_BAR_ACTIVE_BOOST2, COLOR_BAR_ACTIVE_BOOST_ALT2};
    if (boost == Boost::BOOST) return {COLOR_BAR_ACTIVE_BOOST, COLOR_BAR_ACTIVE_BOOST_ALT};
    if (!GameScene::IsBeyond()) return {COLOR_BAR_ACTIVE, COLOR_BAR_ACTIVE_ALT};
    engine::Color color = bar.ContainsMetaTag(MetaTag::BEYOND_SENTIENCE) ? COLOR_BAR_SENTIENCE : COLOR_BAR_STARDUST;
    return {color, color};
}

BarView BarView::Of(const ItemInfo& bar) {
    Boost boost = ADBoostButton::BoostStatus();
    if (!bar.OwnsAnyAmountOf()) ReadSpeed(bar);   // the economy does so only for bars that the player has
    BarView view;
    // The order decides: an owned bar with a multiplier above 0 counts as Automatic whether or not
    // its running flag is set.
    view.state = !bar.OwnsAnyAmountOf()           ? State::NotOwned
                 : bar.readIncomeMultiplier() > 0 ? State::Automatic
                 : bar.running                    ? State::Running
                                                  : State::Idle;
    view.cycle = bar.GetClock().ToDouble() / (boost == Boost::OVERDRIVE ? 4 : boost == Boost::BOOST ? 2 : 1);
    // Needs the state and cycle set above. A clock of 1 second gives 0.25 under overdrive, which
    // is below 0.29, so the bar spins; under the plain boost it gives 0.5, and the bar still
    // fills.
    view.spins = view.IsRunning() && view.cycle < TOO_FAST_TO_FILL;
    // A bar that waits to be started keeps the rest of its last cycle, and goes on from there.
    view.fill = view.spins ? 1 : view.state != State::NotOwned ? std::clamp(bar.progress, 0.0, 1.0) : 0;
    std::tie(view.color, view.fullSpeedColor) = ColorsOf(bar, boost);
    return view;
}

namespace Bars {

const std::vector<ItemInfo*>& All() { return ItemInfoCacher::GetSimOriginProgressBars(GameScene::Simulation()); }

bool IsStartedByHand(const ItemInfo& item) {
    return item.nodeType == NodeType::PROGRESS_BAR && item.OwnsAnyAmountOf() && item.readIncomeMultiplier() <= 0;
}

bool Start(ItemInfo& bar) {
    if (bar.running || !bar.OwnsAnyAmountOf()) return false;
    bar.running = true;
    OnStarted.Raise(bar);
    return true;
}

// Without an instance of SuperChargeDino no bar is charged, and the two functions below fall back
// to a factor of 1 and a default Cry.
bool IsCharged(const ItemInfo& bar) {
    return SuperChargeDino::instance() && SuperChargeDino::instance()->IsCharged(bar);
}

int SuperSpeed(const ItemInfo& bar) {
    return SuperChargeDino::instance() ? SuperChargeDino::instance()->SpeedOf(bar) : 1;
}

Cry IncomeOfSupercharges() {
    return SuperChargeDino::instance() ? SuperChargeDino::instance()->IncomePerSecond() : Cry();
}

// -- Levels

bool HasAward(const ItemInfo& bar) { return GameScene::IsDinosaurSim() && bar.UncollectedScience() > 0; }
bool HasRankUp(const ItemInfo& bar) { return RunningTraits().bars.haveRanks && bar.UnplayedRankUps() > 0; }
// With 4 as both the current and the highest level the next rank is new; with 2 and 4 it is not.
bool IsNextRankNew(const ItemInfo& bar) { return bar.currentLevelReached >= bar.maxLevelReached; }

// Stops at the limit, when no rank is waiting, or when TakeRankUp refuses. The cache, the save and
// the event follow once for the whole batch, and not at all if nothing was taken.
bool TakeMinorRankUps(ItemInfo& bar, int most) {
    int taken = 0;
    while (taken < most && HasRankUp(bar) && TakeRankUp(bar)) ++taken;
    if (taken == 0) return false;
    Calculator::SetRateCache();
    SaveSystem::QueueSave();
    OnMinorRankUp.Raise(bar);
    return true;
}

void RaiseHighestRank(ItemInfo& bar) {
    // Has to run before scienceStartSlot is read below. Taking the larger value means that the
    // highest rank can't fall here.
    Calculator::CalScience(bar);
    bar.maxLevelReached = std::max(bar.maxLevelReached, int(bar.scienceStartSlot));
}

std::string OwnedText(const ItemInfo& bar) {
    constexpr double ROUNDING = 1e-4;   // seven clicks of ten are 70%, not 69%
    if (NeedsMissionUnlock(bar))
        return InPercent(fmt::to_string(int(100 * GetTotalMissionUnlockProgress(bar) + ROUNDING)));
    size_t level = size_t(bar.GetCurrentLevel());
    // Past the last level there is no goal to show, so the text is the plain count.
    bool hasGoal = RunningTraits().bars.haveRanks && level < bar.levels.size();
    return hasGoal ? fmt::format("{}/{}", bar.OwnedInt(), bar.levels[level]) : FormatNumber(bar.OwnedInt(), "N0");
}

float ShareOfLevel(const ItemInfo& bar) {
    if (NeedsMissionUnlock(bar)) return float(GetTotalMissionUnlockProgress(bar));
    if (!bar.OwnsAnyAmountOf()) return 0;
    // Owning 5 in a span of 20 gives 0.25. An empty span counts as full, which avoids a division
    // by zero; the line below then turns it into 0 where bars have no ranks.
    double span = bar.BarSpanRange(), share = span > 0 ? std::clamp(bar.OwnedInRange() / span, 0.0, 1.0) : 1;
    // A full level that needs no tap is over: the next one begins at 0.
    return share == 1 && !RunningTraits().bars.haveRanks ? 0 : float(share);
}

int NextLevelAt(const ItemInfo& bar) {
    // An index below 0 is taken as the first level, so it can't become a huge unsigned number.
    auto level = size_t(std::max(bar.GetScienceStartIndex(), 0));
    return bar.OwnsAnyAmountOf() && level < bar.levels.size() ? bar.levels[level] : 0;
}

bool HasCardToRaise(const ItemInfo& bar) {
    // Every row asks after every purchase. Few cards are ready, so that is looked at first.
    return std::ranges::any_of(ItemInfoCacher::SelectItemsOfNodeType(NodeType::MANAGER), [&](const ItemInfo* card) {
        return IsReadyToRankUp(*card) && !card->ContainsMetaTag(MetaTag::BEYOND_HISTORIC) && ActsOn(*card, bar);
    });
}

}   // namespace Bars

}   // namespace game
